/*
 * Paints a row or two of reload bars for the weapons of the player's ship. Late in each frame
 * OnLateFrame works out which ship to show and, when that differs from the ship the bars were
 * built for, CreateTurretsCDProgressBars spawns new ones in the order and rows that Arrange gives.
 * Show then paints every bar from the live state of its mount. The ship's weapon lists are read
 * during a rebuild only, while reload and aim are read each frame.
 */
using System.Numerics;
using Keel;
using Kind = Ostrel.Client.Battle.LSTurret.Projectile_Type;

namespace Ostrel.Client.Battle;

/// <summary>A small reload bar for each main weapon of the own ship: green when it is loaded and bears. A carrier has none.</summary>
public sealed class TurretCDPanel : Component
{
    private const int LongestRow = 8;

    public Template CDProgressBarProto = null!;

    /// <summary>From one bar to the next, and from the first row to the second.</summary>
    public Vector2 Pitch = new(100, 40);

    private readonly List<(LSTurret Mount, Sprite Front, Numerals Time, Widget Index)> _bars = [];
    private GameShip? _ship;

    /// <summary>The bars in their order, and how many of them stand in the first row. A weapon stays in one row where it fits.</summary>
    public static (List<LSTurret> Mounts, int FirstRow) Arrange(GameShip ship)
    {
        ShipWeapons weapons = ship.Weapons;
        (int guns, int tubes, int racks) = (weapons.MainGuns.Count, weapons.TorpedoTubes.Count, weapons.DepthChargeRacks.Count);
        bool isSubmarine = ship.ShipType == GameShip.GameShipType.Submarine;
        List<LSTurret> mounts =
            ship.ShipType == GameShip.GameShipType.Carrier ? []
            : isSubmarine ? [.. weapons.BowTubes, .. weapons.SternTubes, .. weapons.MineLayers]
            : [.. weapons.MainGuns, .. weapons.TorpedoTubes, .. weapons.DepthChargeRacks];
        // Up to eight bars fit in one row, so the second row stays empty.
        if (mounts.Count <= LongestRow)
            return (mounts, mounts.Count);
        // A submarine, or a ship with a single group too long for a row, is cut in half with the
        // odd bar above: 9 mounts give 5 and 4.
        if (isSubmarine || guns > LongestRow || tubes > LongestRow)
            return (mounts, (mounts.Count + 1) / 2);
        // Here the rows break between groups. With 4 guns, 2 tubes and 3 racks the guns stand
        // above the other 5; with 3 guns, 4 tubes and 2 racks the racks join the guns, which gives
        // 5 above 4.
        return racks == 0 || tubes < guns
            ? (mounts, guns)
            : ([.. weapons.MainGuns, .. weapons.DepthChargeRacks, .. weapons.TorpedoTubes], guns + racks);
    }

    protected override void OnLateFrame()
    {
        // Null after the end of the battle, without a ship or once she is sunk; the comparison
        // below then removes the bars.
        GameShip? ship = BattleManager.Current.IsBattleEnd || GameShip.playerShip is not { isSunk: false } own ? null : own;
        if (ship != _ship)
            CreateTurretsCDProgressBars(ship);
        foreach ((LSTurret mount, Sprite front, Numerals time, Widget index) in _bars)
        {
            Show(mount, front, time);
            // Exact equality works because Show clamps the fill to 1. The number appears just
            // where the rest time is blank.
            index.Alpha = front.Fill == 1 ? 1 : 0;
        }
    }

    private static void Show(LSTurret mount, Sprite front, Numerals time)
    {
        bool isTube = mount.ProjectileType == Kind.Torpedo,
            isEmpty = !mount.AutoReload && mount.AmmunitionCount == 0;
        // An empty mount that does not reload by itself shows 0 and no time, whatever its reload
        // progress says.
        float progress = isEmpty ? 0 : Math.Clamp(isTube ? mount.ReloadProgressValue : mount.ShortReloadProgressValue, 0, 1);
        // Guns must be locked on, a submarine's tubes need only a target, and the rest need the
        // target within their sector.
        bool isAimed =
            mount.ProjectileType == Kind.Bullet ? mount.IsTargetLocked()
            : isTube && mount.Ship.ShipType == GameShip.GameShipType.Submarine ? mount.GetTarget() is not null
            : mount.IsInTargetSector();
        front.Fill = progress;
        front.Color = (progress == 1 && isAimed ? MarkColors.Ready : MarkColors.Busy).WithAlpha(progress == 1 ? 0.75f : 0.45f);
        if (progress < 1 && !isEmpty)
            time.ShowNumber(isTube ? mount.RestReloadTime : mount.RestShortReloadTime, "0.0");
        else
            time.Show("");
    }

    private void CreateTurretsCDProgressBars(GameShip? ship)
    {
        // Stored before the null test, so that a missing ship does not cause a rebuild in every
        // frame.
        _ship = ship;
        _bars.Clear();
        Node.DestroyChildren();
        if (ship is null)
            return;
        (List<LSTurret> mounts, int firstRow) = Arrange(ship);
        foreach ((int index, LSTurret mount) in mounts.Index())
        {
            (int row, int column, int length) = index < firstRow ? (0, index, firstRow) : (1, index - firstRow, mounts.Count - firstRow);
            Node bar = CDProgressBarProto.Spawn(Node);
            // Centres each row on the panel: four bars lie at columns -1.5 to 1.5, so at x from
            // -150 to 150 with the default pitch.
            bar.LocalPosition = new Vector3(new Vector2(column - (length - 1) / 2f, row) * Pitch, 0);
            Sprite front = bar.Part<Sprite>("Foreground");
            (bar.Need<Sprite>().Name, front.Name) = ($"{mount.ProjectileType}CDbg", $"{mount.ProjectileType}CDfg");
            Numerals number = bar.Part<Numerals>("Index");
            // Counts the mounts of the same projectile type up to this one, so the first tube
            // after three guns is number 1 again.
            number.ShowNumber(mounts.Take(index + 1).Count(other => other.ProjectileType == mount.ProjectileType), "0");
            _bars.Add((mount, front, bar.Part<Numerals>("RestTime"), number));
        }
    }
}
