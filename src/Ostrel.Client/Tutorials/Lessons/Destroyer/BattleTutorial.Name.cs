using Ostrel.Client.Battle;

namespace Ostrel.Client.Tutorials;

/// <remarks>The end of the first lessons: the player gets his name, and then sees the port for the first time.</remarks>
public sealed partial class BattleTutorial
{
    /// <summary>The camera circles the ship once a minute, for longer than anybody thinks about a name.</summary>
    private const int Circles = 60;

    private void SetName()
    {
        Battle.IsBattleEnd = true;
        Screen.Title.Key = "step_finish_title_tips";
        Screen.Say("lesson_name");
        Screen.ProgressBar.Node.Active = false;
        Cinema film = Screen.Cinema;
        film.Play(film.Circle(Own, from: 160, to: 160 + 360 * Circles, lengths: 1.3f, seconds: 60 * Circles), static () => { });
        film.Stage.Active = false;
        BeginnersGuideManager.SetNameNation(GoAshore);
    }

    /// <summary>To the port, by way of the name if there is none yet.</summary>
    private void GoAshore()
    {
        Battle.IsBattleEnd = true;
        GameManager.ShareManager().StartGame();
    }
}
