using System.Numerics;
using Keel;

namespace Ostrel.Client.Battle;

/// <summary>The cooldown of a round button, with a spot that runs clockwise along the rim.</summary>
public class CircleCDSprite : CDSprite
{
    private const float Inset = 4;

    public Node Spot = null!;

    protected override void OnFrame()
    {
        Spot.Active = !CDFinished && 1 - sprite.Fill > 0.01f;
        (float x, float y) = MathF.SinCos(sprite.Fill * MathF.Tau);
        Spot.LocalPosition = new Vector3(x, y, 0) * (sprite.Width / 2 - Inset);
    }
}

/// <summary>The cooldown of a button with an arc for a bar, with a spot that slides along it from left to right.</summary>
public class AttackButtonCDSprite : CDSprite
{
    private const float ArcAngle = MathF.PI / 4;

    public Node Spot = null!;
    public bool DeactiveSpotWhenFinish = true;

    protected override void OnFrame()
    {
        if (DeactiveSpotWhenFinish)
            Spot.Active = !CDFinished;
        float radius = sprite.Width / 2 / MathF.Sin(ArcAngle / 2),
            centre = -radius * (1 + MathF.Cos(ArcAngle / 2)) / 2,
            x = (sprite.Fill - 0.5f) * sprite.Width;
        Spot.LocalPosition = new Vector3(x, MathF.Sqrt(radius * radius - x * x) + centre, 0);
    }
}
