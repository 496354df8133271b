namespace Orvanta.Common.Battle;

/// <summary>
/// Every effect that a talent or an item can have. A row gives its type, whom it needs and on which side its owner must stand,
/// and what it does. <c>c.A</c> is the attacker or the player concerned, <c>c.E</c> the attacked player, <c>X Y S Z Buff</c> are the numbers
/// that the game's tables give the effect. An effect that does not apply gives null; rows draw their chances from left to right.
/// </summary>
internal static partial class BuffTypes
{
    private delegate bool Guard(BuffHook hook);

    public static IEnumerable<BuffConfig> All =>
    [
        .. Items, .. BattleBegin, .. Hits, .. Rammings,
        .. DamageChanges, .. Sinkings, .. AfterHits, .. BattleEnd, .. Fire, .. Events, .. PlaneLosses,
    ];

    // Who must be there, and whose effect it must be
    private static bool Anyone(BuffHook hook) => hook.Atker is not null;

    private static bool Attacker(BuffHook hook) => hook.Atker is not null && hook.IsAtker;

    private static bool Pair(BuffHook hook) => hook.Atker is not null && hook.Atkee is not null;

    private static bool Attacking(BuffHook hook) => hook.IsOwnAttack;

    private static bool Attacked(BuffHook hook) => Pair(hook) && hook.Handling == HandlingType.HandlingAtkee;

    private static bool NotAttacking(BuffHook hook) => Pair(hook) && !hook.IsAtker;

    private static BuffConfig Row(BuffEffectPos position, int type, Guard guard, BuffEffectHandler effect) =>
        new((BuffType)type, position, call => guard(call.Hook) ? Traced(type, call, effect(call)) : null);

    private static ShipChangedInfo? Traced(int type, BuffCall call, ShipChangedInfo? change)
    {
        if (change is not null) call.Rules.Trace?.DebugFormat("HitBuffType{0:000}, player:{1},param:{2}", type, call.Hook.Holder?.OwnerPlayerId, call.Params);
        return change;
    }
}
