/*
 * Shows the player's own invitation code, an input for a friend's code and the goals that
 * invitations count towards. Fill decides between the input and the mark for a used code by
 * UserData's UsedInviteCode, which OnRedeem sets once the server has replied. Rows for the goals
 * come from ActivityGoals.
 */
using Keel;
using Orvanta.Common.proto;

namespace Ostrel.Client.Live;

/// <summary>The player's own code for friends, a place for a friend's, and what invitations pay.</summary>
public sealed class InvitePage : ActivityPage
{
    public ActivityHead Head = null!;
    public Node Rows = null!;
    public Template Row = null!;
    public Label Own = null!;

    /// <summary>Takes a friend's code, until the player has used one.</summary>
    public Node Entry = null!;
    public Node Used = null!;
    public TextInput Code = null!;
    public Button Redeem = null!;

    private static UserData Player => UserData.Instance;

    /// <summary>
    /// Taken from the first account; empty while no accounts are loaded or the list has no entry.
    /// </summary>
    private static string OwnCode => Player.Accounts?.Accounts.FirstOrDefault()?.InviteCode ?? "";

    protected override void Fill()
    {
        Head.Show(Activity);
        Own.Text = OwnCode;
        Used.Active = Player.UsedInviteCode is { Length: > 0 };
        Entry.Active = !Used.Active;
        Rows.FillRows(Row, ActivityGoals.Of(Activity), static (row, goal) => row.Need<GoalRow>().Show(goal));
    }

    private void OnCopy()
    {
        Engine.Ui.Clipboard.Text = OwnCode;
        GameUtil.Infor("invite_copied");
    }

    private void OnRedeem()
    {
        string code = Code.Text.Trim();
        if (code.Length == 0)
        {
            Code.Focus();
            return;
        }
        Redeem.Send(answered =>
            Commands.Player.InviteCode.Ask(
                new InviteCodeRequest { Code = code },
                reply =>
                {
                    // Set before Fill, which reads it to hide the input and show the mark.
                    Player.UsedInviteCode = code;
                    GameUtil.ShowItemsPanel(reply.ShowItems, "邀请码");
                    answered();
                    // The code is stored even if the page was closed meanwhile; only the redraw
                    // needs it to exist.
                    if (this.Exists())
                        Fill();
                },
                answered
            )
        );
    }
}
