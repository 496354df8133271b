using Keel;

namespace Ostrel.Client.Battle;

/// <summary>What a campaign battle is about.</summary>
/// <param name="Chapter">In the player's language, as is each star's text.</param>
/// <param name="Name">The text key of the battle's name.</param>
/// <param name="Stars">Each condition's text, and whether it is met now.</param>
public sealed record MissionBrief(string Chapter, string Name, IReadOnlyList<(string Text, bool IsMet)> Stars);

/// <summary>Freezes a campaign battle while the player decides whether to go on. It shows the conditions for the stars.</summary>
public sealed class PauseGamePanel : Component
{
    public Label Title = null!,
        MapName = null!;
    public Node Tasks = null!;
    public Template Task = null!;

    public static PauseGamePanel? Show()
    {
        PauseGamePanel? panel = UiRoot.Open<PauseGamePanel>("PauseGamePanel");
        panel?.SetData(GameScene.Instance?.Mission?.Invoke());
        return panel;
    }

    public void OnBtnContinueGame() => Node.Destroy();

    public void OnBtnQuit()
    {
        Node.Destroy();
        BattleManager.Current.Leave();
    }

    protected override void OnCreated() => BattleManager.Current.Pause(this);

    protected override void OnDestroyed() => BattleManager.Instance?.Resume(this);

    private void SetData(MissionBrief? mission)
    {
        MapName.Node.Active = Tasks.Active = mission is not null;
        if (mission is null)
            return;
        (Title.Text, MapName.Key) = (mission.Chapter, mission.Name);
        Tasks.FillRows(
            Task,
            mission.Stars,
            (row, star) =>
            {
                row.Part<Label>("Text").Text = star.Text;
                row.Part<Sprite>("Star").Color = Engine.Assets.Style.Color(star.IsMet ? "accent" : "line");
            }
        );
    }
}
