/*
 * Gives the battle code typed access to the numbers held in ShipData; apart from the smoke and
 * gunfire state behind hideRate, nothing is stored here. Most getters go through Read, which asks
 * for the mirrored property on every call, so callers see changes without being told. Setters go
 * through SetShipPropertyValue, which may ignore the write. CurDurability and CurOxygen bypass the
 * property table and use fields of ShipData directly. shiftTime reads the initial configuration
 * instead, so changes during the battle do not reach it, and it falls back to 1 rather than 0.
 */
using Keel;
using Id = Orvanta.Common.Battle.ShipPropertyId;

namespace Ostrel.Client.Battle;

/// <remarks>
/// The ship's current values in the units of the tables: knots, kilometres, horsepower. Each is 0 until the battle data is bound.
/// </remarks>
public sealed partial class GameShip
{
    /// <summary>
    /// The full strength against which DurabilityRate measures CurDurability: 1250 here with 1000
    /// left gives a rate of 0.8. The setter does not itself adjust CurDurability.
    /// </summary>
    public float durability
    {
        get => Read(Id.Durability);
        set => SetShipPropertyValue(Id.Durability, value);
    }
    public float armor => Read(Id.Armor);

    /// <summary>Radians per second.</summary>
    public float maxTurningVelocity => Read(Id.MaxTurningVelocity) * Angles.ToRadians;
    /// <summary>
    /// Passed on as the table has it, without the conversion to radians that maxTurningVelocity
    /// applies.
    /// </summary>
    public float maxTurnTime => Read(Id.MaxTurnTime);
    public float maxVelocity => Read(Id.MaxVelocity);

    /// <summary>Seconds from rest to top speed.</summary>
    public float maxAcceleration => Read(Id.MaxAcceleration);
    public float maxBackupVelocity => Read(Id.MaxBackupVelocity);
    public float mass => Read(Id.Mass);
    public float enginePower => Read(Id.EnginePower);
    /// <summary>
    /// Nothing here looks at the ship's depth, so the caller has to choose between this and
    /// enginePower, and likewise between the two top speeds.
    /// </summary>
    public float enginePowerUnderWater => Read(Id.EnginePowerUnderWater);
    public float maxVelocityUnderWater => Read(Id.MaxVelocityUnderWater);
    public float gunDamage => Read(Id.GunDamage);
    public float viceGunDamage => Read(Id.ViceGunDamage);
    public float gunFiringRate
    {
        get => Read(Id.GunFiringRate);
        // Without battle data, or on a ship that lacks the property, the write does nothing and
        // raises no error, so a caller cannot count on reading back what it set. The other
        // property setters behave the same way.
        set => SetShipPropertyValue(Id.GunFiringRate, value);
    }
    public float viceGunFiringRate => Read(Id.ViceGunFiringRate);
    public float gunPenetration => Read(Id.GunPenetration);
    public float viceGunPenetration => Read(Id.ViceGunPenetration);
    public float gunDamageDeviation => Read(Id.GunDamageDeviation);
    public float viceGunDamageDeviation => Read(Id.ViceGunDamageDeviation);
    public float gunMaxRange => Read(Id.GunMaxRange);
    public float viceGunMaxRange => Read(Id.ViceGunMaxRange);
    public float viceGunFireProbability => Read(Id.ViceGunFireProbability);
    public float maxGunAccuracy => Read(Id.MaxGunAccuracy);
    public float minGunAccuracy => Read(Id.MinGunAccuracy);
    public float maxViceGunAccuracy => Read(Id.MaxViceGunAccuracy);
    public float minViceGunAccuracy => Read(Id.MinViceGunAccuracy);
    public float gunBulletVelocity => Read(Id.GunBulletVelocity);
    public float viceGunBulletVelocity => Read(Id.ViceGunBulletVelocity);
    public float turretSpeed => Read(Id.TurretSpeed);
    public float viceTurretSpeed => Read(Id.ViceTurretSpeed);
    public float torpedoTurretSpeed => Read(Id.TorpedoTurretSpeed);
    public float depthChargeDamage => Read(Id.DepthChargeDamage);
    public float depthExplosionRadius => Read(Id.DepthExplosionRadius);
    public float depthChargeDemissionRate => Read(Id.DepthChargeDemissionRate);
    public float depthChargeDamageDeviation => Read(Id.DepthChargeDamageDeviation);
    public float depthChargeFlyingSpeed => Read(Id.DepthChargeFlyingSpeed);
    public float depthChargeMaxDepth => Read(Id.DepthChargeMaxDepth);
    /// <summary>
    /// The table holds counts as floating-point values; the cast cuts towards zero, so 2.9 would
    /// read as 2.
    /// </summary>
    public int depthChargeCount => (int)Read(Id.DepthChargeCount);
    public float mineDamage => Read(Id.MineDamage);
    public float mineExplosionRadius => Read(Id.MineExplosionRadius);
    public float mineColliderRadius => Read(Id.MineColliderRadius);
    public float mineDamageDeviation => Read(Id.MineDamageDeviation);
    public float mineVelocity => Read(Id.MineVelocity);
    public int mineAmmoCount => (int)Read(Id.MineAmmoCount);
    public float mineLongLoading => Read(Id.MineLongLoading);
    public float torpedoDamage => Read(Id.TorpedoDamage);
    public float torpedoDamageDeviation => Read(Id.TorpedoDamageDeviation);
    public float torpedoExplosionRadius => Read(Id.TorpedoExplosionRadius);
    public float torpedoRange
    {
        get => Read(Id.TorpedoRange);
        set => SetShipPropertyValue(Id.TorpedoRange, value);
    }
    public float torpedoVelocity => Read(Id.TorpedoVelocity);
    public float torpedoFloatVelocity => Read(Id.TorpedoFloatVelocity);
    public float torpedoLongLoading
    {
        get => Read(Id.TorpedoLongLoading);
        set => SetShipPropertyValue(Id.TorpedoLongLoading, value);
    }
    public float torpedoProtectionDistance => Read(Id.TorpedoProtectionDistance);
    public float torpedoNavDeflection => Read(Id.TorpedoNavDeflection);
    public float radarScanRange => Read(Id.RadarScanRange);
    public float sonarScanRange => Read(Id.SonarScanRange);
    public float oxygenCapability => Read(Id.OxygenCapability);
    public float oxygenRestoration => Read(Id.OxygenRestoration);
    public float orSpeed => Read(Id.OrSpeed);
    public float oxygenConsumption
    {
        get => Read(Id.OxygenConsumption);
        set => SetShipPropertyValue(Id.OxygenConsumption, value);
    }
    public float maxDepth => Read(Id.MaxDepth);

    /// <summary>How much closer radar must come to find her. Smoke hides her from it altogether, gunfire takes some off.</summary>
    public float hideRate => IsHiddenBySmoke ? 1 : MathF.Max(Read(Id.HideRate) - _hideRateTaken, 0);
    /// <summary>
    /// Returned as stored: unlike hideRate, it takes no account of smoke or of what gunfire has
    /// taken off.
    /// </summary>
    public float silenceRate => Read(Id.SilenceRate);
    public float fireProbability => Read(Id.FireProbability);
    public float fireTime => Read(Id.FireTime);
    public float powerDamageProbability => Read(Id.PowerDamageProbability);
    public float powerDamageTime => Read(Id.PowerDamageTime);
    public float torpedoDamageProbability => Read(Id.TorpedoDamageProbability);
    public float torpedoDamageTime => Read(Id.TorpedoDamageTime);
    public float depthChargeDamageProbability => Read(Id.DepthChargeDamageProbability);
    public float depthChargeDamageTime => Read(Id.DepthChargeDamageTime);
    public float rudderDamageProbability => Read(Id.RudderDamageProbability);
    public float rudderDamageTime => Read(Id.RudderDamageTime);
    public float magazineDamageProbability
    {
        get => Read(Id.MagazineDamageProbability);
        set => SetShipPropertyValue(Id.MagazineDamageProbability, value);
    }
    public float gunDamageProbability
    {
        get => Read(Id.GunDamageProbability);
        set => SetShipPropertyValue(Id.GunDamageProbability, value);
    }
    public float gunDamageTime => Read(Id.GunDamageTime);
    public float viceGunDamageProbability => Read(Id.ViceGunDamageProbability);
    public float viceGunDamageTime => Read(Id.ViceGunDamageTime);
    public float waterPenetrationProbability => Read(Id.WaterPenetrationProbability);
    public float waterPenetrationTime => Read(Id.WaterPenetrationTime);
    public float armorDepth => Read(Id.ArmorDepth);
    public float noneArmorDepth => Read(Id.NoneArmorDepth);
    public float bridgeArmorDepth => Read(Id.BridgeArmorDepth);
    public float storeWaterTime => Read(Id.StoreWaterTime);
    /// <summary>
    /// ShipWeapons.GunAccuracy combines this with gunMaxRange to get the main guns' spread in
    /// degrees, so a change to either one alters the spread.
    /// </summary>
    public float gunSpreadRadius => Read(Id.GunSpreadRadius);
    public float viceGunSpreadRadius => Read(Id.ViceGunSpreadRadius);
    /// <summary>
    /// The values for AP, HE and plain gun damage are separate entries; none is worked out from
    /// another here, so changing one leaves the others as they are.
    /// </summary>
    public float apGunDamage => Read(Id.ApGunDamage);
    public float apGunPenetration => Read(Id.ApGunPenetration);
    public float apGunMakeFireProbability
    {
        get => Read(Id.ApGunMakeFireProbability);
        set => SetShipPropertyValue(Id.ApGunMakeFireProbability, value);
    }
    public float heGunDamage => Read(Id.HeGunDamage);
    public float heGunPenetration => Read(Id.HeGunPenetration);
    public float heGunMakeFireProbability
    {
        get => Read(Id.HeGunMakeFireProbability);
        set => SetShipPropertyValue(Id.HeGunMakeFireProbability, value);
    }
    public float viceGunMakeFireProbability => Read(Id.ViceGunMakeFireProbability);
    public float fireDamagePerSecond => Read(Id.FireDamagePerSecond);
    public float waterDamagePerSecond => Read(Id.WaterDamagePerSecond);
    public float aiFireTorpedoProbability => Read(Id.AiFireTorpedoProbability);
    public float torpedoScanRange => Read(Id.TorpedoScanRange);
    public float torpedoHideRate => Read(Id.TorpedoHideRate);
    public float minePrepareTime => Read(Id.MinePrepareTime);
    /// <summary>
    /// Cut to a whole number like the counts above, and 0 while there is no battle data, which
    /// looks the same as a ship that has none.
    /// </summary>
    public long AntigunCount => (long)Read(Id.AntigunCount);
    public long FplaneTeams => (long)Read(Id.FplaneTeams);
    public long TplaneTeams => (long)Read(Id.TplaneTeams);
    public long BplaneTeams => (long)Read(Id.BplaneTeams);
    public long AirplaneTeamSize => (long)Read(Id.AirplaneTeamSize);
    public long AirplaneCount => (long)Read(Id.AirplaneCount);
    public long AirplaneArrayTorpedo => (long)Read(Id.AirplaneArrayTorpedo);
    public long AirplaneArrayBomber => (long)Read(Id.AirplaneArrayBomber);
    public float AirplaneScanRange => Read(Id.AirplaneScanRange);

    /// <summary>Seconds per throttle step.</summary>
    public float shiftTime => GetShipInitialPropertyValue(Id.ShiftTime, 1);

    /// <summary>Stored in whole points: a write drops the fraction.</summary>
    public float CurDurability
    {
        // Whole points become a float here, which is exact up to 16,777,216; beyond that,
        // neighbouring values can read the same.
        get => ShipData?.Durability ?? 0;
        // The cast cuts towards zero, so small steps are uneven: from 100, adding 0.4 stores 100
        // again, while taking 0.4 stores 99. A remainder of 0.6 becomes 0. The value is not
        // limited to the range from 0 to durability here, and without battle data the write is
        // skipped.
        set => ShipData?.Durability = (long)value;
    }

    /// <inheritdoc cref="CurDurability"/>
    public float CurOxygen
    {
        get => ShipData?.Oxygen ?? 0;
        // Rounded like CurDurability, so a drain of less than one point per call still costs a
        // whole point each time. Code that spends oxygen every frame has to gather the fractions
        // itself before writing.
        set => ShipData?.Oxygen = (long)value;
    }

    /// <summary>
    /// The check keeps an unbound ship, whose durability reads 0, from dividing by zero: she
    /// reports 0, the same as a ship with nothing left. The result is not capped, so it exceeds 1
    /// if CurDurability is above durability.
    /// </summary>
    public float DurabilityRate => durability > 0 ? CurDurability / durability : 0;

    /// <summary>
    /// For callers that pick the property by its id at run time; the named getters above read the
    /// same way.
    /// </summary>
    public float GetShipPropertyValue(long id) => Read(id);

    /// <summary>
    /// Gives exactly what GetShipPropertyValue gives for the same id; no decoding takes place here.
    /// </summary>
    public float GetObScuredProperty(long id) => Read(id);

    /// <summary>Ignored for a property that the ship does not have.</summary>
    public void SetShipPropertyValue(long id, float value)
    {
        // Comparing with true also covers missing battle data, where the call yields null. That
        // makes the plain ShipData access on the next line valid.
        if (ShipData?.PropertyExist(id) == true)
            ShipData.SetProperty(id, value);
    }

    /// <summary>The value before any change in this battle.</summary>
    public float GetShipInitialPropertyValue(long id, float fallback) =>
        ShipData is not null && ShipData.InitialConfigProperties.TryGetValue(id, out Orvanta.Common.proto.ShipProperty? property)
            ? (float)property.InitialValue
            : fallback;

    /// <summary>
    /// Missing battle data reads as 0 instead of failing, so code may ask early, but whoever
    /// divides by a property must check for 0 first, as DurabilityRate does.
    /// </summary>
    private float Read(long id) => ShipData?.GetMirrorProperty(id) ?? 0;
}
