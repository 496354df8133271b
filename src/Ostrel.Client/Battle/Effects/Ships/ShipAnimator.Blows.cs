/*
 * Plays the blows a ship takes and her end, using the fire points and effect lists that the rest
 * of ShipAnimator fills and updates. OnShipSink switches off what belongs to a living ship, sets
 * off the explosion and, where frames are drawn, starts GoDown, which spreads the later blasts and
 * the foam over the following seconds.
 */
using System.Numerics;
using Keel;

namespace Ostrel.Client.Battle;

/// <remarks>Ramming, ricochets and sinking.</remarks>
public sealed partial class ShipAnimator
{
    /// <summary>
    /// Spawned at the first collision, then moved and shown again; it stays null while the template
    /// is missing.
    /// </summary>
    private Node? _clash;

    public void PlayCollidingAnimation(Vector3 point)
    {
        _clash ??= Engine.Assets.Template("FX/prefabs/fx_clash")?.Spawn(Node);
        _clash?.Position = point;
        _clash?.LocalAngles = new Vector3(0, 180, 0);
        _clash?.Active = true;
    }

    public void HideCollisionAnimation() => _clash?.Active = false;

    public void PlayJumpBombAnimation(Vector3 point) => BattleEffects.Play(Effect.Sparks, point, Node.Rotation, 1.4f);

    private void OnShipSink()
    {
        if (Ship.IsLocalPlayer && BattleManager.Mode == BattleManager.BattleMode.PVP)
            Engine.Receivers.Broadcast("BlackAndWhiteScreen");
        HideCollisionAnimation();
        // The breakdown smoke is in the other list and goes on until the hull is under water.
        // Bubbles return with the next OnFrame if she is already below.
        foreach (ShipEffect effect in _anywhere)
            effect.Set(false);
        // A submarine sunk deeper than this gets the underwater blast and no fires.
        bool isAfloat = Node.Position.Y > -1;
        BattleEffects.Play(isAfloat ? Effect.ShipExplosion : Effect.UnderwaterExplosion, Node.Position + Vector3.UnitY * 0.5f, Size * 1.3f);
        if (isAfloat)
            OnShipFire(true);
        if (Engine.Graphics.IsDrawn)
            Run(GoDown());
    }

    /// <summary>
    /// Has one turn for each fire point, 0.4 to 1.3 seconds apart, so four points delay the foam by
    /// about 2 to 5 seconds.
    /// </summary>
    private IEnumerable<Wait> GoDown()
    {
        yield return Wait.Seconds(0.2);
        Engine.Assets.Template("FX/prefabs/fx_heatwave")?.Spawn().Position = Node.Position + Vector3.UnitY * 0.5f;
        // Ammunition goes off along the hull.
        for (int i = 0; i < _fires.Count; i++)
        {
            yield return Wait.Seconds(0.4 + Random.Shared.NextDouble() * 0.9);
            // Drawn anew each turn, so a point may repeat; one already under water uses up its
            // turn without a blast.
            Vector3 point = _fires[Random.Shared.Next(_fires.Count)].Point.Position;
            if (point.Y > 0)
                BattleEffects.Play(Effect.Hit, point, Size * (0.9f + Random.Shared.NextSingle()));
        }
        // The foam stays at the surface, while the hull below it rolls and sinks.
        Node hull = Ship.View.Node;
        // Has no parent, so it neither rolls nor sinks with the hull; the flattened heading keeps
        // it level.
        var surface = new Node("Foundering")
        {
            LocalPosition = hull.Position with { Y = 0 },
            LocalRotation = Angles.LookAlong(hull.Forward with { Y = 0 }),
        };
        BattleEffects.Attach(Effect.Foundering, surface).LocalScale = new Vector3(
            Ship.Model.Box.Size.X / 1.4f,
            Size * 1.4f,
            Ship.ShipLength / 12
        );
        surface.Destroy(ShipWreck.Seconds - 2);
    }
}
