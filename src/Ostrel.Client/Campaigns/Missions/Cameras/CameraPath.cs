using System.Numerics;
using Keel;
using Ostrel.Client.Battle;

namespace Ostrel.Client.Campaigns;

/// <summary>A smooth curve through points of the world, along which the camera flies while it watches one place.</summary>
public sealed class CameraPath : Component
{
    public List<Vector3> Points = [];
    public Vector3 LookAt;
    public float Seconds = 8;

    /// <summary>Follows after a cut.</summary>
    public CameraPath? Next;

    public IEnumerable<Wait> Play(Cinema cinema) =>
        cinema
            .MoveCameraToTargetPoint(Points[0], Angles.LookAlong(LookAt - Points[0]))
            .Concat(cinema.Over(Seconds, part => Place(cinema.Eye, Smoothing.SmoothStep(part))))
            .Concat(Next?.Play(cinema) ?? []);

    private void Place(Node eye, float part)
    {
        float along = part * (Points.Count - 1),
            t = along % 1;
        (Vector3 a, Vector3 b, Vector3 c, Vector3 d) = (At(-1), At(0), At(1), At(2));
        // Catmull-Rom.
        eye.Position = b + 0.5f * t * (c - a + t * (2 * a - 5 * b + 4 * c - d + t * (3 * (b - c) + d - a)));
        eye.Rotation = Angles.LookAlong(LookAt - eye.Position);

        Vector3 At(int offset) => Points[Math.Clamp((int)along + offset, 0, Points.Count - 1)];
    }
}
