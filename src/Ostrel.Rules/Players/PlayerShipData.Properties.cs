using static Orvanta.Common.Battle.ShipPropertyId;

namespace Orvanta.Common.Battle;

/// <summary>
/// The ship's properties. Each has a base, to which shares refer, a value to which it can be reset, a current value, and
/// for the length of one hit a value of its own. An unknown property is 0, and only setting adds it.
/// </summary>
public sealed partial class PlayerShipData
{
    private const double Existing = 0.0001;

    public Dictionary<long, ShipProperty> InitialConfigProperties { get; } = [];

    public Dictionary<long, double> CurrentConfigProperties { get; } = [];

    /// <summary>The current values as the ship in the scene reads them.</summary>
    public Dictionary<long, float> CurrentMirrorProperties { get; } = [];

    /// <summary>Values that hold only while one hit is worked out.</summary>
    public Dictionary<long, double> BattleProperties { get; } = [];

    /// <summary>The chances to break down that this ship has at all.</summary>
    public List<long> BodyDamageProIds { get; } = [];

    public long MaxDurability => (long)GetProertyValue(ShipPropertyId.Durability);

    public long MaxVelocity => (long)GetProertyValue(ShipPropertyId.MaxVelocity);

    public long OxygenCapability => (long)GetProertyValue(ShipPropertyId.OxygenCapability);

    public double OxygenConsumption => GetProertyValue(ShipPropertyId.OxygenConsumption);

    public double OxygenRestoration => GetProertyValue(ShipPropertyId.OxygenRestoration);

    public double GetProertyValue(long id) => CurrentConfigProperties.GetValueOrDefault(id);

    public bool PropertyExist(long id) => CurrentConfigProperties.ContainsKey(id);

    public bool GetCurrentProertyValue(long id, out double value) => CurrentConfigProperties.TryGetValue(id, out value);

    public double GetInitialProperty(long id) =>
        InitialConfigProperties.TryGetValue(id, out ShipProperty? property) ? property.InitialValue : 0;

    /// <summary>Gives the current value, and whether it differs from the base.</summary>
    public bool GetChangedProertyValue(long id, out double value) =>
        GetCurrentProertyValue(id, out value) && Math.Abs(value - GetInitialProperty(id)) > Constants.ZeroTolerance;

    /// <param name="multiple">1 applies the change, -1 takes it back.</param>
    /// <returns>The new current value.</returns>
    public double ChangeProperty(long id, ValueInfo amount, double multiple)
    {
        if (!PropertyExist(id))
            return 0;
        return CurrentConfigProperties[id] += amount.AmountOn(GetInitialProperty(id)) * multiple;
    }

    /// <summary>Changes the value to which the property can be reset.</summary>
    public double ChangeInitialVal(long id, ValueInfo amount, double multiple)
    {
        if (!InitialConfigProperties.TryGetValue(id, out ShipProperty? property))
            return 0;
        return property.Value += amount.AmountOn(property.InitialValue) * multiple;
    }

    public double ResetProperty(long id)
    {
        if (!PropertyExist(id))
            return 0;
        return CurrentConfigProperties[id] = InitialConfigProperties.TryGetValue(id, out ShipProperty? property) ? property.Value : 0;
    }

    public void SetProperty(long id, double value)
    {
        CurrentConfigProperties[id] = value;
        SetMirrorProperty(id, (float)value);
    }

    public void SetProperties(ShipProperties properties)
    {
        foreach (ShipProperty property in properties.Items)
            SetProperty(property.Id, property.Value);
    }

    public void SetMirrorProperty(long id, float value) => CurrentMirrorProperties[id] = value;

    public float GetMirrorProperty(long id) => CurrentMirrorProperties.GetValueOrDefault(id);

    public float GetObScuredProperty(long id) => GetMirrorProperty(id);

    public double ChangeBattleVal(long id, ValueInfo amount, double multiple) =>
        BattleProperties[id] = GetBattlePropertyVal(id) + (amount.AmountOn(GetInitialProperty(id)) * multiple);

    public double GetBattlePropertyVal(long id) =>
        BattleProperties.Count > 0 && BattleProperties.TryGetValue(id, out double value) ? value : GetProertyValue(id);

    /// <summary>What fire or water takes each second; a value below 1 is a share of the whole durability.</summary>
    public double GetDamagePerSecond(long id) => GetBattlePropertyVal(id) is var damage && damage < 1 ? damage * MaxDurability : damage;

    public void InitEffBodyDamageProIds()
    {
        BodyDamageProIds.Clear();
        BodyDamageProIds.AddRange(BodyDamageProbIds.Where(id => Math.Abs(GetProertyValue(id)) > Existing));
    }

    private void InitProperty(ShipProperty delivered)
    {
        double start = delivered.Value == 0 ? delivered.InitialValue : delivered.Value;
        var copy = new ShipProperty
        {
            Id = delivered.Id,
            Value = start,
            InitialValue = delivered.InitialValue,
        };
        InitialConfigProperties[copy.Id] = copy;
        SetProperty(copy.Id, start);
    }
}
