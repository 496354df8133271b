/*
 * Turns a ship plan's anti-aircraft counts into hidden mounts, listed size by size and spread over
 * the given posts.
 */
using System.Numerics;
using Orvanta.Common.Battle;
using Ostrel.Rules.Ships;

namespace Ostrel.Client.Models;

/// <summary>The anti-aircraft mounts that fire in battle. They have no shape: they stand where the ship's mesh shows light guns.</summary>
public static class FlakMounts
{
    /// <summary>
    /// Posts may be empty only if no mounts are due, since the index is taken modulo their count.
    /// </summary>
    public static List<Mount> Place(ShipPlan plan, IReadOnlyList<Vector3> posts)
    {
        List<AntiGunType> sizes = [];
        foreach (AntiGunType size in Enum.GetValues<AntiGunType>())
            sizes.AddRange(Enumerable.Repeat(size, AirDefenceMounts.Count(size, plan.Grade, plan.Year, plan.Class == ShipClass.Submarine)));
        // The stride spreads mounts out: 4 on 10 posts take 0, 2, 4, 6, while 5 on 3 posts share
        // 0, 1, 2, 0, 1.
        return
        [
            .. sizes.Select(
                (size, i) =>
                    new Mount
                    {
                        Name = $"AntiAircraft{i + 1}",
                        Kind = MountKind.AntiAircraft,
                        FlakSize = size,
                        At = posts[i * Math.Max(posts.Count / sizes.Count, 1) % posts.Count],
                        MinYaw = -180,
                        MaxYaw = 180,
                        MaxPitch = 90,
                        Hidden = [new Vector3(0, 0, 2.5f)],
                    }
            ),
        ];
    }
}
