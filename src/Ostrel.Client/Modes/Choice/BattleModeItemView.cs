/*
 * Joins a ModeCard to the menu. The node's name is the mode: it selects the card's look, its text
 * and what its topics carry, and the menu finds the card by the same name. Clicks go out as
 * topics, and the menu answers with FocusMoved, on which the card widens or narrows itself.
 */
using Keel;
using Ostrel.Client.Campaigns;

namespace Ostrel.Client.Modes;

/// <summary>One mode in the hub's menu. Its node is named after the mode, and it talks to the menu through topics.</summary>
public sealed class BattleModeItemView : Component
{
    private ModeCard _card = null!;

    private static NotificationCenter Topics => NotificationCenter.DefaultCenter;

    private string Mode => Node.Name;

    protected override void OnCreated()
    {
        _card = Node.Need<ModeCard>();
        _card.Clicked.Add(() => Topics.PostNotification(ModeTopics.Clicked, Mode));
        // Battle and Team carry no mode, unlike Clicked and Rules; the menu applies them to the
        // card in focus.
        _card.Battle.Clicked.Add(static () => Topics.PostNotification(ModeTopics.Battle));
        _card.Team.Clicked.Add(static () => Topics.PostNotification(ModeTopics.Team));
        _card.Help.Clicked.Add(() => Topics.PostNotification(ModeTopics.Rules, Mode));
        this.Observe(ModeTopics.FocusMoved, args => ShowOrCloseSomeBtn((string)args[0]!));
    }

    protected override void OnShown()
    {
        _card.Show(Mode);
        // Modes not named here have no team button, so a new mode that allows teams must be added.
        _card.Team.Node.Active = Mode switch
        {
            BattleModes.Ranking => SwitchManager.Instance.IsSwitchOpen(SystemSwitchKey.ShowTeamRanking),
            BattleModes.Regular or BattleModes.Ladder => true,
            _ => false,
        };
        // Asked anew at each showing, so a rank gained meanwhile opens the card. A reason takes
        // the place of the description.
        string? closed = ModeLocks.ReasonFor(Mode);
        _card.Describe(closed ?? Description(), isLocked: closed is not null);
    }

    /// <summary>
    /// Modes without an arm of their own, and the campaign while CampaignReached is null, show the
    /// first line of their rules, or nothing if the catalogue lacks them.
    /// </summary>
    private string Description() =>
        Mode switch
        {
            BattleModes.Regular => Localized.Text("PVP_regular"),
            BattleModes.Ladder => Localized.Text("PVP_ladder"),
            BattleModes.Ranking => Localized.Text("ranking_Open"),
            BattleModes.Expedition => Localized.Text("ModeSelectExpedition"),
            BattleModes.Campaign when PVEManager.CampaignReached is { } reached => $"{reached.Chapter()} {Localized.Text(reached.Name)}",
            _ => ModeManager.Instance.ModeInfoDic.GetValueOrDefault(Mode)?.Rules.FirstOrDefault() ?? "",
        };

    private void ShowOrCloseSomeBtn(string change)
    {
        // With "ladder.regular" the ladder card widens and any other narrows. The old name isn't
        // needed, as a card only compares the new one with its own.
        if (change.Split('.') is [var focused, _])
            _card.SetWide(focused == Mode);
    }
}
