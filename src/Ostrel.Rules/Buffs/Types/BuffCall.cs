namespace Orvanta.Common.Battle;

/// <summary>One effect at work, with the words in which the tables of <see cref="BuffTypes"/> describe it.</summary>
public readonly record struct BuffCall(BuffHook Hook, BuffParams Params)
{
    /// <summary>The attacker, or the one player concerned. The guard of each effect makes sure that there is one.</summary>
    public PlayerBattleData A => Hook.Atker!;

    /// <summary>The attacked player, where the guard of the effect asks for one.</summary>
    public PlayerBattleData E => Hook.Atkee!;

    public long X => Params.X;

    public long Y => Params.Y;

    public long S => Params.S;

    public ValueInfo Z => Params.Z;

    public IReadOnlyList<double> Buff => Params.Buff;

    public BattleRules Rules => (Hook.Atker ?? Hook.Atkee)!.ShipData.Rules;

    /// <summary>The hit on the attacked player.</summary>
    public DamagePacket Damage => E.UnderDamage;

    private long Now => Rules.UnixNow;

    /// <summary>The caller passed a value at this index.</summary>
    public bool HasData(int index) => Hook.Data?.Count > index;

    /// <summary>The value that the caller passed at this index, or 0.</summary>
    public long Data(int index) => HasData(index) ? Hook.Data![index] : 0;

    public bool Chance(double percent) => Rules.Chance(percent);

    /// <summary>The hit on the attacked player is by a weapon of this kind.</summary>
    public bool AttackIs(long weapon) => BuffHandler.IsSameAttackType(weapon, Damage.AttackType);

    public bool IsShellOrTorpedo => Damage.AttackType is BattleAttackType.he_gun or BattleAttackType.ap_gun or BattleAttackType.torpedo;

    public bool IsRamming => Damage.AttackType == BattleAttackType.collision;

    /// <summary>Gives the status that the effect defines.</summary>
    public ShipChangedInfo? AddBuff(PlayerBattleData player, PlayerBattleData? enemy, long receiver) =>
        Rules.Buffs.AddBuff(player, enemy, receiver, Buff);

    /// <summary>Puts a status on a player's own ship.</summary>
    public ShipChangedInfo? Put(PlayerBattleData player, BuffStatus kind, long seconds, params ReadOnlySpan<double> values) =>
        player.ShipData.ServerAddBuffStatus(Rules.Buffs.NewStatus(kind, player, Now + (seconds * 1000), 0, values));

    /// <summary>Puts a status on a player's own ship that changes something every so many seconds.</summary>
    public ShipChangedInfo? PutPeriodic(PlayerBattleData player, BuffStatus kind, long seconds, long interval, ValueInfo amount) =>
        player.ShipData.ServerAddBuffStatus(
            Rules.Buffs.NewStatus(
                kind,
                player,
                Now + (seconds * 1000),
                Now + (interval * 1000),
                [interval * 1000, (double)amount.Type, amount.Value]
            )
        );

    /// <summary>Puts a status on the attacker's ship that waits for its moment.</summary>
    public ShipChangedInfo? Watch(BuffStatus kind, params ReadOnlySpan<double> values)
    {
        A.ShipData.ServerAddBuffStatus(Rules.Buffs.NewStatus(kind, A, Now + BuffHandler.MaxBuffAliveTime, 0, values));
        return null;
    }

    /// <summary>Breaks down or sets alight the attacked ship, for as long as its properties say.</summary>
    public ShipChangedInfo? Cause(BuffStatus debuff)
    {
        if (Rules.Buffs.CreateDebuff(A, E, [(double)debuff, 0, 0, 0, 0]) is not { } status)
            return null;
        E.ShipData.AddBuffStatus(status);
        ShipChangedInfo change = Done(A);
        change.OtherPlayerBuffs.Add(new PlayerHitBuff { PlayerId = E.OwnerPlayerId, HitBuffs = { status } });
        return change;
    }

    /// <summary>Reports that the effect applied.</summary>
    public static ShipChangedInfo Done(PlayerBattleData player) => BuffHandler.CreateShipChangedInfo(player);
}
