namespace Orvanta.Common.Battle;

/// <summary>A moment at which one side's talents and statuses act.</summary>
/// <param name="Data">What the caller knows about the moment. The first entry is the sailor whose talent is acting.</param>
public readonly record struct BuffHook(PlayerBattleData? Atker, PlayerBattleData? Atkee, HandlingType Handling, List<long>? Data)
{
    /// <summary>The player whose side is acting.</summary>
    public PlayerBattleData? Holder => Handling == HandlingType.HandlingAtkee ? Atkee : Atker;

    public bool IsAtker => Handling == HandlingType.HandlingAtker;

    /// <summary>An attack by the holder.</summary>
    public bool IsOwnAttack => IsAtker && Atker is not null && Atkee is not null;
}
