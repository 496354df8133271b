using System.Text.Json;
using Keel;

namespace Ostrel.Client.Tutorials;

/// <summary>The halves of which names for captains are drawn.</summary>
public sealed record RandomNames(List<string> SurNames, List<string> LastNames)
{
    private const string File = "Configs/randomNames";

    /// <summary>Those of a language, or the common ones where it has none of its own.</summary>
    public static RandomNames Read(ContentFiles files, string language) =>
        JsonSerializer.Deserialize<RandomNames>(
            (files.Find($"{File}.{language}", ".json") ?? files.Find(File, ".json"))!.ReadText(),
            JsonSerializerOptions.Web
        )!;

    public string Draw() => $"{Util.RandomItem(SurNames)}·{Util.RandomItem(LastNames)}";
}
