using Keel;
using Ostrel.Client.Models;
using Kind = Ostrel.Client.Battle.LSTurret.Projectile_Type;

namespace Ostrel.Client.Battle;

/// <summary>
/// A ship's weapon mounts, and the one place that gives them their values, whoever drives her. Every list runs from bow to stern, may
/// be empty, and must not be changed.
/// </summary>
public sealed class ShipWeapons : ShipComponent
{
    /// <summary>The player sees the true point, and shells that pass far ahead of it look like a fault.</summary>
    private const float MostLead = 1.5f,
        MostOwnLead = 1.15f;

    /// <summary>A gun's magazine holds whole salvoes and refills at once.</summary>
    private const int Salvoes = 100;

    private readonly List<LSTurret>[] _groups = [.. Enum.GetValues<Kind>().Select(static _ => new List<LSTurret>())];

    public List<LSTurret> Mounts { get; } = [];

    public List<LSTurret> MainGuns => Group(Kind.Bullet);

    /// <summary>Starboard first, then port.</summary>
    public List<LSTurret> SecondaryGuns { get; } = [];

    public List<LSTurret> TorpedoTubes => Group(Kind.Torpedo);

    /// <summary>The tubes that face forward at rest: on a submarine, those in the bow.</summary>
    public List<LSTurret> BowTubes { get; } = [];

    public List<LSTurret> SternTubes { get; } = [];

    public List<LSTurret> DepthChargeRacks => Group(Kind.DepthCharge);

    public List<LSTurret> MineLayers => Group(Kind.Mine);

    public List<LSTurret> AntiAircraftGuns => Group(Kind.AntiAircraft);

    /// <summary>The main guns' spread in degrees, before the sniper view changes it.</summary>
    public float GunAccuracy => GameUtil.GetTurretAccuracy(Ship.gunSpreadRadius, Ship.gunMaxRange);

    /// <summary>Of the main guns' shells, in scene units a second.</summary>
    public float GunSpeed => MainGuns.Count > 0 ? MainGuns[0].ProjectileSpeed : 0;

    /// <summary>How much the main guns lead a target: drawn once for each ship.</summary>
    public float GunPrediction { get; private set; } = 1;

    internal RemoteShipBulletFireController RemoteFire => field ??= Node.Need<RemoteShipBulletFireController>();

    /// <summary>The mounts of a kind, without secondary guns.</summary>
    public List<LSTurret> Group(Kind kind) => _groups[(int)kind];

    /// <summary>Makes the weapons of the ship's model work. The ship is still inactive.</summary>
    internal void Fit(ShipView view)
    {
        foreach (ModelMount mount in view.Model!.Mounts.OrderByDescending(static mount => mount.At.Z))
        {
            LSTurret turret = NewTurret(mount);
            turret.TurretId = Mounts.Count;
            view.Node.Child(mount.Plan.Name)!.Add(turret);
            Mounts.Add(turret);
            if (!turret.IsSecondary)
                Group(turret.ProjectileType).Add(turret);
            if (turret.ProjectileType == Kind.Torpedo)
                (mount.Plan.Yaw == 0 ? BowTubes : SternTubes).Add(turret);
        }
        SecondaryGuns.AddRange(Mounts.Where(static turret => turret.IsSecondary).OrderBy(static gun => gun.Node.LocalPosition.X < 0));
    }

    protected override void OnCreated()
    {
        if (Ship.ShipType == GameShip.GameShipType.Submarine)
            return;
        GunPrediction = float.Lerp(1, Ship.IsLocalPlayer ? MostOwnLead : MostLead, Engine.Random.NextSingle());
        foreach (LSTurret gun in MainGuns)
            (gun.EnablePrediction, gun.PredictionFactor) = (true, GunPrediction);
        foreach (LSTurret gun in SecondaryGuns)
            (gun.EnablePrediction, gun.TargetPhysic) = (true, false);
    }

    private static LSTurret NewTurret(ModelMount mount)
    {
        Mount plan = mount.Plan;
        Kind kind = plan.Kind switch
        {
            MountKind.Gun => Kind.Bullet,
            MountKind.Torpedo => Kind.Torpedo,
            MountKind.DepthCharge => Kind.DepthCharge,
            MountKind.Mine => Kind.Mine,
            _ => Kind.AntiAircraft,
        };
        return new LSTurret
        {
            ProjectileType = kind,
            IsSecondary = plan.Secondary,
            Calibre = plan.Gun?.Calibre ?? 0,
            AntiAircraftBulletCaliber = AntiAircraft.Caliber(plan.FlakSize),
            MinYawRotation = plan.MinYaw,
            MaxYawRotation = plan.MaxYaw,
            MinPitchRotation = plan.MinPitch,
            MaxPitchRotation = plan.MaxPitch,
            EnableTargetSector = plan.Sector is not null,
            MinTargetYawRotation = plan.Sector?.From ?? 0,
            MaxTargetYawRotation = plan.Sector?.To ?? 180,
            EnableGravity = kind == Kind.Bullet,
            AutoReload = kind is not (Kind.DepthCharge or Kind.Mine),
            DefaultAmmunitionCount = mount.Muzzles.Length * (kind == Kind.Torpedo ? 1 : Salvoes),
        };
    }

    private void OnShipPropertyChanged()
    {
        foreach (LSTurret turret in Mounts)
            MountValues.Apply(turret, Ship);
    }

    /// <summary>A robot's racks follow the sonar; the player's fire control does the same for its own.</summary>
    private void OnDepthTargetChanged(GameShip? target)
    {
        if (Ship.Driver != ShipDriver.Robot)
            return;
        foreach (LSTurret rack in DepthChargeRacks)
            rack.SetTarget(target?.Node);
    }

    /// <summary>Sent to the player's ship when the battle begins.</summary>
    private void ForceInHalfTimeReload()
    {
        foreach (LSTurret tubes in TorpedoTubes)
            tubes.ForceInHalfTimeReload();
    }

    private void OnSinkEnd()
    {
        if (identity.isMine || HWManager.isHosting)
            BulletDepot.Instance.DestroyPlayerBullets(Ship.playerId);
    }
}
