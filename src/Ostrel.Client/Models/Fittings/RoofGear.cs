/*
 * Scatters gear over a deckhouse roof in rows 2 m apart, from the front aft, with up to one piece
 * on each side per row. Draw picks a spot by chance, asks the DeckSpace for it, and calls Place to
 * build one of nine kinds there. Positions are in the house's coordinates, without a frame of
 * their own.
 */
using System.Numerics;

namespace Ostrel.Client.Models;

/// <summary>Lockers, vents, rafts and skylights on the roof of a deckhouse, wherever there is room.</summary>
public static class RoofGear
{
    public static void Draw(ShapeBuilder shape, HullPaint paint, House house, DeckSpace space)
    {
        Paint bright = paint.House.Shade(1.15f);
        // Seeded from the length, so a house gets the same gear each time it is drawn. Each call
        // below moves the sequence on; adding or removing one changes what follows on the roof.
        var random = new Random((int)(house.Length * 10));
        // A house from 10 to 20 gets rows at 17.5, 15.5 and 13.5; one of 4.5 m or less gets none.
        for (float z = house.To - 2.5f; z > house.From + 2; z -= 2)
        {
            for (int side = -1; side <= 1; side += 2)
            {
                if (random.Next(4) == 0)
                    continue;
                // Half of them stand 1.1 m in from the edge, the rest at 0.12 to 0.32 of the width
                // from the middle.
                float x = random.Next(2) == 0 ? house.Width / 2 - 1.1f : house.Width * (0.12f + 0.2f * random.NextSingle());
                var at = new Vector3(side * x, house.Top, z + random.NextSingle() * 1.2f);
                if (space.Take(at, 1.1f))
                    Place(random.Next(9), at, side);
            }
        }

        void Place(int kind, Vector3 at, int side)
        {
            switch (kind)
            {
                case 0:
                    DeckGear.Vent(shape, paint, at, 1.7f, side * 40);
                    break;
                case 1:
                    shape.Box(at, new Vector3(0.9f, 1, 1.8f), paint.House.Shade(0.94f));
                    break;
                case 2:
                    DeckGear.Rafts(shape, at, 2, side * 8);
                    break;
                case 3:
                    shape.Box(at, new Vector3(1.5f, 0.55f, 1.5f), paint.House, paint.SteelDeck);
                    break;
                case 4:
                    shape.Tube(at, at + new Vector3(0, 1.5f, 0), 0.36f, paint.House, 8);
                    break;
                case 5:
                    // An air trunk with a louvre on each side.
                    shape.Box(at, new Vector3(1.2f, 1.7f, 1.5f), paint.House, bright);
                    for (int face = -1; face <= 1; face += 2)
                        shape.Box(at + new Vector3(face * 0.6f, 0.8f, 0), new Vector3(0.06f, 0.65f, 1.1f), paint.House.Shade(0.35f));
                    break;
                case 6:
                    // Shells at hand for the light guns.
                    shape.Box(at, new Vector3(1.9f, 0.85f, 0.7f), paint.House, bright);
                    break;
                case 7:
                    // A winch.
                    shape.Box(at, new Vector3(1.3f, 0.25f, 1.1f), paint.House);
                    shape.Tube(at + new Vector3(-0.75f, 0.6f, 0), at + new Vector3(0.75f, 0.6f, 0), 0.3f, paint.House.Shade(0.8f), 8);
                    break;
                // Kind 8, the last that the caller can draw.
                default:
                    DeckGear.Reel(shape, paint, at);
                    break;
            }
        }
    }
}
