using Orvanta.Common.proto;

namespace Ostrel.Client.Tutorials;

/// <summary>The step in which a new player tells the server his name and nation.</summary>
public static class Naming
{
    /// <summary>The player has not done it yet.</summary>
    public static bool IsDue => Step > 0 && !GameGuideManager.IsSavePointFinish(Step);

    /// <summary>The flag that a player most likely wants: of the region that his system names, or else of his language.</summary>
    /// <param name="locale">Such as "de_AT.UTF-8"; null if unknown.</param>
    /// <param name="language">The tag of the language that the game shows.</param>
    /// <param name="nations">The codes to choose from.</param>
    public static string UsualNation(string? locale, string language, IEnumerable<string> nations)
    {
        string[] likely = [RegionIn(locale), RegionIn(language), language == "ko" ? "KR" : "US"];
        return likely.First(nations.Contains);

        static string RegionIn(string? name) => (name ?? "").Split('.', '@')[0].Split('_', '-')[1..].LastOrDefault("");
    }

    private static int Step => GameGuideManager.SavePoints.GetValueOrDefault("name_nation")?.order ?? 0;

    /// <param name="done">Runs when the server has taken both. A refusal is told to the player, who may try again.</param>
    public static void Register(string name, string nation, Action? done)
    {
        // The server took an earlier try whose reply was lost with the link, and has told the name since.
        if (!IsDue)
        {
            done?.Invoke();
            return;
        }
        int step = Step;
        var request = new DoNewbieStepRequest { Step = step, Data = new NameNation { Name = name, Nation = nation }.ToBytes() };
        Commands.System.DoNewbieStep.Ask(
            request,
            _ =>
            {
                UserData player = UserData.Instance;
                (player.Info!.Name, player.Info.Nation) = (name, nation);
                GameGuideManager.Mark(step);
                done?.Invoke();
            }
        );
    }
}
