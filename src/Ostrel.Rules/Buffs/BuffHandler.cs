namespace Orvanta.Common.Battle;

/// <summary>
/// Lets the talents and statuses of the players act at the moments of a battle. Nothing acts without a record for the results:
/// a client that only follows a battle, or runs a campaign battle, passes null.
/// </summary>
public sealed partial class BuffHandler(BattleRules rules)
{
    /// <summary>The length of statuses that last for a battle, in milliseconds; as seconds, what a duration of -1 stands for.</summary>
    public const long MaxBuffAliveTime = 3_600_000;

    /// <summary>What makes a breakdown certain, added to its chance.</summary>
    public const long MustBeHitRatio = 1000;

    private const int FirstNightHour = 18;
    private const int FirstDayHour = 6;

    private readonly List<long> _defaultHelpData = [0];

    /// <summary>Lets the talents of both sides act, the attacker's first.</summary>
    /// <param name="helpData">What is known about the moment; the first entry is overwritten with the acting sailor.</param>
    public void AutoUseBuffs(
        PlayerBattleData atker,
        PlayerBattleData atkee,
        BuffEffectPos effpos,
        List<long>? helpData,
        AutoBattleEffects? results
    )
    {
        if (results is null)
            return;
        var hook = new BuffHook(atker, atkee, HandlingType.HandlingAtker, helpData ?? _defaultHelpData);
        AutoUseSailorBuffs(hook, effpos, results);
        AutoUseSailorBuffs(hook with { Handling = HandlingType.HandlingAtkee }, effpos, results);
    }

    /// <summary>Lets the statuses of both sides act, the attacker's first.</summary>
    public void AutoEffectBuffStatus(
        PlayerBattleData atker,
        PlayerBattleData atkee,
        BuffEffectPos effpos,
        List<long>? helpData,
        AutoBattleEffects? results
    )
    {
        if (results is null)
            return;
        var hook = new BuffHook(atker, atkee, HandlingType.HandlingAtker, helpData);
        AutoUseSailorBuffStatus(hook, effpos, results);
        AutoUseSailorBuffStatus(hook with { Handling = HandlingType.HandlingAtkee }, effpos, results);
    }

    /// <summary>Lets one player's talents act at a moment that is no attack.</summary>
    public void OtherAutoOUseBuffs(PlayerBattleData player, BuffEffectPos effpos, List<long>? helpData, AutoBattleEffects? results)
    {
        var hook = new BuffHook(player, null, HandlingType.HandlingOther, helpData ?? _defaultHelpData);
        if (results is not null)
            AutoUseSailorBuffs(hook, effpos, results);
    }

    /// <summary>Lets one player's statuses act at a moment that is no attack.</summary>
    public void OtherAutoEffectBuffStatus(PlayerBattleData player, BuffEffectPos effpos, List<long>? helpData, AutoBattleEffects? results)
    {
        var hook = new BuffHook(player, null, HandlingType.HandlingOther, helpData);
        if (results is not null)
            AutoUseSailorBuffStatus(hook, effpos, results);
    }

    /// <summary>Lets the talents of the hook's holder act. A talent whose effects all fail is not used up.</summary>
    public void AutoUseSailorBuffs(BuffHook hook, BuffEffectPos effpos, AutoBattleEffects results)
    {
        if (hook.Holder is not { ShipData.SailorData: { } sailors } holder)
            return;
        if (sailors.SailorsByEffectPos.TryGetValue(effpos, out List<ShipSailorInfo>? acting))
        {
            DateTime now = rules.Now;
            foreach (ShipSailorInfo sailor in acting)
            {
                TalentUseInfo talent = sailor.TalentInfo!;
                if (!talent.CanUse(now, out _) || !UseTalent(hook, holder, sailor))
                    continue;
                talent.Use(now);
                rules.Trace?.DebugFormat(
                    "auto-use-sailor-buffs-effect,{0},{1},{2},{3}",
                    holder.OwnerPlayerId,
                    talent.TalentId,
                    effpos,
                    hook.Handling
                );
            }
        }
        AddEffects(holder, results);
    }

    /// <summary>Lets the statuses of the hook's holder act.</summary>
    public void AutoUseSailorBuffStatus(BuffHook hook, BuffEffectPos effpos, AutoBattleEffects results)
    {
        if (hook.Holder is not { ShipData.HitShipBuffDict.Count: > 0 } holder)
            return;
        long now = rules.UnixNow;
        foreach (BuffStatus kind in holder.ShipData.CurrentKinds)
        {
            if (BuffManager.GetBuffConfig(kind) is not { } config || config.EffectPos != effpos)
                continue;
            if (!holder.ShipData.HitShipBuffDict.TryGetValue(kind, out List<BuffStatusInfo>? entries))
                continue;
            for (int i = 0; i < entries.Count; i++)
            {
                if (entries[i].ExpiredAt > now)
                    config.Handler.BuffEffect(hook, entries[i]);
            }
        }
        AddEffects(holder, results);
    }

    /// <summary>Lets a ship's crew take effect when a battle begins: first the skills, then the talents.</summary>
    public void BeginWithCrew(PlayerBattleData player, AutoBattleEffects results)
    {
        AutoUseSailorSkills(player, results);
        // Air defence and the chances of breakdowns follow from the properties that the skills have changed.
        player.ShipData.InitData();
        var hook = new BuffHook(player, null, HandlingType.HandlingAtker, [0]);
        AutoUseSailorBuffs(hook, BuffEffectPos.BuffEffPosBattleBegin, results);
        AutoUseSailorBuffStatus(hook, BuffEffectPos.BuffEffPosBattleBegin, results);
    }

    /// <summary>Applies the skills of the sailors at work to their ship, once in a battle.</summary>
    public void AutoUseSailorSkills(PlayerBattleData player, AutoBattleEffects results)
    {
        PlayerShipData ship = player.ShipData;
        List<ShipPropertyInfo> changed = player.BattleEffect.ShipProperties;
        foreach (ShipSailorInfo sailor in ship.SailorData?.Sailors ?? [])
        {
            if (!sailor.IsWorkEffective || !rules.Tables.Sailors.IsProficient(sailor.PlayerSailor))
                continue;
            foreach (SailorSkill skill in sailor.Skills)
            {
                (long type, long property, _) = skill.Effect;
                if ((type != 0 && type != ship.ShipType) || !ship.PropertyExist(property))
                    continue;
                ValueInfo change = skill.ValueAt(sailor.PlayerSailor.Level);
                double value = ship.ChangeProperty(property, change, 1);
                ship.ChangeInitialVal(property, change, 1);
                if (property == ShipPropertyId.Durability)
                    ship.Durability = (long)value;
                changed.Add(new ShipPropertyInfo { ShipProperty = property, CurrentValue = value });
            }
        }
        if (changed.Count > 0 && !results.Effects.Contains(player.BattleEffect))
            results.Effects.Add(player.BattleEffect);
    }

    /// <summary>Runs the effects of an item that the player need not carry.</summary>
    public ShipChangedInfo? UseConsumeItemFree(long itemId, PlayerBattleData player)
    {
        if (rules.Tables.Items.GetItem(itemId) is not { } item)
        {
            rules.Trace?.DebugFormat("UseConsumeItemFree use invalid itemId:[{0}]", itemId);
            return null;
        }
        var all = new ShipChangedInfo { PlayerId = player.OwnerPlayerId };
        foreach (BattleEffect effect in item.Effects)
        {
            if (effect.Run(new BuffHook(player, null, HandlingType.HandlingAtker, null)) is not { } change)
                continue;
            all.ChgBuffStatus.AddRange(change.ChgBuffStatus);
            all.ChgShipProperty.AddRange(change.ChgShipProperty);
            all.EndBuffStatus.AddRange(change.EndBuffStatus);
        }
        all.Durability = player.ShipData.Durability;
        all.Oxygen = player.ShipData.Oxygen;
        all.Sunk = player.ShipData.IsSunk;
        return all;
    }

    /// <summary>Makes sure that the hit being worked out breaks something down, if the part that is hit can.</summary>
    /// <returns>The property of the breakdown's chance; 0 when nothing there can break.</returns>
    public long RandomBreakDownAtkeeBody(PlayerBattleData atkee)
    {
        BodyHitConfig? hit = rules.Tables.Damage.GetBodyHitConfig(atkee.UnderDamage.AttackType, atkee.UnderDamage.Body);
        long[] breakable = (hit?.HitDeffBuffs ?? [])
            .Select(d => d.DefProbabilityId)
            .Where(atkee.ShipData.BodyDamageProIds.Contains)
            .ToArray();
        long chosen = rules.RandomItem(breakable);
        if (chosen != 0)
            atkee.ShipData.ChangeBattleVal(chosen, ValueInfo.Numerical(MustBeHitRatio), 1);
        return chosen;
    }

    public bool IsDayNight() => rules.Now.Hour is >= FirstNightHour or < FirstDayHour;

    /// <returns>True when at least one of the talent's effects applied.</returns>
    private static bool UseTalent(BuffHook hook, PlayerBattleData holder, ShipSailorInfo sailor)
    {
        if (hook.Data is { Count: > 0 })
            hook.Data[0] = sailor.PlayerSailorId;
        bool tookEffect = false;
        IReadOnlyList<BattleEffect> effects = sailor.TalentInfo!.OverrideTalentEffects ?? sailor.TalentInfo.Talent.Effects;
        for (int i = 0; i < effects.Count; i++)
        {
            if (effects[i].Effect is null)
            {
                (int title, int experience) = (sailor.PlayerSailor.SailorTitleId, sailor.PlayerSailor.Experience);
                Log.Default.ErrorFormat("use sailor{0}/{1} buff error, effect handler is null", title, experience);
            }
            else if (effects[i].Run(hook) is { } change)
            {
                tookEffect = true;
                Report(holder, sailor.PlayerSailorId, change);
            }
        }
        return tookEffect;
    }

    private static void AddEffects(PlayerBattleData holder, AutoBattleEffects results)
    {
        if (holder.BattleEffect.SailorEffects.Count == 0 || results.Effects.Contains(holder.BattleEffect))
            return;
        results.Effects.Add(holder.BattleEffect);
    }

    private static void Report(PlayerBattleData holder, long sailorId, ShipChangedInfo change)
    {
        PlayerBattleEffect all = holder.BattleEffect;
        SailorEffect? effect = all.SailorEffects.Find(e => e.PlayerSailorId == sailorId);
        if (effect is null)
            all.SailorEffects.Add(effect = new SailorEffect { PlayerSailorId = sailorId });
        if (change.ChgBuffStatus.Count > 0)
            effect.HitBuffs.Add(Received(holder.OwnerPlayerId, change));
        effect.HitBuffs.AddRange(change.OtherPlayerBuffs);
        all.EndBuffStatus.AddRange(change.EndBuffStatus);
        all.ShipProperties.AddRange(change.ChgShipProperty);
    }
}
