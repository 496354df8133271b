using System.Numerics;

namespace Ostrel.Server.Battles;

/// <summary>A torpedo under way. Whoever comes later gets it where it is by then: after its first turn it runs straight.</summary>
/// <param name="arguments">As the client that fired it sent them.</param>
internal sealed class TorpedoRun(string template, object?[] arguments, long launchedAt)
{
    public string Template => template;

    /// <summary>What launches the rest of the run; null once its range is used up.</summary>
    public object?[]? ArgumentsAt(long now)
    {
        float age = (now - launchedAt) / 1000f;
        if (arguments is not [Vector3 from, _, Vector3 angles, _, _, float speed, float seconds, ..] || age >= seconds)
            return null;
        var heading = Quaternion.CreateFromAxisAngle(Vector3.UnitY, angles.Y * MathF.PI / 180);
        Vector3 at = from + Vector3.Transform(Vector3.UnitZ, heading) * (speed * age);
        return [at with { Y = MathF.Min(from.Y, 0) }, heading, .. arguments[2..6], seconds - age, .. arguments[7..]];
    }
}
