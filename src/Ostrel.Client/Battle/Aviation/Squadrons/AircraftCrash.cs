/*
 * Moves a copy of a plane's model along a falling path until it meets land or water, then plays
 * the impact effect and removes the node. SetPlane must come before the first frame, because it
 * sets the starting velocity and the sideways pull that OnFrame adds up.
 */
using System.Numerics;
using Keel;

namespace Ostrel.Client.Battle;

/// <summary>A plane that was shot down: it veers off burning, rolls, and falls into the sea.</summary>
public sealed class AircraftCrash : Component
{
    private const float RollSpeed = 140,
        SplashSize = 0.8f;

    public float gravity = 7,
        speed = 14,
        offsetRange = 4;

    private Vector3 _velocity,
        _veer;
    private float _roll;

    /// <summary>Starts with a copy of that model, where it is.</summary>
    public void SetPlane(MeshView model)
    {
        (Node.Position, Node.Rotation) = (model.Node.Position, model.Node.Rotation);
        var copy = new Node("Plane", Node) { LocalScale = model.Node.WorldPose.Scale };
        copy.Add(new MeshView { Mesh = model.Mesh, Material = model.Material });
        (_velocity, _veer) = (Node.Forward * speed, Node.Right * (Random.Shared.NextSingle() * offsetRange));
        BattleEffects.Play(Effect.Sparks, Node.Position);
        BattleEffects.Attach(Effect.BurningPlane, Node);
    }

    protected override void OnFrame()
    {
        float seconds = Engine.Time.Delta;
        // Both pulls are accelerations: with the default gravity, one second adds 7 to the sinking
        // speed, while the forward speed is not braked.
        _velocity += (_veer - Vector3.UnitY * gravity) * seconds;
        _roll -= RollSpeed * seconds;
        Node.Position += _velocity * seconds;
        Node.Rotation = Angles.LookAlong(_velocity) * Angles.ToRotation(0, 0, _roll);
        // Without a map, or where the height is below 0, the surface is 0 and the wreck splashes;
        // anything higher is land and gets the explosion.
        float ground = MathF.Max(Engine.Singles.Get<SeaMap>()?.HeightAt(Node.Position) ?? 0, 0);
        if (Node.Position.Y > ground)
            return;
        BattleEffects.Play(ground > 0 ? Effect.AircraftBoom : Effect.Splash, Node.Position with { Y = ground }, SplashSize);
        Node.Destroy();
    }
}
