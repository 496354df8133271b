/*
 * Copies a ship's properties into one mount, converting rates into seconds and world measures into
 * game ones. Apply picks the method by the mount's ProjectileType and IsSecondary, so both must be
 * set before. It can run again when properties change: the values are overwritten, but ammunition
 * is stocked only the first time. Interval, Duration and Spread keep zero rates, speeds and ranges
 * from causing a division by zero.
 */
using Kind = Ostrel.Client.Battle.LSTurret.Projectile_Type;

namespace Ostrel.Client.Battle;

/// <summary>Turns a ship's properties, in the units of the tables, into the values of her mounts. Submarines convert some differently.</summary>
internal static class MountValues
{
    /// <summary>
    /// Shells get a fixed life in seconds, unlike torpedoes, depth charges and flak, whose flying
    /// time is worked out from their reach. TubeInterval is likewise in seconds.
    /// </summary>
    private const float ShellLife = 30,
        TubeInterval = 0.5f;

    public static void Apply(LSTurret mount, GameShip ship)
    {
        bool isSubmarine = ship.ShipType == GameShip.GameShipType.Submarine;
        switch (mount.ProjectileType)
        {
            // Must stand before the plain Bullet case, which would match secondary guns too.
            case Kind.Bullet when mount.IsSecondary:
                SecondaryGun(mount, ship, isSubmarine);
                break;
            case Kind.Bullet:
                MainGun(mount, ship, isSubmarine);
                break;
            case Kind.Torpedo:
                Tubes(mount, ship, isSubmarine);
                break;
            case Kind.DepthCharge:
                Rack(mount, ship);
                break;
            case Kind.Mine:
                MineLayer(mount, ship);
                break;
            case Kind.AntiAircraft:
                Flak(mount, ship);
                break;
        }
    }

    /// <summary>
    /// The rate is in rounds a minute and FiringRate in seconds: 12 rounds become 5 seconds.
    /// </summary>
    private static void MainGun(LSTurret gun, GameShip ship, bool isSubmarine)
    {
        (gun.ProjectileDamagePower, gun.ProjectileDamageDiviation) = (ship.gunDamage, ship.gunDamageDeviation);
        (gun.Penetration, gun.FiringRate) = (ship.gunPenetration, Interval(ship.gunFiringRate));
        (gun.ProjectileSpeed, gun.FlyingTime) = (GameUtil.GetGameMpsByWorldMps(ship.gunBulletVelocity), ShellLife);
        // A submarine's gun takes the middle of its two accuracies, so 1 and 3 give 2, instead of
        // a spread worked out from radius and range. Its YawSpeed is left as it was.
        if (isSubmarine)
        {
            gun.Accuracy = (ship.minGunAccuracy + ship.maxGunAccuracy) / 2;
            return;
        }
        (gun.Accuracy, gun.YawSpeed) = (Spread(ship.gunSpreadRadius, ship.gunMaxRange), ship.turretSpeed);
    }

    /// <summary>
    /// The same conversions as for the main gun, from the ship's separate set of values for
    /// secondary guns.
    /// </summary>
    private static void SecondaryGun(LSTurret gun, GameShip ship, bool isSubmarine)
    {
        (gun.ProjectileDamagePower, gun.ProjectileDamageDiviation) = (ship.viceGunDamage, ship.viceGunDamageDeviation);
        (gun.Penetration, gun.FiringRate) = (ship.viceGunPenetration, Interval(ship.viceGunFiringRate));
        (gun.ProjectileSpeed, gun.FlyingTime) = (GameUtil.GetGameMpsByWorldMps(ship.viceGunBulletVelocity), ShellLife);
        if (isSubmarine)
        {
            gun.Accuracy = (ship.minViceGunAccuracy + ship.maxViceGunAccuracy) / 2;
            return;
        }
        (gun.Accuracy, gun.YawSpeed) = (Spread(ship.viceGunSpreadRadius, ship.viceGunMaxRange), ship.viceTurretSpeed);
    }

    /// <summary>
    /// Two waits are set apart here: FiringRate gets the fixed TubeInterval, while the ship's
    /// loading rate becomes ReloadTime, the wait for a new magazine.
    /// </summary>
    private static void Tubes(LSTurret tubes, GameShip ship, bool isSubmarine)
    {
        (tubes.ProjectileDamagePower, tubes.ProjectileDamageDiviation) = (ship.torpedoDamage, ship.torpedoDamageDeviation);
        tubes.ProjectileSpeed = GameUtil.GetTorpedoMpsByKt(ship.torpedoVelocity);
        // Reads back the speed set just above, so the order matters. Both are in game units: a
        // range of 100 at a speed of 5 lasts 20 seconds.
        tubes.FlyingTime = Duration(GameUtil.GetGameLengthByWorldLength(ship.torpedoRange), tubes.ProjectileSpeed);
        (tubes.FiringRate, tubes.ReloadTime) = (TubeInterval, Interval(ship.torpedoLongLoading));
        // The explosion radius goes into the radius that NewLaunch passes on as the collider's;
        // ExplodeRadius is not touched.
        tubes.ProjectileRadius = GameUtil.GetDepthChargeGameRadiusByWorld(ship.torpedoExplosionRadius);
        // A submarine's torpedoes get a float velocity, and her tubes keep their yaw speed and
        // prediction as they were.
        if (isSubmarine)
        {
            tubes.TorpedoFloatVelocity = GameUtil.GetGameMpsByWorldMps(ship.torpedoFloatVelocity);
            return;
        }
        tubes.YawSpeed = ship.torpedoTurretSpeed;
        // Can only switch the lead on: mounts of other ships get it, and the local player's keep
        // what they had.
        tubes.EnablePrediction |= !ship.IsLocalPlayer;
    }

    /// <summary>
    /// The flying time is what a charge needs to reach its greatest depth: 60 at a speed of 3 lasts
    /// 20 seconds.
    /// </summary>
    private static void Rack(LSTurret rack, GameShip ship)
    {
        (rack.ProjectileDamagePower, rack.ProjectileDamageDiviation) = (ship.depthChargeDamage, ship.depthChargeDamageDeviation);
        (rack.ProjectileSpeed, rack.FlyingTime) = (
            ship.depthChargeFlyingSpeed,
            Duration(ship.depthChargeMaxDepth, ship.depthChargeFlyingSpeed)
        );
        rack.FiringRate = Interval(ship.depthChargeDemissionRate);
        rack.ExplodeRadius = GameUtil.GetDepthChargeGameRadiusByWorld(ship.depthExplosionRadius);
        // The inner assignment runs first and must, because AmmunitionCount is capped at the
        // default count: 120 charges would otherwise be cut to the initial 100. A later call
        // changes the cap without refilling.
        rack.InitAmmunitionCount(rack.DefaultAmmunitionCount = ship.depthChargeCount);
    }

    private static void MineLayer(LSTurret layer, GameShip ship)
    {
        (layer.ProjectileDamagePower, layer.ProjectileDamageDiviation) = (ship.mineDamage, ship.mineDamageDeviation);
        (layer.ProjectileRadius, layer.ExplodeRadius) = (ship.mineColliderRadius, ship.mineExplosionRadius);
        (layer.ProjectileSpeed, layer.ProjectilePrepareTime) = (ship.mineVelocity, ship.minePrepareTime);
        // For mines the loading rate sets the wait between two shots, not ReloadTime as for
        // torpedoes. A rate of 0 counts as 0.001 and gives 60000 seconds.
        layer.FiringRate = Interval(ship.mineLongLoading);
        layer.InitAmmunitionCount(layer.DefaultAmmunitionCount = ship.mineAmmoCount);
    }

    /// <summary>The time fuse is set to the range, so speed times flying time is how far the gun reaches.</summary>
    private static void Flak(LSTurret gun, GameShip ship)
    {
        // Null both when the ship has no data and when the data has no gun of this calibre. A
        // flying time of 0 then makes the reach 0, whatever speed was set before.
        if (ship.ShipData?.GetAntiGunDataByType(AntiAircraft.Proto(gun.AntiAircraftBulletCaliber)) is not { } data)
        {
            gun.FlyingTime = 0;
            return;
        }
        // Set before the flying time, which divides the range by it.
        gun.ProjectileSpeed = GameUtil.GetGameMpsByWorldMps((float)data.Velocity);
        gun.FlyingTime = Duration(GameUtil.GetGameLengthByWorldLength((float)data.Range), gun.ProjectileSpeed);
        (gun.FiringRate, gun.Accuracy) = (Interval((float)data.FiringRrate), Spread((float)data.Redius, (float)data.Range));
        (gun.ProjectileRadius, gun.ExplodeRadius) = ((float)data.ColliderRadius, (float)data.BoomRadius);
    }

    /// <summary>A weapon without a rate never fires; the time stays finite for those who show it.</summary>
    private static float Interval(float roundsAMinute) => 60 / MathF.Max(roundsAMinute, 1e-3f);

    /// <summary>
    /// A speed of 0 or less gives 0 instead of an infinite or negative time.
    /// </summary>
    private static float Duration(float way, float speed) => speed > 0 ? way / speed : 0;

    /// <summary>
    /// Without a range there is nothing to relate the radius to, so the shots go without stray.
    /// </summary>
    private static float Spread(float radius, float range) => range > 0 ? GameUtil.GetTurretAccuracy(radius, range) : 0;
}
