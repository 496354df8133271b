using Keel;
using Ostrel.Client.Models;

namespace Ostrel.Client.Battle;

/// <summary>The tree shader knows them by their numbers.</summary>
public enum TreeKind
{
    Broadleaf,
    Conifer,
    Palm,
}

/// <summary>A line of <c>content/maps/climates.txt</c>: what covers a map's land.</summary>
public sealed class Climate(ModelText line)
{
    public Color Sand { get; } = line.Color("sand", Color.White);

    public Color Grass { get; } = line.Color("grass", Color.White);

    public Color Heath { get; } = line.Color("heath", Color.White);

    public Color Rock { get; } = line.Color("rock", Color.White);

    public Color Leaves { get; } = line.Color("leaves", Color.Black);

    public Color Shallows { get; } = line.Color("shallows", Color.White);

    public Color Walls { get; } = line.Color("walls", new Color(0.76f, 0.72f, 0.64f));

    public Color Roofs { get; } = line.Color("roofs", new Color(0.5f, 0.27f, 0.19f));

    /// <summary>How much of the land they cover, 0 to 1.</summary>
    public float Woods { get; } = line.Number("woods");

    public TreeKind Trees { get; } =
        Enum.TryParse(line.Text("trees", "broadleaf"), ignoreCase: true, out TreeKind kind)
            ? kind
            : throw new FormatException($"{line.Place}: unknown trees {line.Text("trees")}");

    public float SnowLine { get; } = line.Number("snow", 10000);

    /// <summary>How strongly rock shows its layers, 0 to 1.</summary>
    public float Strata { get; } = line.Number("strata", 0.15f);

    /// <summary>Ground whose normal points up by less than this is bare rock.</summary>
    public float Steep { get; } = line.Number("steep", 0.68f);

    public bool HasLava { get; } = line.Has("lava");

    /// <exception cref="FormatException">The sheet names a climate that is missing or wrong.</exception>
    public static Climate Of(MapSheet sheet, ContentFiles content)
    {
        var climates = new ModelSheets();
        if (content.Find("maps/climates", ".txt") is { } file)
            climates.Add(file.ReadText(), file.Path);
        return new Climate(climates.Get("climate", sheet.Climate.Name, sheet.Climate));
    }
}
