using System.Numerics;
using Keel;
using Ostrel.Client.Models;

namespace Ostrel.Client.Battle;

/// <summary>What a ship under way shows: bow wave, wake and spray, and the smoke of her funnels.</summary>
public sealed class ShipWave : ShipComponent
{
    /// <summary>Below this speed ahead there is no bow wave.</summary>
    private const float BowWaveSpeed = 0.2f;

    /// <summary>The speed at which spray and smoke are as their templates have them.</summary>
    private const float FullSpeed = 3.2f;

    private readonly List<(Particles Emitter, Color Color)> _spray = [],
        _smoke = [];
    private Node _bow = null!;
    private Wake _wake = null!;
    private Vector3 _spraySize;

    protected override void OnCreated()
    {
        Enabled = Engine.Graphics.IsDrawn;
        if (!Enabled)
            return;
        _wake = new Node("Wake", Ship.View.Node).Add<Wake>(wake =>
            (wake.Length, wake.Beam) = (Ship.Model.WaterlineLength, Ship.Model.Box.Size.X)
        );
        _bow = AttachSpray(Node, Ship.Model);
        _spraySize = _bow.LocalScale;
        Collect(_bow, _spray);
        foreach (Node plume in AttachSmoke(Node, Ship.Model))
            Collect(plume, _smoke);
    }

    /// <summary>The spray at a ship's stem, for full speed. Keep it on the waves.</summary>
    public static Node AttachSpray(Node ship, ShipModel model) =>
        Attach(Effect.BowSpray, ship, model.Stem, MathF.Sqrt(model.Box.Size.X / 1.6f));

    /// <summary>The smoke for full speed, one plume for each funnel.</summary>
    public static Node[] AttachSmoke(Node ship, ShipModel model) =>
        [.. model.FunnelMouths.Select(mouth => Attach(Effect.FunnelSmoke, ship, mouth, MathF.Sqrt(model.Box.Size.X / 2)))];

    public static float PartOfFullSpeed(float speed) => Math.Min(MathF.Abs(speed) / FullSpeed, 1);

    protected override void OnFrame()
    {
        bool isAfloat = Ship.Visible && Ship.View.Node.Position.Y > ShipAnimator.SurfaceLevel,
            isRunning = isAfloat && !Ship.isSunk && !Ship.View.IsHidden;
        float speed = Ship.Physics.ForwardSpeed,
            part = PartOfFullSpeed(speed);
        _wake.Enabled = isAfloat;
        // The hull lies still among the waves, the spray must not hang above a trough.
        if (isRunning && speed > BowWaveSpeed)
        {
            _bow.LocalPosition = Ship.Model.Stem with { Y = Engine.Graphics.Sea?.HeightAt(_bow.Position) ?? 0 };
            // Spray as fast as at full speed would run ahead of a slow ship.
            _bow.LocalScale = _spraySize * part;
        }
        Drive(_spray, isRunning && speed > BowWaveSpeed, part * part);
        // The player looks along the whole plume of his own ship.
        Drive(_smoke, isRunning, (0.45f + 0.55f * part) * (Ship.IsLocalPlayer ? 0.4f : 1));
    }

    private void Drive(List<(Particles Emitter, Color Color)> emitters, bool on, float strength)
    {
        foreach ((Particles emitter, Color color) in emitters)
        {
            emitter.StartColor = color.WithAlpha(color.A * strength);
            if (on && !emitter.IsPlaying)
                emitter.Play();
            else if (!on)
                emitter.Stop();
            if (Ship.View.IsHidden)
                emitter.Clear();
        }
    }

    private static Node Attach(Effect effect, Node ship, Vector3 at, float size)
    {
        Node node = BattleEffects.Attach(effect, ship, size);
        node.LocalPosition = at;
        return node;
    }

    private static void Collect(Node effect, List<(Particles, Color)> emitters)
    {
        foreach (Particles emitter in effect.AllBelow<Particles>())
            emitters.Add((emitter, emitter.StartColor));
    }
}
