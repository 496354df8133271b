/*
 * Changes what a player's sailors know and are, in exchange for other sailors, books or a price.
 * The priced lessons share one path: Pupil fetches the sailor, each broken rule ends in a Refusal,
 * Pay takes the price, and only then is the sailor altered. Absorb and Dismiss work on several
 * sailors at once and take the used ones off the player's list. Rules and prices come from the
 * world's tables, offers from ActivityOffice. Absorb and ChangeJob announce the sailor through the
 * crew office, while WakeTalent, ResetTalent and ResetJob return the new id.
 */
using Orvanta.Common.Battle;
using Orvanta.Common.proto;
using Ostrel.Rules.Catalogue;
using Ostrel.Rules.Shop;
using Ostrel.Server.Live;
using Ostrel.Server.Shop;
using Ostrel.Server.Tasks;
using Ostrel.Server.World;

namespace Ostrel.Server.Crew;

/// <summary>Teaches sailors: experience, talents, other jobs, another nation.</summary>
public sealed class Academy(GameWorld world)
{
    private SailorCareers Careers => world.Tables.Careers;

    private CrewPrices Prices => world.Tables.CrewPrices;

    private SailorSkillManager Rules => world.Tables.Sailors;

    /// <summary>Other sailors, or books, give their experience to one. Those used up are gone.</summary>
    public ExperienceAbsorbResponse Absorb(Player player, ExperienceAbsorbRequest request)
    {
        PlayerSailor target = Pupil(player, request.TargetSailorId);
        // A pupil with no room is refused before any source is used up.
        if (Careers.RoomToLearn(target) == 0)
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
            // A pile of books that was used only in part is still found the second time, so a
            // repeated id has to be caught here.
            if (!used.Add(source.PlayerSailorId))
                throw new Refusal(Constants.SailorAbsorbDuplicate);
            if (sailor.EquippedShipId != 0)
                throw new Refusal(Constants.SailorAlreadyEquipped);
            if (sailor.SeasonPassExclusive)
                throw new Refusal(Constants.PlayerItemIsRent);
            bool isBook = sailor.IsBook;
            if (isBook && (source.Count < 1 || source.Count > sailor.Count))
                throw new Refusal(Constants.SailorExperienceNotEnough);
            // Any other sailor counts as one, whatever the request says. Three books worth 500
            // each, out of a pile of ten, give 1500 experience and leave seven.
            long count = isBook ? source.Count : 1;
            experience += count * Careers.ExperienceOf(sailor);
            gold += count * Careers.AbsorbCost(sailor);
            if (isBook)
                books += count;
            // A pile used up to its last book takes the other branch: it leaves the list, and the
            // client learns its id from the reply.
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
        // Also reached when the request names no sources at all.
        if (experience == 0)
            throw new Refusal(Constants.InvalidSourceSailor);
        // The gold is reckoned on all that the sources give, while Teach adds no more than the
        // pupil has room for.
        player.Items.Take(FixedItemIds.Gold, gold, ItemChangedReason.ReasonSailorAbsorbExpCost, Constants.SailorCostNotEnough);
        Teach(target, experience);
        world.Crew.Changed(player, target);
        // Only books count towards this goal; sailors who were absorbed do not.
        if (books > 0)
            world.Count(player, GoalKind.BookUsed, books);
        return reply;
    }

    /// <summary>Battle experience becomes proficiency. The client adds it by itself.</summary>
    public void Practise(Player player, ExchangeProficiencyRequest request)
    {
        PlayerSailor sailor = Pupil(player, request.PlayerSailorId);
        // Keeps zero and negative amounts away from the price and from the proficiency below.
        if (request.BattleExperience < 1)
            throw new Refusal(Constants.SailorInvalidBattleExperience);
        Pay(
            player,
            Prices.Practice(sailor, request.BattleExperience),
            ItemChangedReason.ReasonSailorExchangeCost,
            Constants.SailorExchangeCostNotEnough
        );
        // The cast drops any fraction, and checked makes a result beyond the range of int throw
        // instead of wrapping round.
        sailor.Proficiency = checked((int)(sailor.Proficiency + (request.BattleExperience * Rules.ExchangeProficiencyRate)));
    }

    /// <summary>
    /// Draws the first talent and returns its id. The sailor must have none yet, have reached
    /// WakeLevel, hold at least a job of the first quality, and have full proficiency, which is
    /// spent on it.
    /// </summary>
    public int WakeTalent(Player player, long sailorId)
    {
        PlayerSailor sailor = Pupil(player, sailorId);
        if (sailor.Talent is { Id: not 0 })
            throw new Refusal(Constants.SailorTalentAlreadyWake);
        if (Rules.GetSailorLevel(sailor.Experience) < Careers.WakeLevel || Careers.JobOf(sailor).Quality < SailorCareers.FirstJobQuality)
            throw new Refusal(Constants.SailorTalentWakeNewbie);
        if (sailor.Proficiency < Rules.GetMaxProficiency(sailor))
            throw new Refusal(Constants.SailorProficiencyNotEnough);
        Pay(player, Prices.Wake(sailor), ItemChangedReason.ReasonSailorTalentWake, Constants.SailorCostNotEnough);
        sailor.Proficiency = 0;
        return DrawTalent(sailor);
    }

    /// <summary>
    /// Replaces the talent by a newly drawn one and returns its id. The new talent starts at level
    /// 1, however far the old one had been improved.
    /// </summary>
    public int ResetTalent(Player player, long sailorId)
    {
        PlayerSailor sailor = Pupil(player, sailorId);
        if (sailor.Talent is not { Id: not 0 })
            throw new Refusal(Constants.SailorInvalidTalentId);
        // One price is worked out for each set of recent offers and the lowest is taken. At least
        // one set is needed: MinBy gives null for an empty sequence.
        PlayerItem price = world
            .Get<ActivityOffice>()
            .RecentOffersTo(player)
            .Select(offers => Prices.ResetTalent(sailor, offers))
            .MinBy(price => price.Value)!;
        Pay(player, price, ItemChangedReason.ReasonResetSailorCost, Constants.SailorCostNotEnough);
        DayLessons.Count(world, player, PrivilegeId.SailorResetTalent);
        int talent = DrawTalent(sailor);
        // Raised only after the price has been worked out, so this reset makes the next one dearer
        // and not itself.
        sailor.TalentResetCount++;
        return talent;
    }

    /// <summary>The next change of talent costs as little as the first again.</summary>
    public void ForgetResets(Player player, long sailorId)
    {
        PlayerSailor sailor = Pupil(player, sailorId);
        // No price means there is nothing to forget, and the player is refused before paying.
        PlayerItem price = Prices.CleanTalentResetCount(sailor) ?? throw new Refusal("crew_talent_cheap");
        Pay(player, price, ItemChangedReason.ReasonResetSailorCost, Constants.SailorCostNotEnough);
        sailor.TalentResetCount = 0;
    }

    /// <summary>
    /// Raises the talent by one level. It uses up full proficiency, so the sailor must practise
    /// again before the next level.
    /// </summary>
    public void ImproveTalent(Player player, SailorTalentUpgradeRequest request)
    {
        PlayerSailor sailor = Pupil(player, request.PlayerSailorId);
        // Two rows of the talent are needed. At level 4, the row for 4 says which job quality the
        // step requires, and the row for 5 must exist, or the talent is at its end.
        if (sailor.Talent is not { Id: not 0 } talent || Rules.GetTalentSkill(talent.Id, talent.Level) is not { } level)
            throw new Refusal(Constants.SailorInvalidTalentId);
        if (Rules.GetTalentSkill(talent.Id, talent.Level + 1) is null)
            throw new Refusal(Constants.SailorTalentLevelFull);
        if (sailor.Proficiency < Rules.GetMaxProficiency(sailor))
            throw new Refusal(Constants.SailorUpgradeProficiencyNotEnough);
        if (Careers.JobOf(sailor).Quality < level.UpgradeRequiredQuality)
            throw new Refusal(Constants.SailorUpgradeTalentTitleLevelLow);
        PlayerItem price = Prices.ImproveTalent(sailor, level, Offers(player));
        // The price was just reckoned from the offers of this moment, so it is held against the
        // one the player agreed to before anything is taken.
        AgreedPrice.Check(price.Value, request.AgreedPrice);
        Pay(player, price, ItemChangedReason.ReasonSailorUpgradeTalentCost, Constants.SailorUpgradeTalentCostNotEnough);
        DayLessons.Count(world, player, PrivilegeId.SailorTalentUpgrade);
        talent.Level++;
        sailor.Proficiency = 0;
    }

    /// <summary>
    /// Moves the sailor to one of the jobs that the present job leads to, once the level for it is
    /// reached. Rented sailors are refused.
    /// </summary>
    public void ChangeJob(Player player, SailorTransferRequest request)
    {
        PlayerSailor sailor = Pupil(player, request.PlayerSailorId);
        if (sailor.SeasonPassExclusive)
            throw new Refusal(Constants.PlayerItemIsRent);
        SailorTemplate job = Careers.JobOf(sailor);
        if (!job.TransferSailorIds.Contains(request.TargetSailor))
            throw new Refusal(Constants.SailorTransInvalidTarget);
        if (Rules.GetSailorLevel(sailor.Experience) < job.TransferLevel)
            throw new Refusal(Constants.SailorTransLevelLow);
        // A sailor may stay aboard during the change only if the new job can serve at the station
        // now held. EquippedPos is the index into the station list of the ship's type. If the ship
        // is not found, this check is passed over.
        if (
            sailor.EquippedShipId != 0
            && player.FindShip(sailor.EquippedShipId) is { } ship
            && !world.Crew.CanServe(request.TargetSailor, world.Tables.Catalogue.ShipsById[ship.PiShipId].SailorStaions[sailor.EquippedPos])
        )
            throw new Refusal(Constants.SailorTitleMismatch);
        PlayerItem price = Prices.ChangeJob(sailor, Offers(player));
        AgreedPrice.Check(price.Value, request.AgreedPrice);
        Pay(player, price, ItemChangedReason.ReasonTransSailorCost, Constants.SailorTransCostNotEnough);
        DayLessons.Count(world, player, PrivilegeId.SailorTransfer);
        sailor.SailorTitleId = request.TargetSailor;
        world.Crew.Changed(player, sailor);
    }

    /// <summary>Back to the first job of the sailor's department.</summary>
    public int ResetJob(Player player, long sailorId)
    {
        PlayerSailor sailor = Pupil(player, sailorId);
        if (sailor.EquippedShipId != 0)
            throw new Refusal(Constants.SailorAlreadyEquipped);
        // FirstJobOf gives null when there is nothing to go back to; the player is then refused
        // and pays nothing.
        SailorTemplate first = Careers.FirstJobOf(sailor) ?? throw new Refusal(Constants.SailorTitleNotNeedReset);
        Pay(player, Prices.FirstJob, ItemChangedReason.ReasonResetSailorCost, Constants.SailorResetTitleCostNotEnough);
        // The assignment is also the result: the caller gets the id of the new job.
        return sailor.SailorTitleId = first.Id;
    }

    public void ChangeNation(Player player, SailorTransferNationRequest request)
    {
        PlayerSailor sailor = Pupil(player, request.PlayerSailorId);
        // CrewOffice.Assign accepts only sailors of the ship's nation. A change aboard would break
        // that rule, so the sailor must be ashore.
        if (sailor.EquippedShipId != 0)
            throw new Refusal(Constants.SailorAlreadyEquipped);
        if (!world.Tables.Catalogue.Nations.ContainsKey(request.TargetNationId))
            throw new Refusal(Constants.SailorInvalidNation);
        if (sailor.Nation == request.TargetNationId)
            throw new Refusal(Constants.SailorTransSameNation);
        PlayerItem price = Prices.Nation(sailor, Offers(player));
        AgreedPrice.Check(price.Value, request.AgreedPrice);
        Pay(player, price, ItemChangedReason.ReasonSailorNationResetCost, Constants.SailorCostNotEnough);
        DayLessons.Count(world, player, PrivilegeId.SailorTransNation);
        sailor.Nation = request.TargetNationId;
        sailor.NationResetCount++;
    }

    /// <summary>Dismisses sailors who have no station. Rented ones may only go when their time is over, and give nothing back.</summary>
    public List<PlayerItem> Dismiss(Player player, IReadOnlyList<long> sailorIds)
    {
        // Checked for the whole list before the first sailor goes.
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
            // Refunds are added up by item, so that each item is granted once: 100 and 50 of the
            // same one become a single entry of 150.
            foreach (PlayerItem refund in Prices.Refund(sailor))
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
        // With 1000 experience and room for 300, only 300 are added. Min comes before the cast, so
        // that a large sum is cut down to the room first.
        sailor.Experience += (int)Math.Min(experience, Careers.RoomToLearn(sailor));
        // The level follows from the experience, and the formation from the level, so the three
        // must be set in this order. Without a row for the level the old formation stays. Callers
        // announce the change themselves.
        sailor.Level = Rules.GetSailorLevel(sailor.Experience);
        sailor.Formation = Careers.LevelRow(sailor.Level)?.MaxFormationNumber ?? sailor.Formation;
    }

    /// <summary>A sailor who can be taught: no pile of books.</summary>
    private static PlayerSailor Pupil(Player player, long sailorId) =>
        Find(player, sailorId) is { IsBook: false } sailor ? sailor : throw new Refusal(Constants.SailorTypeExperience);

    /// <summary>
    /// Picks a talent at random, weighted by the chances that apply to this sailor, puts it in
    /// place of any earlier one and returns its id. Empty odds are refused, as there is nothing to
    /// pick from.
    /// </summary>
    private int DrawTalent(PlayerSailor sailor)
    {
        List<(SailorTalentTemplate Talent, double Chance)> odds = Careers.TalentOdds(sailor);
        if (odds.Count == 0)
            throw new Refusal(Constants.SailorInvalidTalentId);
        sailor.Talent = new SailorTalent { Id = world.Random.Pick(odds, entry => entry.Chance).Talent.Id, Level = 1 };
        return sailor.Talent.Id;
    }

    private EventOffers Offers(Player player) => world.Get<ActivityOffice>().OffersTo(player);

    /// <summary>
    /// The price names its own item, so the same call serves for any currency. The refusal is the
    /// one meant for a player who has too little.
    /// </summary>
    private static void Pay(Player player, PlayerItem price, ItemChangedReason reason, string refusal) =>
        player.Items.Take(price.Id, price.Value, reason, refusal);
}
