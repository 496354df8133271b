using System.Numerics;
using Keel;
using Orvanta.Common.proto;
using Ostrel.Client.Battle;

namespace Ostrel.Client.Tutorials;

/// <summary>A frame around the armoured middle of a ship, where a shell does most.</summary>
public sealed class ArmorBodyTutorial : Component
{
    /// <summary>Around a low hull in canvas units: the frame must be seen at a glance.</summary>
    private const float Margin = 12;

    public Widget Frame = null!;

    /// <summary>The frame shows while the telescope is on her.</summary>
    public GameShip? Target;

    protected override void OnLateFrame()
    {
        bool isShown = Target is { isSunk: false, IsDestroyed: false } && SniperViewController.Instance is { IsUnderSniper: true };
        Rect? place = isShown ? PlaceOf(Target!) : null;
        Frame.Node.Active = place is not null;
        if (place?.Grow(Margin) is not { } frame)
            return;
        Frame.Node.LocalPosition = new Vector3(frame.Center, 0);
        (Frame.Width, Frame.Height) = (frame.Size.X, frame.Size.Y);
    }

    /// <summary>Null while a part of it is behind the camera.</summary>
    private static Rect? PlaceOf(GameShip ship)
    {
        ShipBodyForProjectileHit armor = ship
            .Node.AllBelow<ShipBodyForProjectileHit>()
            .First(static zone => zone.BodyType == BattleShipBodyType.armorBody);
        BoxCollider box = armor.Node.Need<BoxCollider>();
        Vector2 min = new(float.MaxValue),
            max = new(float.MinValue);
        for (int corner = 0; corner < 8; corner++)
        {
            var way = new Vector3((corner & 1) - 0.5f, (corner >> 1 & 1) - 0.5f, (corner >> 2) - 0.5f);
            Vector3 place = armor.Node.WorldPose.ToOutside(box.Center + box.Size * way);
            // What lies below the water is not seen.
            var seen = HudPoint.Of(place with { Y = MathF.Max(place.Y, 0) });
            if (!seen.IsInFront)
                return null;
            (min, max) = (Vector2.Min(min, seen.Position), Vector2.Max(max, seen.Position));
        }
        return new Rect(min, max);
    }
}
