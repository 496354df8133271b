/*
 * Flies the eye of a Cinema through targetPos and holds still for a moment at the end. Play chains
 * the legs lazily, so Move reads the eye's position and rotation only when its own leg begins,
 * where the leg before has left them. Within a leg, Place sets position and rotation together from
 * the part of the time that has passed.
 */
using System.Numerics;
using Keel;
using Ostrel.Client.Battle;

namespace Ostrel.Client.Campaigns;

/// <summary>A fly-over: straight legs from point to point, each at its own speed and, if it has one, looking at its own target.</summary>
internal sealed class CameraAnimation(Vector3[] targetPos, float[] speed, float[] delay, Vector3[] lookAtPositions)
{
    private const float TurnSeconds = 1,
        HoldSeconds = 1.5f;

    public IEnumerable<Wait> Play(Cinema cinema) =>
        Enumerable.Range(0, targetPos.Length).SelectMany(leg => Move(cinema, leg)).Append(Wait.Seconds(HoldSeconds));

    private IEnumerable<Wait> Move(Cinema cinema, int leg)
    {
        Node eye = cinema.Eye;
        (Vector3 from, Vector3 to, Quaternion before) = (eye.Position, targetPos[leg], eye.Rotation);
        float seconds = Vector3.Distance(from, to) / speed[leg];
        foreach (Wait wait in cinema.Over(seconds, Place))
            yield return wait;
        // A missing delay counts as 0, whereas speed needs an entry for each leg.
        yield return Wait.Seconds(delay.ElementAtOrDefault(leg));

        void Place(float part)
        {
            eye.Position = Vector3.Lerp(from, to, Smoothing.SmoothStep(part));
            // Legs beyond the last target look along their own direction. The turn is timed apart
            // from the flight: in a leg of 4 seconds it is complete at part 0.25.
            Vector3 view = leg < lookAtPositions.Length ? lookAtPositions[leg] - eye.Position : to - from;
            if (view != Vector3.Zero)
                eye.Rotation = Quaternion.Slerp(
                    before,
                    Angles.LookAlong(view),
                    Smoothing.SmoothStep(MathF.Min(part * seconds / TurnSeconds, 1))
                );
        }
    }
}
