using Keel;
using Orvanta.Common.proto;

namespace Ostrel.Client.Battle;

/// <summary>The pictures of a ship's statuses.</summary>
public static class StatusIcons
{
    /// <summary>Those that only the server keeps its books with have no icon.</summary>
    public static bool IsShown(BuffStatus kind) => (int)kind is not (>= 5001 and <= 5005);

    /// <summary>A sprite's name. The many small raises of a property share one picture.</summary>
    public static string Of(BuffStatus kind) => Engine.Current.Ui.Sprites.Find(kind.ToString())?.Name ?? "buff_other";
}
