using System.Numerics;
using Keel;

namespace Ostrel.Client;

/// <remarks>
/// Converts between the units of the tables ("world") and those of a scene ("game"). Every client has to come to the
/// same bits, so the order of the factors counts.
/// </remarks>
public static partial class GameUtil
{
    private const float KilometresInAMile = 1.852f,
        ShipSpeedScale = 0.19f,
        SpeedScale = 0.08f,
        LengthScale = 0.03f,
        Gravity = 9.81f;

    /// <summary>A ship's speed in the scene, from knots.</summary>
    public static float GetMpsByKt(float kt) => kt * KilometresInAMile * 1000 / 3600 * ShipSpeedScale;

    public static float GetPlaneMpsByKt(float kt) => GetMpsByKt(kt) * 1.4f;

    public static float GetTorpedoMpsByKt(float kt) => GetMpsByKt(kt) * 1.6f;

    public static float GetKtByMps(float mps) => mps * 3600 / 1000 / KilometresInAMile / ShipSpeedScale;

    /// <summary>For speeds that the tables give in metres a second.</summary>
    public static float GetGameMpsByWorldMps(float worldVel) => worldVel * SpeedScale;

    public static float GetWorldMpsByGameMps(float gameVel) => gameVel / SpeedScale;

    /// <param name="worldLength">In kilometres.</param>
    public static float GetGameLengthByWorldLength(float worldLength) => worldLength * 1000 * LengthScale;

    public static float GetWorldLengthByGameLength(float gameLength) => gameLength / LengthScale / 1000;

    public static float GetGameMassByWorldMass(float worldMass) => worldMass;

    /// <summary>The force with which an engine drives its ship.</summary>
    public static float GetGamePowerByHorsePower(float horsePower) => horsePower / 1000 * 75 * Gravity;

    public static float GetDepthChargeGameRadiusByWorld(float radius) => radius * 0.1f;

    public static float GetDepthChargeWorldExplosinDistance(float distance) => distance * 10;

    /// <summary>By how many degrees a shot may stray.</summary>
    /// <param name="spreadRadius">In metres.</param>
    /// <param name="maxRange">In kilometres.</param>
    public static float GetTurretAccuracy(float spreadRadius, float maxRange) =>
        MathF.Atan(spreadRadius / (maxRange * 1000)) * 180 / MathF.PI;

    /// <summary>Degrees from one direction to another, clockwise as seen from above.</summary>
    public static float SignedAngle(Vector3 a, Vector3 b) => Angles.Between(a, b) * (Vector3.Cross(a, b).Y < 0 ? -1 : 1);

    /// <summary>Where on the screen a point of the scene shows. What lies behind the camera is mirrored to keep its side.</summary>
    public static Vector2 GetUIPositionFromWorld(Vector3 targetPos)
    {
        if (Engine.Current is not { Graphics.MainCamera: { } camera, Ui.Screens: [var screen, ..] })
            return Vector2.Zero;
        Vector3 seen = camera.WorldToViewport(targetPos);
        return (seen.AsVector2() - new Vector2(0.5f)) * screen.Size * (seen.Z < 0 ? -1 : 1);
    }

    /// <summary>The point at a height of the scene that lies under a point of the screen, for a camera that looks straight down.</summary>
    public static Vector3 GetWorldPositionFromUIPosition(Vector2 targetPos, float worldHeight)
    {
        if (Engine.Current is not { Graphics.MainCamera: { } camera, Ui.Screens: [var screen, ..] })
            return Vector3.Zero;
        var seen = new Vector3((targetPos / screen.Size) + new Vector2(0.5f), camera.Node.Position.Y - worldHeight);
        return camera.ViewportToWorld(seen) with { Y = worldHeight };
    }
}
