using System.Numerics;

namespace Ostrel.Client.Models;

/// <summary>A small anti-aircraft gun that is part of the ship's own mesh.</summary>
public readonly record struct LightGun(Vector3 At, float Yaw, int Barrels)
{
    private const float TwinRadius = 2.5f,
        SingleRadius = 1.1f;

    /// <summary>
    /// Finds places for as many as a ship of that year and size carried: large ones along the houses, single ones on deck.
    /// </summary>
    public static List<LightGun> Arm(ShipPlan plan, HullLines lines, IReadOnlyList<House> houses, DeckSpace space)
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
                bool placed = Pair(house.Width / 2 - 0.3f, house.Top, z, TwinRadius, barrels);
                if (placed)
                    share--;
                z -= placed ? step : 1.3f;
            }
            free = MathF.Max(share, 0);
        }
        int single = plan.EquipmentYear < 1935 ? 0 : years * (small ? 3 : 9) / 13;
        for (float z = lines.Length * 0.33f; z > -lines.Length * 0.42f && single > 0; z -= lines.Length * 0.055f)
            if (Pair(lines.DeckHalfAt(z) - 1.2f, lines.DeckAt(z), z, SingleRadius, 1))
                single--;
        return guns;

        bool Pair(float x, float y, float z, float radius, int count)
        {
            if (x < radius || !space.Take(new Vector3(x, y, z), radius) || !space.Take(new Vector3(-x, y, z), radius))
                return false;
            guns.Add(new LightGun(new Vector3(x, y, z), 90, count));
            guns.Add(new LightGun(new Vector3(-x, y, z), -90, count));
            return true;
        }
    }
}
