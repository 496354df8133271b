/*
 * Walks the roof from the house's To end towards its From end in steps of 2.9 and tries two spots
 * on each side per step. A piece is drawn only where DeckSpace.Take grants its circle. What is
 * drawn follows from the house's length, the step and the side, not from chance, so the same house
 * with the same taken places always gets the same roof.
 */
using System.Numerics;
using Ostrel.Client.Ships.Models.Hulls;
using Ostrel.Client.Ships.Models.Layout;
using Ostrel.Client.Ships.Models.Shapes;

namespace Ostrel.Client.Ships.Models.Fittings;

/// <summary>Lockers, vents, rafts and skylights on the roof of a deckhouse, wherever there is room.</summary>
public static class RoofGear
{
    public static void Draw(ShapeBuilder shape, HullPaint paint, House house, DeckSpace space)
    {
        int i = (int)house.Length;
        // To must exceed From by more than 4.5, or the loop never runs and the roof stays bare.
        for (float z = house.To - 2.5f; z > house.From + 2; z -= 2.9f, i++)
        {
            for (int side = -1; side <= 1; side += 2)
            {
                var outer = new Vector3(side * (house.Width / 2 - 1.1f), house.Top, z);
                var inner = new Vector3(side * house.Width * 0.2f, house.Top, z + 1.2f);
                // A granted circle is recorded at once, so an outer piece can cost the inner spot
                // its place.
                if (space.Take(outer, 0.9f)) Place(i * 7 + side, outer, side);
                if (space.Take(inner, 1.1f)) Place(i * 5 + 2, inner, side);
            }
        }

        void Place(int kind, Vector3 at, int side)
        {
            // In C# the remainder keeps the dividend's sign, so a kind of -1 (i = 0, side = -1) is
            // folded to 5.
            switch ((kind % 6 + 6) % 6)
            {
                case 0: DeckGear.Vent(shape, paint, at, 1.7f, side * 40); break;
                case 1: shape.Box(at, new Vector3(0.9f, 1, 1.8f), paint.House.Shade(0.94f)); break;
                case 2: DeckGear.Rafts(shape, at, 2 + kind % 2, 90 * (kind % 2)); break;
                case 3: shape.Box(at, new Vector3(1.5f, 0.55f, 1.5f), paint.House, paint.SteelDeck); break;
                case 4: shape.Tube(at, at + new Vector3(0, 1.5f, 0), 0.36f, paint.House, 8); break;
                default: DeckGear.Reel(shape, paint, at); break;
            }
        }
    }
}
