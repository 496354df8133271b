using System.Text.Json.Nodes;
using Orvanta.Common.Battle;
using Orvanta.Common.proto;
using Ostrel.Rules.Catalogue;
using Ostrel.Server.Tasks;
using Ostrel.Server.World;

namespace Ostrel.Server.Crew;

/// <summary>Teaches sailors: experience, talents, other jobs, another nation.</summary>
public sealed class Academy(GameWorld world)
{
    private const int Newcomer = 1;
    private const int LowestLevelCap = 75;
    private const int HighestLevel = 90;

    private readonly CrewPrices _prices = new(world.Tables);

    private SailorSkillManager Rules => world.Tables.Sailors;

    /// <summary>Other sailors, or books, give their experience to one. Those used up are gone.</summary>
    public ExperienceAbsorbResponse Absorb(Player player, ExperienceAbsorbRequest request)
    {
        PlayerSailor target = Find(player, request.TargetSailorId);
        if (target.Type == NewbieSailorType.ExperienceSailor)
            throw new Refusal(Constants.SailorTypeExperience);
        if (Rules.GetSailorLevel(target.Experience) >= LevelCap(target))
            throw new Refusal(Constants.SailorExpFull);
        var reply = new ExperienceAbsorbResponse { Success = true };
        var used = new HashSet<long>();
        long experience = 0,
            gold = 0,
            books = 0;
        foreach (SailorAbsorb source in request.SourceSailors)
        {
            PlayerSailor sailor = Find(player, source.PlayerSailorId);
            if (sailor == target)
                throw new Refusal(Constants.SailorAbsorbSelf);
            if (!used.Add(source.PlayerSailorId))
                throw new Refusal(Constants.SailorAbsorbDuplicate);
            if (sailor.EquippedShipId != 0)
                throw new Refusal(Constants.SailorAlreadyEquipped);
            bool isBook = sailor.Type == NewbieSailorType.ExperienceSailor;
            if (isBook && (source.Count < 1 || source.Count > sailor.Count))
                throw new Refusal(Constants.SailorExperienceNotEnough);
            long count = isBook ? source.Count : 1;
            experience += count * ExperienceOf(sailor, isBook);
            gold +=
                count
                * (Rules.Upgrades.FirstOrDefault(row => row.SailorLevel == Rules.GetSailorLevel(sailor.Experience))?.AbsorbCostSilver ?? 0);
            if (isBook)
                books += count;
            if (isBook && sailor.Count > count)
            {
                sailor.Count -= (int)count;
                world.Crew.Changed(player, sailor);
            }
            else
            {
                player.Get<PlayerSailors>().Sailors.Remove(sailor);
                reply.DeleteSailorIds.Add(sailor.PlayerSailorId);
            }
        }
        if (experience == 0)
            throw new Refusal(Constants.InvalidSourceSailor);
        player.Items.Take(ItemIds.Gold, gold, ItemChangedReason.ReasonSailorAbsorbExpCost, Constants.SailorCostNotEnough);
        Teach(target, experience);
        world.Crew.Changed(player, target);
        if (books > 0)
            world.Count(player, Deed.BookUsed, books);
        return reply;
    }

    /// <summary>Battle experience becomes proficiency. The client adds it by itself.</summary>
    public void Practise(Player player, ExchangeProficiencyRequest request)
    {
        PlayerSailor sailor = Find(player, request.PlayerSailorId);
        if (request.BattleExperience < 1)
            throw new Refusal(Constants.SailorInvalidBattleExperience);
        player.Items.Take(
            world.Tables.ItemId("battle_experience"),
            request.BattleExperience,
            ItemChangedReason.ReasonSailorExchangeCost,
            Constants.SailorExchangeCostNotEnough
        );
        sailor.Proficiency = checked((int)(sailor.Proficiency + (request.BattleExperience * Rules.ExchangeProficiencyRate)));
    }

    public int WakeTalent(Player player, long sailorId)
    {
        PlayerSailor sailor = Find(player, sailorId);
        if (sailor.Talent is { Id: not 0 })
            throw new Refusal(Constants.SailorTalentAlreadyWake);
        SailorTemplate first = Rules.Templates[Newcomer];
        if (Rules.GetSailorLevel(sailor.Experience) < first.TransferLevel || JobOf(sailor).Quality <= first.Quality)
            throw new Refusal(Constants.SailorTalentWakeNewbie);
        if (sailor.Proficiency < Rules.GetMaxProficiency(sailor))
            throw new Refusal(Constants.SailorProficiencyNotEnough);
        Pay(player, _prices.Talent(QualityOf(sailor), 0), ItemChangedReason.ReasonSailorTalentWake, Constants.SailorCostNotEnough);
        sailor.Proficiency = 0;
        return DrawTalent(sailor, resets: 1);
    }

    public int ResetTalent(Player player, long sailorId)
    {
        PlayerSailor sailor = Find(player, sailorId);
        if (sailor.Talent is not { Id: not 0 })
            throw new Refusal(Constants.SailorInvalidTalentId);
        Pay(
            player,
            _prices.Talent(QualityOf(sailor), sailor.TalentResetCount + 1),
            ItemChangedReason.ReasonResetSailorCost,
            Constants.SailorCostNotEnough
        );
        sailor.TalentResetCount++;
        return DrawTalent(sailor, sailor.TalentResetCount);
    }

    /// <summary>The next talent costs as little as the first again.</summary>
    public void ForgetResets(Player player, long sailorId)
    {
        PlayerSailor sailor = Find(player, sailorId);
        Pay(player, Rules.CleanTalentResetCountPrice!, ItemChangedReason.ReasonResetSailorCost, Constants.SailorCostNotEnough);
        sailor.TalentResetCount = 0;
    }

    public void ImproveTalent(Player player, long sailorId)
    {
        PlayerSailor sailor = Find(player, sailorId);
        if (sailor.Talent is not { Id: not 0 } talent || Rules.GetTalentSkill(talent.Id, talent.Level) is not { } level)
            throw new Refusal(Constants.SailorInvalidTalentId);
        if (Rules.GetTalentSkill(talent.Id, talent.Level + 1) is null)
            throw new Refusal(Constants.SailorTalentLevelFull);
        if (sailor.Proficiency < Rules.GetMaxProficiency(sailor))
            throw new Refusal(Constants.SailorUpgradeProficiencyNotEnough);
        if (JobOf(sailor).Quality < level.UpgradeRequiredQuality)
            throw new Refusal(Constants.SailorUpgradeTalentTitleLevelLow);
        foreach (PlayerItem cost in level.UpgradeRequiredItems)
            Pay(player, cost, ItemChangedReason.ReasonSailorUpgradeTalentCost, Constants.SailorUpgradeTalentCostNotEnough);
        talent.Level++;
        sailor.Proficiency = 0;
    }

    public void ChangeJob(Player player, SailorTransferRequest request)
    {
        PlayerSailor sailor = Find(player, request.PlayerSailorId);
        SailorTemplate job = JobOf(sailor);
        if (!job.TransferSailorIds.Contains(request.TargetSailor))
            throw new Refusal(Constants.SailorTransInvalidTarget);
        if (Rules.GetSailorLevel(sailor.Experience) < job.TransferLevel)
            throw new Refusal(Constants.SailorTransLevelLow);
        if (
            sailor.EquippedShipId != 0
            && player.FindShip(sailor.EquippedShipId) is { } ship
            && !world.Crew.CanServe(request.TargetSailor, world.Tables.Catalogue.ShipsById[ship.PiShipId].SailorStaions[sailor.EquippedPos])
        )
            throw new Refusal(Constants.SailorTitleMismatch);
        player.Items.Take(
            job.TransferCostItemId,
            job.TransferCostItemCount,
            ItemChangedReason.ReasonTransSailorCost,
            Constants.SailorTransCostNotEnough
        );
        sailor.SailorTitleId = request.TargetSailor;
        world.Crew.Changed(player, sailor);
    }

    /// <summary>Back to the first job of the sailor's department.</summary>
    public int ResetJob(Player player, long sailorId)
    {
        PlayerSailor sailor = Find(player, sailorId);
        if (sailor.EquippedShipId != 0)
            throw new Refusal(Constants.SailorAlreadyEquipped);
        SailorTemplate job = JobOf(sailor);
        if (job.Quality <= 2)
            throw new Refusal(Constants.SailorTitleNotNeedReset);
        int department = job.DepartmentId >= (int)SailorDepartment.AidWatch ? (int)SailorDepartment.Aid : job.DepartmentId;
        player.Items.Take(
            ItemIds.Diamond,
            Rules.SailorResetTitleCost,
            ItemChangedReason.ReasonResetSailorCost,
            Constants.SailorResetTitleCostNotEnough
        );
        return sailor.SailorTitleId = Rules.Templates.Values.First(first => first.DepartmentId == department && first.Quality == 2).Id;
    }

    public void ChangeNation(Player player, SailorTransferNationRequest request)
    {
        PlayerSailor sailor = Find(player, request.PlayerSailorId);
        if (sailor.EquippedShipId != 0)
            throw new Refusal(Constants.SailorAlreadyEquipped);
        if (!world.Tables.Catalogue.Nations.ContainsKey(request.TargetNationId))
            throw new Refusal(Constants.SailorInvalidNation);
        if (sailor.Nation == request.TargetNationId)
            throw new Refusal(Constants.SailorTransSameNation);
        Pay(player, _prices.Nation(sailor.NationResetCount), ItemChangedReason.ReasonSailorNationResetCost, Constants.SailorCostNotEnough);
        sailor.Nation = request.TargetNationId;
        sailor.NationResetCount++;
    }

    /// <summary>Dismisses sailors who have no seat. Rented ones may only go when their time is over, and give nothing back.</summary>
    public List<PlayerItem> Dismiss(Player player, IReadOnlyList<long> sailorIds)
    {
        if (sailorIds.Distinct().Count() != sailorIds.Count)
            throw new Refusal(Constants.SailorRecoverDuplicate);
        var refunds = new Dictionary<long, long>();
        foreach (PlayerSailor sailor in sailorIds.Select(id => Find(player, id)))
        {
            if (sailor.EquippedShipId != 0)
                throw new Refusal(Constants.SailorAlreadyEquipped);
            if (sailor.Type == NewbieSailorType.ExperienceSailor)
                throw new Refusal(Constants.SailorTypeExperience);
            if (sailor.SeasonPassExclusive && !Rental.HasExpired(sailor.Attributes, world.Clock.Time))
                throw new Refusal(Constants.PlayerItemIsRent);
            player.Get<PlayerSailors>().Sailors.Remove(sailor);
            if (sailor.SeasonPassExclusive)
                continue;
            foreach (PlayerItem refund in _prices.Refund(JobOf(sailor).Quality))
                refunds[refund.Id] = refunds.GetValueOrDefault(refund.Id) + refund.Value;
        }
        return world.Grants.Give(
            player,
            refunds.Select(refund => new PlayerItem { Id = refund.Key, Value = refund.Value }),
            ItemChangedReason.ReasonRecoverSailor
        );
    }

    /// <exception cref="Refusal">The player has no such sailor.</exception>
    public static PlayerSailor Find(Player player, long sailorId) =>
        player.Get<PlayerSailors>().Sailors.Find(sailor => sailor.PlayerSailorId == sailorId)
        ?? throw new Refusal(Constants.SailorInvalidSailor);

    /// <summary>Adds experience, up to the level at which the sailor must change his job.</summary>
    public void Teach(PlayerSailor sailor, long experience)
    {
        int most = Rules.Upgrades.Where(row => row.SailorLevel <= LevelCap(sailor)).Max(row => row.RequiredExperience);
        sailor.Experience = (int)Math.Min(sailor.Experience + experience, Math.Max(most, sailor.Experience));
        sailor.Level = Rules.GetSailorLevel(sailor.Experience);
        sailor.Formation = Rules.Upgrades.FirstOrDefault(row => row.SailorLevel == sailor.Level)?.MaxFormationNumber ?? sailor.Formation;
    }

    private int LevelCap(PlayerSailor sailor) =>
        Math.Max(LowestLevelCap, JobOf(sailor).TransferLevel is 0 ? HighestLevel : JobOf(sailor).TransferLevel);

    private long ExperienceOf(PlayerSailor sailor, bool isBook) =>
        isBook
            ? (long)(
                Rules
                    .Talents.GetValueOrDefault(sailor.Talent?.Id ?? 0)
                    ?.Levels.FirstOrDefault()
                    ?.SkillInfo.Effects.FirstOrDefault()
                    ?.EffectParams.X
                ?? 0
            )
            : Math.Max(1, (long)Rules.CalculatebsorbExp(sailor.Experience, QualityOf(sailor) - 1));

    private int DrawTalent(PlayerSailor sailor, int resets)
    {
        int[] possible =
        [
            .. world
                .Tables.Read(
                    "GetSailorTalentBornQualityProto",
                    row => (Talent: (int)row.GetInt("talent_id"), Resets: Json.Parse(row.GetString("reset_count_section")!)!.AsArray()),
                    new { quality = QualityOf(sailor), department = JobOf(sailor).DepartmentId }
                )
                .Where(row => Number(row.Resets[0]) <= resets && (Number(row.Resets[1]) == 0 || resets <= Number(row.Resets[1])))
                .Select(row => row.Talent),
        ];
        if (possible.Length == 0)
            throw new Refusal(Constants.SailorInvalidTalentId);
        // Great talents are rarer than small ones.
        int talent = world.Random.Pick(possible, id => 1.0 / (1 << (2 * Rules.Talents[id].Quality)));
        sailor.Talent = new SailorTalent { Id = talent, Level = 1 };
        return talent;
    }

    private int QualityOf(PlayerSailor sailor) => world.Crew.Find(sailor.SailorTemplateId)?.Quality ?? 1;

    private SailorTemplate JobOf(PlayerSailor sailor) => Rules.Templates[sailor.SailorTitleId];

    private static int Number(JsonNode? number) => (int)(double)number!;

    private static void Pay(Player player, PlayerItem price, ItemChangedReason reason, string refusal) =>
        player.Items.Take(price.Id, price.Value, reason, refusal);
}
