/*
 * Keeps one icon for each mount it shows, as children of the hull widget, and builds them again
 * only when the player's ship is another one. Each late frame reads the yaws of camera, ship and
 * mounts and turns compass, hull, icons, labels and target marker by their differences, so that
 * the camera's direction is up. The attack mode, received through the observed topic, decides
 * which of a gun ship's icons are active.
 */
using System.Numerics;
using Keel;
using Kind = Ostrel.Client.Battle.LSTurret.Projectile_Type;

namespace Ostrel.Client.Battle;

/// <summary>
/// The dial with the own ship from above, turned as the camera sees her. The mounts of the chosen weapon turn on it and are green
/// when they bear; a marker on the rim points to the locked target.
/// </summary>
public sealed class GameShipStatus : Component
{
    /// <summary>Icons of superfiring turrets are moved this far apart.</summary>
    private const float IconSpacing = 27;

    /// <summary>The hull; its size is the space in which the icons lie.</summary>
    public Widget TurretStatus = null!;
    public Template TurretIconProto = null!;

    /// <summary>These two turn about the middle of the dial.</summary>
    public Node TargetIcon = null!,
        Compass = null!;
    public Sprite TargetSprite = null!;

    private readonly List<(LSTurret Mount, Sprite Icon, Node Label)> _icons = [];
    private GameShip? _ship;
    private Kind _shown = Kind.Bullet;

    public void ShowGameShipStatus(bool isShown) => Node.Need<Widget>().Alpha = isShown ? 1 : 0;

    /// <summary>
    /// Only stores the choice; the next late frame switches the icons. A submarine's icons ignore
    /// it.
    /// </summary>
    public void On_AttackModeChange(DDControlPanel.AttackMode mode) => _shown = DDControlPanel.WeaponOf(mode);

    protected override void OnCreated() => this.Observe(DDControlPanel.On_AttackModeChange, On_AttackModeChange);

    protected override void OnLateFrame()
    {
        if (GameShip.playerShip is not { } ship || Engine.Graphics.MainCamera is not { } camera)
            return;
        if (_ship != ship)
            BuildIcons(ship);
        float view = Angles.YawOf(camera.Node.Forward),
            heading = Angles.YawOf(ship.Node.Forward);
        Turn(Compass, -view);
        Turn(TurretStatus.Node, heading - view);
        bool isAnyLocked = false;
        foreach ((LSTurret mount, Sprite icon, Node label) in _icons)
        {
            icon.Node.Active = ship.ShipType == GameShip.GameShipType.Submarine || mount.ProjectileType == _shown;
            if (!icon.Node.Active)
                continue;
            float yaw = Angles.YawOf(mount.BodyAxis.Forward);
            // The icon hangs below the hull and the label below the icon, so their turns add up.
            // With view 30, heading 50 and mount 90, the hull turns 20, the icon 40 more, which is
            // 60 from the view, and the label -60, which keeps the number upright.
            Turn(icon.Node, yaw - heading);
            Turn(label, view - yaw);
            icon.Color = mount.Bears() ? MarkColors.Ready : MarkColors.Busy;
            isAnyLocked |= mount.IsTargetLocked();
        }
        TargetSprite.Color = isAnyLocked ? MarkColors.Ready : MarkColors.Busy;
        // Without a lock the marker rests at the top.
        Turn(TargetIcon, ship.Radar.lockTarget is { } target ? Angles.YawOf(target.Node.Position - ship.Node.Position) - view : 0);
    }

    /// <summary>
    /// Yaws count clockwise, the node's Z angle the other way, hence the minus.
    /// </summary>
    private static void Turn(Node node, float clockwise) => node.LocalAngles = new Vector3(0, 0, -clockwise);

    private static IEnumerable<LSTurret> MountsOf(GameShip ship) =>
        ship.ShipType == GameShip.GameShipType.Submarine
            ? [.. ship.Weapons.BowTubes.Take(1), .. ship.Weapons.SternTubes.Take(1), .. ship.Weapons.MineLayers]
            : [.. ship.Weapons.MainGuns, .. ship.Weapons.TorpedoTubes, .. ship.Weapons.DepthChargeRacks];

    private static void SpreadOut(Vector2[] places)
    {
        // Pushing one pair apart can press either of them onto a third, so the pairs are gone
        // through repeatedly. The fixed number of rounds ends the loop even where a crowd cannot
        // settle.
        for (int round = 0; round < 20; round++)
        for (int i = 0; i < places.Length; i++)
        for (int j = i + 1; j < places.Length; j++)
        {
            Vector2 apart = places[i] - places[j];
            float overlap = IconSpacing - apart.Length();
            if (overlap <= 0)
                continue;
            // Each of the two gives way by half: icons 17 apart overlap by 10 and move 5 each. Two
            // on the same point have no direction between them, and normalizing zero would give
            // NaN, so they part along Y.
            Vector2 push = (apart == default ? Vector2.UnitY : Vector2.Normalize(apart)) * (overlap / 2);
            (places[i], places[j]) = (places[i] + push, places[j] - push);
        }
    }

    private void BuildIcons(GameShip ship)
    {
        _ship = ship;
        _icons.Clear();
        TurretStatus.Node.DestroyChildren();
        Bounds hull = ship.Model.Box;
        // A gun ship shows one weapon at a time, a submarine all.
        bool showsAll = ship.ShipType == GameShip.GameShipType.Submarine;
        // Icons make room only for those shown together with them. A gun ship's weapons are
        // therefore spread and numbered separately, each from 1, while the constant key puts all
        // of a submarine's mounts in one group.
        foreach (IGrouping<Kind, LSTurret> group in MountsOf(ship).GroupBy(mount => showsAll ? default : mount.ProjectileType))
        {
            Vector2[] places = [.. group.Select(PlaceOf)];
            SpreadOut(places);
            foreach ((int index, LSTurret mount) in group.Index())
            {
                Sprite icon = TurretIconProto.Spawn(TurretStatus.Node).Need<Sprite>();
                icon.Name = $"hud-mount{mount.ProjectileType}";
                icon.Node.LocalPosition = new Vector3(places[index], 0);
                Node label = icon.Node.Child("Label")!;
                label.Need<Label>().Text = showsAll ? "" : $"{index + 1}";
                _icons.Add((mount, icon, label));
            }
        }

        Vector2 PlaceOf(LSTurret mount)
        {
            // Taken in the ship's own space, as a share of the hull's box from its centre: a mount
            // a quarter of the hull's length ahead lies a quarter of the widget's height above the
            // middle.
            Vector3 part = (ship.Node.WorldPose.ToInside(mount.Node.Position) - hull.Center) / hull.Size;
            return new Vector2(part.X, part.Z) * TurretStatus.Size;
        }
    }
}
