using System.Globalization;
using System.Numerics;

namespace Ostrel.Rules.Catalogue;

/// <summary>A quality grade of items.</summary>
public sealed class Qualitie
{
    public long Id { get; init; }

    public string KeyName { get; init; } = "";

    /// <summary>Key of the name's text.</summary>
    public string Name { get; init; } = "";

    public long Order { get; init; }

    /// <summary>Red, green and blue in six hexadecimal digits.</summary>
    public string Color { get; init; } = "";

    public string Detail { get; init; } = "";

    /// <summary>Red, green, blue and alpha from 0 to 1.</summary>
    public Vector4 QualitieColor => new(Channel(0), Channel(2), Channel(4), 1);

    internal static Qualitie Read(IRow row) =>
        new()
        {
            Id = row.GetInt("Id"),
            KeyName = row.Text("KeyName"),
            Name = row.Text("Name"),
            Order = row.GetInt("Order"),
            Color = row.Text("Color"),
            Detail = row.Text("Detail"),
        };

    private float Channel(int at) => byte.Parse(Color.AsSpan(at, 2), NumberStyles.AllowHexSpecifier) / 255f;
}
