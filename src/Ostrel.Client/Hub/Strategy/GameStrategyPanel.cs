/*
 * Shows the guide's entries grouped by topic, with a toggle for each topic and a row for each
 * entry of the chosen one. OnStarted builds the toggles and switches one on, which fills the rows
 * through Fill. It also takes over the IsShow flag of GameStrategyManager, which tells whether a
 * defeat brought the player here. A row's button closes the panel and hands its entry to
 * JumpUISystem.
 */
using Keel;
using Ostrel.Client.Tutorials;
using StrategyItem = Ostrel.Client.Hub.GameStrategyManager.StrategyItem;

namespace Ostrel.Client.Hub;

/// <summary>Advice by topic, each piece with a button that leads to where it can be followed.</summary>
public sealed class GameStrategyPanel : PopupPanelView
{
    /// <summary>Who has lost wants to know how to fight.</summary>
    private const int BattleTopic = 2;

    public Node Menu = null!,
        Items = null!;
    public Template GameStrategyMenu = null!,
        GameStrategyItem = null!;

    public static GameStrategyPanel? Show() => UiRoot.Open<GameStrategyPanel>("GameStrategyPanel");

    public void OnBtnDestroy() => Node.Destroy();

    protected override void OnStarted()
    {
        // The flag is read before it is cleared: it picks the topic below, and clearing it keeps
        // the guide from being queued again for the same defeat.
        bool isAfterDefeat = GameStrategyManager.Instance.IsShow;
        GameStrategyManager.Instance.IsShow = false;
        List<Node> topics = Menu.FillRows(
            GameStrategyMenu,
            GameStrategyManager.ListStrategyItems().GroupBy(static item => item.titleId),
            (button, topic) =>
            {
                button.GetBelow<Label>()!.Key = topic.First().i18n_title;
                // Added while the toggles are built, so it is in place when one of them is
                // switched on below.
                button.Need<Toggle>().SwitchedOn.Add(() => Items.FillRows(GameStrategyItem, topic, Fill));
            }
        );
        // Positions count from 0 in the order in which the topics first appear in the table, so 2
        // is the third topic and not a titleId. If there are too few topics, none is switched on
        // here.
        topics.ElementAtOrDefault(isAfterDefeat ? BattleTopic : 0)?.Need<Toggle>().IsOn = true;
    }

    private void Fill(Node row, StrategyItem item)
    {
        row.Part<Sprite>("Icon").Name = item.icon;
        row.Part<Label>("Text").Text = KeyNames.Fill(Engine.Texts[item.i18n_detail]);
        Node go = row.Child("Go")!;
        go.Active = item.HasLink;
        go.Need<Button>()
            .Clicked.Add(() =>
            {
                OnBtnDestroy();
                GameStrategyManager.JumpUISystem(item);
            });
    }
}
