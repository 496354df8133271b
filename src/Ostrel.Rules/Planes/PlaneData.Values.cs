namespace Orvanta.Common.Battle;

/// <summary>What the planes can do: battle values of their carrier, 0 for what their type lacks.</summary>
public sealed partial class PlaneData
{
    public double MaxDurability => Value(_properties.MaxDurability);

    public double Level => Value(_properties.Level);

    public double DodgeRate => Value(_properties.DodgeRate);

    public double LaunchTime => Value(_properties.LaunchTime);

    public double HideRate => Value(_properties.HideRate);

    public double AttackDistance => Value(_properties.AttackDistance);

    public double Velocity => Value(_properties.Velocity);

    public double Loading => Value(_properties.Loading);

    public double DetectDistance => Value(_properties.DetectDistance);

    public double Teams => Value(_properties.Teams);

    public double SupplyTime => Value(_properties.SupplyTime);

    public double CarryBullets => Value(_properties.CarryBullets);

    public double TurnSpeed => Value(_properties.TurnSpeed);

    public double LandTime => Value(_properties.LandTime);

    public double TorpedoDamage => Value(_properties.TorpedoDamage);

    public double TorpedoDamageDeviation => Value(_properties.TorpedoDamageDeviation);

    public double TorpedoVelocity => Value(_properties.TorpedoVelocity);

    public double TorpedoRange => Value(_properties.TorpedoRange);

    public double TorpedoDropDistance => Value(_properties.TorpedoDropDistance);

    public double BomberRange => Value(_properties.BomberRange);

    public double BomberDamage => Value(_properties.BomberDamage);

    public double BDamageDeviation => Value(_properties.BDamageDeviation);

    private double Value(long propertyId) => propertyId == 0 ? 0 : Ship.GetBattlePropertyVal(propertyId);
}
