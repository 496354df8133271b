using System.Numerics;
using Keel;
using Orvanta.Common.proto;
using Ostrel.Client.Models;
using Ostrel.Rules.Catalogue;

namespace Ostrel.Client.Battle;

/// <summary>
/// Clears the sea, lets one ship steam across it and films her from the bow. The stage stays behind the result screen, and goes with
/// the battle scene.
/// </summary>
public sealed class MvpStage : Component
{
    private const float CruisingSpeed = 3.2f,
        WakeSeconds = 20,
        FieldOfView = 30,
        SwingSeconds = 9;

    /// <summary>Degrees from the bow between which the camera swings round.</summary>
    private const float FirstBearing = 20,
        LastBearing = 40;

    /// <summary>In a narrower window the camera stands back, so that all of her is seen.</summary>
    private const float WideWindow = 1.6f;

    /// <summary>The highest grade starts farthest back, with the most open water ahead.</summary>
    private const int StartGrade = 10;

    private SeaMap? _map;
    private Node? _eye,
        _spray;
    private float _length,
        _speed = CruisingSpeed,
        _side = 1,
        _seconds;

    /// <param name="ship">Says what is fitted on her, and how she is painted.</param>
    public void Show(ShipProto type, PlayerShip? ship)
    {
        foreach (GameShip other in BattleManager.Current.GetAllShips().ToList())
            other.Node.Active = false;
        _map = Engine.Singles.Get<SeaMap>();
        SetCourse();
        string postfix = ItemManager.GetPatternPostfix(ship?.DecorationItemId ?? -1);
        Run(GameUtil.CreateModelShip(type.ShipProtoId, (model, _) => Launch(model), postfix: postfix, record: ship));
    }

    protected override void OnFrame()
    {
        if (_eye is null)
            return;
        float delta = Engine.Time.Delta;
        if (_map?.IsWater(Node.Position + Node.Forward * (_length + 30)) == false)
            _speed = MathF.Max(0, _speed - delta * 0.3f);
        _spray!.Active = _speed > CruisingSpeed / 2;
        Node.Position += Node.Forward * (_speed * delta);
        _seconds += delta;
        Film();
    }

    /// <summary>She starts from the side of the map on which she has the sun ahead, and is filmed from her lit side.</summary>
    private void SetCourse()
    {
        Vector3 toSun = Engine.Graphics.Sky?.Light.Source ?? Vector3.UnitZ;
        if (_map?.Starts((int)(toSun.Z >= 0 ? BattleManager.AlliesCamp : BattleManager.EnemiesCamp), StartGrade)[0] is { } start)
            (Node.Position, Node.Rotation) = (start.Position, Angles.ToRotation(0, start.Yaw));
        _side = Vector3.Dot(toSun, Node.Right) >= 0 ? 1 : -1;
    }

    private void Launch(Node ship)
    {
        ship.SetParent(Node, keepWorldPose: false);
        ShipView view = ship.GetBelow<ShipView>()!;
        Vector3 size = view.Model!.Box.Size;
        _length = size.Z;
        view.Node.Need<Wake>().Lasting = WakeSeconds;
        _spray = ShipWave.AttachSpray(view.Node, view.Model);
        ShipWave.AttachSmoke(view.Node, view.Model);
        if (Engine.Graphics.MainCamera is not { } camera)
            return;
        GameCameraController.Instance?.SetCarrierView(false);
        GameCameraController.Instance?.SetEnable(false);
        foreach (ScreenEffect effect in camera.Node.Components.OfType<ScreenEffect>())
            effect.Enabled = effect is BlurEffect && Engine.Singles.Get<LadderSummarizePanel>() is not null;
        camera.FieldOfView = FieldOfView;
        _eye = camera.Node;
        _eye.SetParent(Node);
        Film();
    }

    private void Film()
    {
        float swing = Ease.Out.At(MathF.Min(_seconds / SwingSeconds, 1)),
            bearing = float.Lerp(FirstBearing, LastBearing, swing) * _side;
        var away = Vector3.Transform(Vector3.UnitZ, Angles.ToRotation(0, bearing));
        Vector2 window = Engine.Graphics.ScreenSize;
        float distance = _length * float.Lerp(1.3f, 1.08f, swing) * MathF.Max(1, WideWindow * window.Y / window.X);
        // High enough that no wave of a small ship's sea covers the lens.
        _eye!.LocalPosition = away * distance + Vector3.UnitY * (0.5f + _length * 0.1f);
        _eye.LookAt(Node.Position + Node.Forward * (_length * 0.14f) + Vector3.UnitY * (_length * 0.035f));
    }
}
