using System.Numerics;
using Keel;
using Orvanta.Common.proto;
using Ostrel.Client.Battle;
using Ostrel.Client.Models;
using Ostrel.Client.Ships;
using Ostrel.Rules.Catalogue;

namespace Ostrel.Client.Hub;

/// <summary>A ship to look at: she wears the player's paint, rides on the water, and neither sails nor fires.</summary>
public sealed class DisplayShip : Component
{
    public const string NodeName = "TargetShip";

    /// <summary>Her wake is gone about when she is at rest; foam beside a ship that lies still looks like a fault.</summary>
    private const float WakeSeconds = 2;

    private ShipView _view = null!;
    private string _keyName = "";

    /// <summary>The catalogue's id of her type.</summary>
    public long shipProtoId { get; private set; }

    /// <summary>All of her as she lies at her berth, from keel to masthead, in her own space.</summary>
    public Bounds Hull => Model.Hull[0].Bounds;

    public float Width => Model.Box.Size.X;

    /// <summary>A ship that shows again comes alongside anew.</summary>
    public bool Visible
    {
        get => _view.Node.Active;
        set => _view.Node.Active = value;
    }

    private ShipModel Model => _view.Model!;

    public void Show(ShipProto type, ShipModel model, PlayerShip? ship, bool visible)
    {
        (shipProtoId, _keyName) = (type.ShipProtoId, type.KeyName);
        _view = new Node("Model", Node, visible).Add<ShipView>(view => view.IsAlwaysNear = true);
        _view.Show(model);
        _view.Node.Add<ShipAtBerth>(berth => berth.Length = model.Box.Size.Z);
        _view.Node.Add<Wake>(wake => (wake.Length, wake.Beam, wake.Lasting) = (model.WaterlineLength, Width, WakeSeconds));
        Node.Add<ShipBodyGradeController>().EquipComponents(ship?.Components);
        SetPatternOnShip(new ShipPattern { ShipData = ship, PatternId = ship?.DecorationItemId ?? -1 });
    }

    /// <summary>A direction of the world in her own space.</summary>
    public Vector3 ToOwn(Vector3 direction) => Vector3.Transform(direction, Quaternion.Conjugate(Node.Rotation));

    /// <summary>Where her first weapon of a kind stands; null if she has none.</summary>
    /// <param name="component">Key name of the sub-family of components.</param>
    public Vector3? PlaceOf(string component)
    {
        ModelMount? mount = Array.Find(
            Model.Mounts,
            mount =>
                component switch
                {
                    "gun" => mount.Plan is { Kind: MountKind.Gun, Secondary: false },
                    "vice_gun" => mount.Plan is { Kind: MountKind.Gun, Secondary: true },
                    "torpedo" => mount.Plan.Kind == MountKind.Torpedo,
                    "depth_charge" => mount.Plan.Kind == MountKind.DepthCharge,
                    "mine" => mount.Plan.Kind == MountKind.Mine,
                    _ => false,
                }
        );
        return mount is null ? null : Node.WorldPose.ToOutside(mount.At);
    }

    /// <summary>Kilometres that her guns carry with a shell speed in metres a second; null without guns, or once she is gone.</summary>
    public double? GunReach(double shellSpeed) =>
        this.Exists() && Array.Find(Model.Mounts, static mount => mount.Plan.Kind == MountKind.Gun) is { } gun
            ? GameUtil.GetWorldLengthByGameLength(
                LSTurret.CalculateMaxRange(gun.Plan.MaxPitch, GameUtil.GetGameMpsByWorldMps((float)shellSpeed))
            )
            : null;

    private void SetPatternOnShip(ShipPattern pattern) =>
        _view.SetMaterial(Shipyard.Of(Engine).Patterns.Paint(pattern.TextureName(_keyName), Model));
}
