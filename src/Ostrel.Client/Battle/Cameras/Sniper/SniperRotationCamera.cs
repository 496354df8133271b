/*
 * Films a separate studio scene into a texture that the picture shows. The studio is built once,
 * in the first late frame that has both a player ship and a main camera; after that each frame
 * only turns the model and the camera arm. It is spawned without a parent, so this component
 * switches it on and off and destroys it itself.
 */
using System.Numerics;
using Keel;

namespace Ostrel.Client.Battle;

/// <summary>While it is shown, draws a small model of the player's ship as she lies to the direction of view.</summary>
public sealed class SniperRotationCamera : Component
{
    private const int Pixels = 192;
    private const float Pitch = 48,
        LengthsAway = 3.1f;

    public Picture Picture = null!;

    private Node? _studio;
    private Node _model = null!,
        _arm = null!;

    protected override void OnShown() => _studio?.Active = true;

    protected override void OnHidden()
    {
        if (_studio.Exists())
            _studio.Active = false;
    }

    protected override void OnLateFrame()
    {
        if (GameShip.playerShip is not { } ship || Engine.Graphics.MainCamera is not { } view)
            return;
        _studio ??= BuildStudio(ship);
        // Only the yaw follows the view; the pitch stays at 48 degrees however far the player
        // looks up or down.
        _arm.Rotation = Angles.ToRotation(Pitch, Angles.FromRotation(view.Node.Rotation).Y);
        _model.Rotation = ship.Node.Rotation;
    }

    protected override void OnDestroyed() => _studio?.Destroy();

    private Node BuildStudio(GameShip ship)
    {
        Node studio = Engine.Assets.Template("battle/HeadingStudio")!.Spawn();
        (_model, _arm) = (studio.Child("Model")!, studio.Child("Arm")!);
        _model.Need<Models.ShipView>().Show(ship.Model, ship.View.Material);
        Camera camera = _arm.GetBelow<Camera>()!;
        // The distance grows with the ship, so long and short ones fill the picture alike: a
        // length of 100 puts the camera 310 back.
        camera.Node.LocalPosition = -Vector3.UnitZ * (ship.ShipLength * LengthsAway);
        Picture.Texture = camera.Target = new RenderTexture("Heading", Pixels, Pixels);
        return studio;
    }
}
