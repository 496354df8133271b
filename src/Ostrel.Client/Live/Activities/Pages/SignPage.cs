/*
 * Draws one cell for each check-in reward and lets the player sign for the next day. Fill reads
 * its state from CheckInManager. A press runs OnSign, which first asks about the price if only
 * missed days are left, then Send, which fills the page again when the sign-in calls back.
 */
using System.Globalization;
using Keel;

namespace Ostrel.Client.Live;

/// <summary>The calendar of this month's days in port.</summary>
public sealed class SignPage : ActivityPage
{
    public ActivityHead Head = null!;
    public Node Days = null!;
    public Template Day = null!;
    public Button Sign = null!;
    public Label Text = null!;

    protected override void Fill()
    {
        Head.Show(Activity);
        int signed = CheckInManager.SignedCount;
        bool isDue = CheckInManager.CanSignToday || CheckInManager.MissedDaysLeft > 0;
        // With 3 days signed, indexes 0 to 2 are marked signed and index 3, shown as day 4, is
        // marked due if signing is possible.
        Days.FillRows(
            Day,
            CheckInManager.Rewards.Index(),
            (cell, day) => cell.Need<DayCell>().Show(day.Index + 1, day.Item, day.Index < signed, isDue && day.Index == signed)
        );
        Sign.CanPress = isDue;
        Text.Key =
            CheckInManager.CanSignToday ? "sign_today"
            : isDue ? "sign_missed"
            : "sign_done";
    }

    private void OnSign()
    {
        if (CheckInManager.CanSignToday)
        {
            Send();
            return;
        }
        long cost = long.Parse(ClientConfig.GetValue("replenish_signed_cost_gold")!, CultureInfo.InvariantCulture);
        GameUtil.Alert(
            Localized.Text("sign_missed_cost", cost),
            () =>
            {
                if (GameUtil.CheckCurrencyEnough(cost, "diamond"))
                    Send();
            }
        );
    }

    private void Send()
    {
        // Blocks a second press while the request runs; Fill sets the button again.
        Sign.CanPress = false;
        CheckInManager.Sign(() =>
        {
            if (this.Exists())
                Fill();
        });
    }
}
