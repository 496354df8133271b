/*
 * Adds wing turrets, side torpedo tubes and the secondary battery to Mounts, spread between front
 * and back, the ends of the room that the main guns leave. Port is side -1 and negative x,
 * starboard is 1. Arrange calls these methods after the houses stand and the middle line is
 * filled, and SideTubes before Secondaries, because Secondaries looks through Mounts for tubes in
 * its way and reads heights and widths from the houses. Wings and Secondaries leave resting
 * direction and turning limits to AddAtSide.
 */
using System.Numerics;

namespace Ostrel.Client.Models;

/// <summary>What stands along both sides of the deck.</summary>
public sealed partial class GunShipLayout
{
    private void Wings(float front, float back, GunShape gun)
    {
        for (int side = -1; side <= 1; side += 2)
        {
            Place[] places = [.. _turrets.Where(t => t.Letter == (side < 0 ? 'P' : 'S'))];
            for (int i = 0; i < places.Length; i++)
            {
                // Shares are even about the middle: one turret stands at 0.5 of the way aft, two
                // stand at 0.3 and 0.7.
                float z = front + (back - front) * (i + 0.75f) / (places.Length + 0.5f);
                float x = _lines.DeckHalfAt(z) - gun.Width * 0.5f - 0.7f;
                AddAtSide(
                    Main(places[i].Barrels),
                    places[i].Letter.ToString(),
                    new Vector3(side * x, _lines.DeckAt(z), z),
                    side,
                    secondary: false
                );
            }
        }
    }

    private void Secondaries(float front, float back)
    {
        var battery = Battery.Parse(_plan.Secondary);
        if (battery.Mounts == 0)
            return;
        bool walled = _plan.Class == ShipClass.Battleship && _plan.Year < 1925 && battery.Barrels == 1;
        var gun = new GunShape(_style.SecondaryGuns, _style.Paint, battery.Calibre, battery.Barrels, walled ? GunHousing.Casemate : null);
        // Whole division: an odd mount is left over for the middle line, and a single mount skips
        // the loop entirely.
        int each = battery.Mounts / 2;
        // With more than two multiple mounts a side, every second one stands on the house, so
        // neighbours differ in height.
        bool stepped = battery.Barrels > 1 && each > 2;
        for (int i = 0; i < each; i++)
        {
            float z = front + (back - front) * (i + 0.6f) / (each + 0.2f),
                edge = _lines.DeckHalfAt(z) - gun.Width * 0.5f - 0.5f;
            // Where torpedo tubes are in the way, guns stand on the house.
            bool raised = stepped && i % 2 == 1 || Mounts.Any(m => m.Torpedo is not null && MathF.Abs(m.At.Z - z) < 5.5f + gun.Length / 2);
            // A raised gun has to stay on the house roof as well as inside the deck edge, so the
            // smaller x wins.
            float y = raised ? GunDeckAt(z) : _lines.DeckAt(z),
                x = raised ? MathF.Min(edge, GunDeckWidthAt(z) / 2 - gun.Width * 0.45f) : edge;
            // Casemates are drawn in to the side wall of the house, even where the deck is wider.
            if (walled)
                x = MathF.Min(x, GunDeckWidthAt(z) / 2 - gun.Width * 0.1f);
            for (int side = -1; side <= 1; side += 2)
                AddAtSide(gun, "", new Vector3(side * x, y, z), side, secondary: true);
        }
        if (battery.Mounts % 2 == 0)
            return;
        // Forward of back by one gun length, since z grows towards the bow; the gun faces aft.
        float last = back + gun.Length;
        Mounts.Add(
            new Mount
            {
                Name = Named("Secondary"),
                Kind = MountKind.Gun,
                At = new Vector3(0, GunDeckAt(last), last),
                Yaw = 180,
                Gun = gun,
                Secondary = true,
            }
        );
    }

    /// <summary>
    /// At rest side guns point along the ship, away from the catapult, and they turn outwards; those in casemates have a wall behind them.
    /// </summary>
    private void AddAtSide(GunShape gun, string letter, Vector3 at, int side, bool secondary)
    {
        // Guns near the seaplanes are split into forward and after ones at the catapult, the
        // others slightly ahead of midships.
        float middle = PlanesAt is { } planes && MathF.Abs(at.Z - planes) < gun.Reach + 4 ? planes : _lines.Length * 0.02f;
        // Limits count from the resting yaw. To starboard a forward gun sweeps from -10 to 150,
        // and an after one rests at 180 and sweeps from 30 to 190; port mirrors this.
        bool forward = at.Z >= middle,
            right = side > 0 == forward;
        (float yaw, float min, float max) =
            gun.Housing == GunHousing.Casemate ? (side * 90f, -70f, 70f) : (forward ? 0 : 180, right ? -10 : -150, right ? 150 : 10);
        Mounts.Add(
            new Mount
            {
                Name = Named(secondary ? "Secondary" : "Turret_" + letter),
                Kind = MountKind.Gun,
                At = at,
                Gun = gun,
                Secondary = secondary,
                Yaw = yaw,
                MinYaw = min,
                MaxYaw = max,
            }
        );
    }

    private void SideTubes(float front, float back)
    {
        for (int side = -1; side <= 1; side += 2)
        {
            Place[] places = [.. Place.Parse(_plan.Tubes).Where(t => t.Letter == (side < 0 ? 'P' : 'S'))];
            for (int i = 0; i < places.Length; i++)
            {
                // The group centres on 0.62 of the way aft, in steps of 0.2: two mounts stand at
                // 0.52 and 0.72.
                float z = front + (back - front) * (0.62f + (i - (places.Length - 1) / 2f) * 0.2f);
                float x = _lines.DeckHalfAt(z) - places[i].Barrels * 0.41f - 0.7f;
                AddTubes(places[i], new Vector3(side * x, _lines.DeckAt(z), z));
            }
        }
    }
}
