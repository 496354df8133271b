using System.Numerics;

namespace Ostrel.Client.Models;

/// <summary>A small anti-aircraft gun that is part of the ship's own mesh. The stand lifts it above what is around.</summary>
public readonly record struct LightGun(Vector3 At, float Yaw, int Barrels, float Tub, float Stand = 0)
{
    private const float MultipleRadius = 2.5f,
        SmallRadius = 1.6f,
        SingleRadius = 1.1f;

    /// <summary>
    /// Finds places for as many as a ship of that year and size carried: large ones along the houses, and from her first refit on
    /// the open deck, too; single ones along the sides.
    /// </summary>
    public static List<LightGun> Arm(
        ShipPlan plan,
        HullLines lines,
        IReadOnlyList<House> houses,
        IReadOnlyList<Mount> mounts,
        DeckSpace space
    )
    {
        var guns = new List<LightGun>();
        int years = Math.Clamp(plan.EquipmentYear - 1932, 0, 13);
        bool small = plan.Class == ShipClass.Destroyer;
        int multiple = small ? Math.Min(years / 4, 2) : years * (plan.Class == ShipClass.Battleship ? 13 : 6) / 13;
        int barrels = plan.EquipmentYear > 1941 && !small ? 4 : 2;
        float room = houses.Sum(h => h.Length),
            free = 0;
        foreach (House house in houses)
        {
            // A share that doesn't fit goes on to the next house.
            float share = multiple * house.Length / room + free;
            float step = MathF.Max((house.Length - 6) / MathF.Max(share, 1), 5.5f);
            float z = house.To - 3 - step * 0.3f;
            while (z > house.From + 3 && share >= 0.5f)
            {
                bool placed = Pair(house.Width / 2 - 0.3f, house.Top, z, MultipleRadius, barrels);
                if (placed)
                    share--;
                z -= placed ? step : 1.3f;
            }
            free = MathF.Max(share, 0);
        }
        int onDeck =
            (plan.Fit.Body - 1)
            * (
                small ? 2
                : plan.Class == ShipClass.Cruiser ? 3
                : 4
            );
        float radius = small ? SmallRadius : MultipleRadius,
            stand = small ? 2 : 1.1f;
        for (float z = lines.Length * -0.45f; z < lines.Length * (small ? 0.1f : 0.4f) && onDeck > 0; z++)
        {
            if (!IsOutOfReach(z) || !Pair(lines.DeckHalfAt(z) - radius - 0.2f, lines.DeckAt(z), z, radius, barrels, stand))
                continue;
            onDeck--;
            z += lines.Length * 0.06f;
        }
        int single = plan.EquipmentYear < 1935 ? 0 : years * (small ? 3 : 9) / 13;
        for (float z = lines.Length * 0.33f; z > -lines.Length * 0.42f && single > 0; z -= lines.Length * 0.055f)
            if (Pair(lines.DeckHalfAt(z) - 1.2f, lines.DeckAt(z), z, SingleRadius, 1))
                single--;
        return guns;

        // The barrels of guns on the same deck sweep over it.
        bool IsOutOfReach(float z) =>
            mounts.All(m => m.Gun is null || m.At.Y > lines.DeckAt(z) + 2.5f || MathF.Abs(m.At.Z - z) > m.Gun.Reach + MultipleRadius);

        bool Pair(float x, float y, float z, float needed, int count, float raised = 0)
        {
            if (x < needed || !space.Take(new Vector3(x, y, z), needed) || !space.Take(new Vector3(-x, y, z), needed))
                return false;
            float tub = MathF.Min(needed - 0.1f, count > 2 ? 2.3f : 1.9f);
            guns.Add(new LightGun(new Vector3(x, y + raised, z), 90, count, tub, raised));
            guns.Add(new LightGun(new Vector3(-x, y + raised, z), -90, count, tub, raised));
            return true;
        }
    }
}
