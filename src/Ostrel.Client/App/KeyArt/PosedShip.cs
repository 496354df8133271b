using System.Numerics;
using Keel;
using Ostrel.Client.Battle;
using Ostrel.Client.Models;

namespace Ostrel.Client.App;

/// <summary>
/// A ship in a piece of key art. She sails up to the place where the scene puts her, so that a true wake and smoke lie behind her.
/// </summary>
public sealed class PosedShip : Component
{
    /// <summary>Seconds from the scene's start to its picture.</summary>
    public const float Moment = 24;

    /// <summary>Units a second.</summary>
    public float Speed = 2.6f;

    /// <summary>Where her main guns point: degrees from the bow, and above the horizon.</summary>
    public float Bearing,
        Elevation;

    /// <summary>Seconds from their salvo to the picture; 0 for none.</summary>
    public float Salvo;

    private Vector3 _place,
        _ahead;
    private double _start;
    private Node _spray = null!;

    protected override void OnStarted()
    {
        (_place, _ahead, _start) = (Node.Position, Vector3.Normalize(Node.Forward with { Y = 0 }), Engine.Time.Now);
        ShipModel model = Node.Need<ShipView>().Model!;
        _spray = ShipWave.AttachSpray(Node, model);
        _spray.LocalScale *= ShipWave.PartOfFullSpeed(Speed);
        ShipWave.AttachSmoke(Node, model);
        OnFrame();
        Node.Add<Wake>(wake => (wake.Length, wake.Beam) = (model.WaterlineLength, model.Box.Size.X));
        if (Bearing == 0)
            return;
        float size = BattleEffects.SizeOf(model.Plan.Calibre),
            age = Salvo;
        foreach (ModelMount mount in model.Mounts)
        {
            if (mount.Plan is not { Kind: MountKind.Gun, Secondary: false })
                continue;
            Node barrels = Aim(Node.Child(mount.Plan.Name)!, mount.Plan.Yaw);
            if (Salvo <= 0)
                continue;
            // One after the other, as the turrets are ready.
            Fire(barrels, size, age);
            age *= 1.25f;
        }
    }

    protected override void OnFrame()
    {
        Node.Position = _place - _ahead * (Speed * (float)(Moment - (Engine.Time.Now - _start)));
        _spray.Position = _spray.Position with { Y = Engine.Graphics.Sea?.HeightAt(_spray.Position) ?? 0 };
    }

    /// <returns>The barrels, whose children are the muzzles.</returns>
    private Node Aim(Node turret, float restingYaw)
    {
        Node body = turret.Child("[BodyAxis]")!,
            barrels = body.Child("[CanonAxis]")!;
        body.LocalAngles = new Vector3(0, Bearing - restingYaw, 0);
        barrels.LocalAngles = new Vector3(-Elevation, 0, 0);
        return barrels;
    }

    private static void Fire(Node barrels, float size, float age)
    {
        Vector3 middle = default;
        foreach (Node muzzle in barrels.Children)
            middle += muzzle.LocalPosition / barrels.Children.Count;
        new Node("Salvo", barrels) { LocalPosition = middle }.Add<PosedEffect>(salvo =>
            (salvo.Effect, salvo.Age, salvo.Size) = (Effect.Muzzle, age, size)
        );
    }
}
