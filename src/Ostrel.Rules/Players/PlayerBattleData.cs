namespace Orvanta.Common.Battle;

/// <summary>A player in a battle: the side, the ship, the items and planes, and the records that report what the rules did.</summary>
public sealed partial class PlayerBattleData
{
    private readonly SpareStatuses _spareStatuses = new();

    public required PlayerShipData ShipData { get; init; }

    /// <summary>Below 1 for a player that the computer plays.</summary>
    public long OwnerPlayerId => ShipData.OwnerPlayerId;

    public string PlayerName { get; set; } = "";

    public long PlayerVipLevel { get; set; }

    /// <summary>The player's side.</summary>
    public long Alliance { get; set; }

    public PlayerItemData ItemData { get; set; } = new();

    /// <summary>Every player of the battle, this one included; one list for all.</summary>
    public IReadOnlyList<PlayerBattleData> AllChannelPlayers { get; set; } = [];

    /// <summary>The ship is spotted.</summary>
    public bool IsLighted { get; set; }

    public DateTime SunkAt { get; set; }

    /// <summary>The squadrons of a carrier by their object ids.</summary>
    public Dictionary<int, PlaneData> AllPlanes { get; } = [];

    public long OutputDamage { get; set; }

    public long Sinks { get; set; }

    public long Merit { get; set; }

    public PlayerSummarizeRewards? BasicSummarize { get; private set; }

    public long ShipExperience { get; set; }

    public long ShipRepairGold { get; set; }

    /// <summary>What the sailors' supplies cost; always 0 on a ship without sailors.</summary>
    public long SailorSupplyGold
    {
        get => ShipData.SailorData?.TotalsupplyGold ?? 0;
        set => ShipData.SailorData?.TotalsupplyGold = value;
    }

    public long SailorSupplyDiamond
    {
        get => ShipData.SailorData?.TotalsupplyDiamond ?? 0;
        set => ShipData.SailorData?.TotalsupplyDiamond = value;
    }

    public PlayerItems GainItems { get; } = new();

    public List<BattleAddition> SailorAdditions { get; } = [];

    /// <summary>The latest hit on this player's ship. The next one reuses the record and its statuses.</summary>
    public DamagePacket UnderDamage { get; } = new();

    /// <summary>The latest hit on one of this player's planes; the next one reuses the record.</summary>
    public PlaneDamagePacket PlaneUnderDamage => field ??= new PlaneDamagePacket { UnderAttackPlayerId = OwnerPlayerId };

    public ShipChangedInfo ChangeShipData => field ??= new ShipChangedInfo { PlayerId = OwnerPlayerId };

    /// <summary>What the player's sailors did since the last <see cref="ResetBattleEffects"/>.</summary>
    public PlayerBattleEffect BattleEffect => field ??= new PlayerBattleEffect { PlayerId = OwnerPlayerId };

    public ConsumableItemInfos ConsumableItemInfos { get; } = new();

    private BattleRules Rules => ShipData.Rules;

    public void ResetBattleEffects()
    {
        BattleEffect.SailorEffects.Clear();
        BattleEffect.ShipProperties.Clear();
    }

    public void SetBasicSummarize(PlayerSummarizeRewards rewards)
    {
        BasicSummarize = rewards;
        ShipRepairGold = rewards.RepairShipGold;
        ShipExperience = rewards.ShipExperience;
        SailorSupplyGold = rewards.SailorSupplyGold;
        GainItems.Items.AddRange(
            rewards.Items.Select(item => new PlayerItem
            {
                Id = item.Id,
                Value = item.Value,
                Attributes = "",
            })
        );
    }

    /// <summary>Adds to the share by which sailors raise a reward.</summary>
    public void AddSailorAddition(PrivilegeId privilege, float value)
    {
        BattleAddition? addition = SailorAdditions.Find(a => a.Type == BattleAdditionType.Sailor);
        if (addition is null)
            SailorAdditions.Add(addition = new BattleAddition { Type = BattleAdditionType.Sailor });
        AdditionValue? share = addition.Values.Find(v => v.PrivilegeId == (int)privilege);
        if (share is null)
            addition.Values.Add(share = new AdditionValue { PrivilegeId = (int)privilege });
        share.Value += value;
    }

    /// <summary>Prepares <see cref="UnderDamage"/> for a hit.</summary>
    public void ResetUnderDamage(UnderAttackPacket hit)
    {
        UnderDamage.AttackPlayerId = hit.AttackPlayerId;
        UnderDamage.UnderAttackPlayerId = hit.UnderAttackPlayerId;
        UnderDamage.Body = hit.Body;
        UnderDamage.AttackType = hit.AttackType;
        UnderDamage.At = Rules.UnixNow;
        UnderDamage.Value = 0;
        UnderDamage.IsMagazineBoomed = false;
        UnderDamage.BreakdownType = BreakdownType.NoBreakdown;
        UnderDamage.Sunk = false;
        UnderDamage.SailorInfos.Clear();
        UnderDamage.EffectBuffs.Clear();
        _spareStatuses.Reclaim(ShipData);
        ShipData.BattleProperties.Clear();
    }

    /// <summary>Prepares <see cref="PlaneUnderDamage"/> for a hit.</summary>
    public void ResetPlaneUnderDamage(PlaneUnderAttack hit)
    {
        PlaneUnderDamage.AttackType = hit.AttackType;
        PlaneUnderDamage.AttackPlayerId = hit.AttackPlayerId;
        PlaneUnderDamage.AttackObjectId = hit.AttackObjectId;
        PlaneUnderDamage.UnderAttackPlayerId = hit.UnderAttackPlayerId;
        PlaneUnderDamage.UnderAttackObjectId = hit.UnderAttackObjectId;
        PlaneUnderDamage.At = Rules.UnixNow;
        PlaneUnderDamage.Durability = 0;
        PlaneUnderDamage.Value = 0;
        PlaneUnderDamage.DestroyedPlanes = 0;
        PlaneUnderDamage.SailorInfos.Clear();
        ShipData.BattleProperties.Clear();
    }

    /// <summary>An empty status for this player's ship, to be filled and given to <see cref="TakeHitStatus"/>.</summary>
    internal BuffStatusInfo NewHitStatus() => _spareStatuses.Take();

    /// <summary>Puts a status that a hit caused on the ship and reports it with the hit, also when the ship has a stronger one.</summary>
    internal void TakeHitStatus(BuffStatusInfo status)
    {
        if (ShipData.AddBuffStatus(status) != status)
            _spareStatuses.Drop(status);
        UnderDamage.EffectBuffs.Add(status);
    }

    public void AddPlane(PlaneData plane) => AllPlanes[plane.ObdectId] = plane;

    public PlaneData? GetPlaneData(int objectId) => AllPlanes.GetValueOrDefault(objectId);

    /// <summary>One of the planes is being readied.</summary>
    public bool IsInSupply() => AllPlanes.Values.Any(plane => plane.InSupply());

    public double GetBattlePropertyVal(long id) => ShipData.GetBattlePropertyVal(id);
}
