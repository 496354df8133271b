/*
 * Turns a ship's sailor slots into its battle crew and groups them by the moment their talents
 * act. The constructor puts the same ShipSailorInfo objects in both collections, then pools the
 * magazine talents, which needs the complete crew. The pooled figures go to OverrideTalentEffects,
 * not to the talent itself.
 */
namespace Orvanta.Common.Battle;

/// <summary>The sailors stationed on a ship.</summary>
public sealed class ShipSailorData
{
    /// <summary>
    /// The slots are not sorted here, so their order decides which magazine talent carries the
    /// pooled sum.
    /// </summary>
    public ShipSailorData(SailorSkillManager rules, IEnumerable<PlayerShipSailorSlot> slots)
    {
        foreach (PlayerShipSailorSlot slot in slots)
        {
            // An empty slot or an unknown job is skipped, so Sailors can be shorter than the
            // slots.
            if (slot.SailorInfo is null || ShipSailorInfo.Of(rules, slot) is not { } sailor)
                continue;
            Sailors.Add(sailor);
            // A sailor without a talent that counts stays in Sailors but joins no group.
            if (sailor.TalentInfo?.Talent.EffectPos is not { } position || position == BuffEffectPos.BuffEffPosNone)
                continue;
            if (!SailorsByEffectPos.TryGetValue(position, out List<ShipSailorInfo>? others))
                SailorsByEffectPos[position] = others = [];
            others.Add(sailor);
        }
        PoolMagazineTalents();
    }

    /// <summary>In the order of their stations.</summary>
    public List<ShipSailorInfo> Sailors { get; } = [];

    /// <summary>The sailors whose talent acts at a moment.</summary>
    public Dictionary<BuffEffectPos, List<ShipSailorInfo>> SailorsByEffectPos { get; } = [];

    public List<BattleSailorSummarize> BattleSummarizes { get; } = [];

    public long TotalsupplyGold { get; set; }

    public long TotalsupplyDiamond { get; set; }

    /// <summary>Several talents that set off magazines act as one: the first has the sum of all, the others nothing.</summary>
    private void PoolMagazineTalents()
    {
        var talents = Sailors.Select(s => s.TalentInfo).OfType<TalentUseInfo>().Where(t => t.Talent.Effects.Any(SetsOffMagazines)).ToList();
        double sum = talents.SelectMany(t => t.Talent.Effects).Where(SetsOffMagazines).Sum(e => e.EffectParams.Z.Value);
        foreach (TalentUseInfo talent in talents)
        {
            talent.OverrideTalentEffects =
            [
                .. talent.Talent.Effects.Select(effect =>
                {
                    if (!SetsOffMagazines(effect))
                        return effect;
                    BattleEffect pooled = effect with
                    {
                        EffectParams = effect.EffectParams with { Z = effect.EffectParams.Z with { Value = sum } },
                    };
                    // Talents of 0.1 and 0.2 become 0.3 and 0. The spread builds its list at once,
                    // so the zero is in place before the next talent is read.
                    sum = 0;
                    return pooled;
                }),
            ];
        }
    }

    private static bool SetsOffMagazines(BattleEffect effect) => effect.Effect?.Type == BuffType.BuffType404;
}
