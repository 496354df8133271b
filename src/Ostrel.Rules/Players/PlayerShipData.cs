namespace Orvanta.Common.Battle;

/// <summary>A ship in a battle: what it can do, how whole it is and which statuses it carries.</summary>
public sealed partial class PlayerShipData
{
    /// <summary>The share of its durability that a submarine without oxygen loses each second.</summary>
    private const float SuffocationRate = 0.2f;

    /// <summary>Oxygen is counted in whole units, so that shorter steps would use none.</summary>
    private const long OxygenStep = 1000;

    private readonly BattlePlayerShip _battlePlayerShip;
    private long _oxygenCheckedAt;

    /// <param name="battlePlayerShip">Is read only: the battle changes copies of its properties.</param>
    /// <param name="piShipType">The ship type's word, such as "submarine".</param>
    public PlayerShipData(BattleRules rules, BattlePlayerShip battlePlayerShip, string piShipType, long ownerPlayerId)
    {
        Rules = rules;
        _battlePlayerShip = battlePlayerShip;
        PiShipType = piShipType;
        OwnerPlayerId = ownerPlayerId;
        PlayerShipId = ShipData.Id;
        PiShipId = ShipData.PiShipId;
        foreach (ShipProperty property in battlePlayerShip.ShipProperties?.Items ?? [])
            InitProperty(property);
        Durability = MaxDurability;
        Oxygen = OxygenCapability;
        InitData();
    }

    public BattleRules Rules { get; }

    public PlayerShip ShipData => _battlePlayerShip.PlayerShip ?? throw new InvalidOperationException("a battle ship has no ship record");

    public long OwnerPlayerId { get; }

    public long PlayerShipId { get; }

    public long PiShipId { get; }

    public string PiShipType { get; }

    /// <summary>The id of the ship's type family.</summary>
    public long ShipType { get; set; }

    public long PiShipLevel { get; set; }

    public long ShipNation { get; set; }

    public long Velocity { get; set; }

    public long Durability { get; set; }

    public long Oxygen { get; set; }

    public bool UnderWater { get; private set; }

    public bool IsSunk => Durability < 1;

    public bool OxygenIsFull => Oxygen >= OxygenCapability;

    public bool SailorAutoSupply => ShipData.SailorAutoSupply;

    /// <summary>The stationed sailors; ships of campaign and tutorial battles have none.</summary>
    public ShipSailorData? SailorData { get; private set; }

    public void InitSailorData() => SailorData = new ShipSailorData(Rules.Tables.Sailors, ShipData.SailorSlots);

    /// <summary>Works out again what follows from the properties.</summary>
    public void InitData()
    {
        InitAntiGunDatas();
        InitPlaneInGarages();
        InitEffBodyDamageProIds();
    }

    /// <returns>The durability really lost.</returns>
    public long DecrDurability(long amount)
    {
        if (amount < 0)
        {
            Log.Default.ErrorFormat("decrease ship {0} durability error, param must > 0", PlayerShipId);
            return 0;
        }
        long lost = Math.Min(amount, Durability);
        Durability -= lost;
        return lost;
    }

    /// <returns>The durability really gained.</returns>
    public long IncrDurability(long amount)
    {
        if (amount < 0)
        {
            Log.Default.ErrorFormat("increase player {0} durability error, param must > 0", PlayerShipId);
            return 0;
        }
        long gained = Math.Min(amount, MaxDurability - Durability);
        Durability += gained;
        return gained;
    }

    /// <param name="amount">May be negative.</param>
    public void IncrOxygen(long amount) => Oxygen = Math.Min(Oxygen + amount, OxygenCapability);

    public void SetUnderWater(bool underWater)
    {
        UnderWater = underWater;
        _oxygenCheckedAt = Rules.UnixNow;
    }

    /// <summary>Uses or restores the oxygen of the time since the last call, once that is a second or more.</summary>
    public void UpdateOxygen(out bool oxygenFull, out bool sunk)
    {
        oxygenFull = sunk = false;
        long now = Rules.UnixNow;
        if (_oxygenCheckedAt == 0 || now - _oxygenCheckedAt < OxygenStep)
            return;
        double seconds = (now - _oxygenCheckedAt) / 1000.0;
        _oxygenCheckedAt = now;
        if (!UnderWater)
        {
            IncrOxygen((long)(seconds * OxygenRestoration));
            oxygenFull = OxygenIsFull;
            return;
        }
        Oxygen = Math.Max(0, Oxygen - (long)(seconds * OxygenConsumption));
        if (Oxygen > 0)
            return;
        DecrDurability((long)(seconds * (MaxDurability * SuffocationRate)));
        sunk = IsSunk;
    }
}
