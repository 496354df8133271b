using Orvanta.Common.proto;

namespace Ostrel.Client.Tutorials;

/// <summary>The step in which a new player tells the server his name and nation.</summary>
public static class Naming
{
    public const string UsualNation = "CN";

    /// <summary>The player has not done it yet.</summary>
    public static bool IsDue => Step > 0 && !GameGuideManager.IsSavePointFinish(Step);

    private static int Step => GameGuideManager.SavePoints.GetValueOrDefault("name_nation")?.order ?? 0;

    /// <param name="done">Runs when the server has taken both. A refusal is told to the player, who may try again.</param>
    public static void Register(string name, string nation, Action? done)
    {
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
