namespace Orvanta.Common.Battle;

/// <summary>
/// Every effect that a talent or an item can have. A row gives its type, whom it needs and on which side its owner must
/// stand, and what it does. <c>c.A</c> is the attacker or the player concerned, <c>c.E</c> the attacked player, and
/// <c>X Y S Z Buff</c> are the numbers that the game's tables give the effect. An effect that does not apply gives null.
/// Conditions and chances are tried from left to right, and a chance is drawn only when everything before it holds.
/// </summary>
internal static partial class BuffTypes
{
    private delegate bool Guard(BuffHook hook);

    public static IEnumerable<BuffConfig> All =>
        [
            .. Items,
            .. BattleBegin,
            .. Hits,
            .. Rammings,
            .. DamageChanges,
            .. Sinkings,
            .. AfterDurability,
            .. AfterHits,
            .. BattleEnd,
            .. Fire,
            .. Oxygen,
            .. Events,
            .. PlaneLosses,
        ];

    // Who must be there, and whose effect it must be
    private static bool Anyone(BuffHook hook) => hook.Atker is not null;

    private static bool Attacker(BuffHook hook) => hook.Atker is not null && hook.IsAtker;

    private static bool Pair(BuffHook hook) => hook.Atker is not null && hook.Atkee is not null;

    private static bool Attacking(BuffHook hook) => hook.IsOwnAttack;

    private static bool Attacked(BuffHook hook) => Pair(hook) && hook.Handling == HandlingType.HandlingAtkee;

    private static bool NotAttacking(BuffHook hook) => Pair(hook) && !hook.IsAtker;

    private static IEnumerable<BuffConfig> At(BuffEffectPos position, params (int Type, Guard Guard, BuffEffectHandler Effect)[] rows) =>
        rows.Select(row => new BuffConfig(
            (BuffType)row.Type,
            position,
            call => row.Guard(call.Hook) ? Traced(row.Type, call, row.Effect(call)) : null
        ));

    private static ShipChangedInfo? Traced(int type, BuffCall call, ShipChangedInfo? change)
    {
        if (change is not null)
            call.Rules.Trace?.DebugFormat("HitBuffType{0:000}, player:{1},param:{2}", type, call.Hook.Holder?.OwnerPlayerId, call.Params);
        return change;
    }
}
