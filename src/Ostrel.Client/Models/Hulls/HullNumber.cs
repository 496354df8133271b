using System.Numerics;
using Keel;

namespace Ostrel.Client.Models;

/// <summary>The number that a small ship carries on both bows: white block figures with a black shadow.</summary>
public sealed class HullNumber(ShapeBuilder shape, HullLines lines)
{
    /// <summary>A figure is 3 strokes wide and 5 high; the next begins 4 strokes on.</summary>
    private const int High = 5,
        Step = 4;

    private static readonly Paint s_white = new(new Color(0.88f, 0.88f, 0.85f), Surface.Bare);
    private static readonly Paint s_black = new(new Color(0.08f, 0.08f, 0.09f), Surface.Bare);

    /// <summary>For each figure its rows from the top; the three bits of a digit say which strokes of the row are painted.</summary>
    private static readonly string[] s_figures = ["75557", "26222", "71747", "71317", "55711", "74717", "74757", "71122", "75757", "75717"];

    /// <param name="name">The same name always gets the same number.</param>
    public void Draw(string name)
    {
        string number = (name.Aggregate(7, static (sum, letter) => (sum * 31 + letter) % 8900) / 10 + 101).ToString();
        float middle = lines.Length * 0.34f,
            deck = lines.DeckAt(middle),
            stroke = MathF.Min(deck * 0.085f, 0.62f);
        for (int side = -1; side <= 1; side += 2)
        {
            Paint(side, new Vector2(0.3f, -0.3f), 0.06f, s_black);
            Paint(side, Vector2.Zero, 0.09f, s_white);
        }

        void Paint(int side, Vector2 shift, float proud, Paint paint)
        {
            for (int cell = 0; cell < number.Length * High * 3; cell++)
            {
                (int figure, int row, int column) = (cell / (High * 3), cell / 3 % High, cell % 3);
                if ((s_figures[number[figure] - '0'][row] - '0' & 4 >> column) == 0)
                    continue;
                float x = figure * Step + column - number.Length * Step / 2f + shift.X,
                    y = High - 1 - row + shift.Y;
                shape.Quad(At(x, y), At(x, y + 1), At(x + 1, y + 1), At(x + 1, y), paint);
            }

            Vector3 At(float x, float y)
            {
                Vector3 at = lines.Side(lines.StationAt(middle + side * x * stroke), deck * 0.2f + y * stroke);
                return at with { X = side * (at.X + proud) };
            }
        }
    }
}
