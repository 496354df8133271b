/*
 * Sends a gift code to the server and shows the rewards that come back, while an empty code only
 * puts the focus back into the input.
 */
using Keel;

namespace Ostrel.Client.Live;

/// <summary>Takes gift codes.</summary>
public sealed class GiftCodePage : ActivityPage
{
    public ActivityHead Head = null!;
    public TextInput Code = null!;
    public Button Redeem = null!;

    protected override void Fill() => Head.Show(Activity);

    private void OnRedeem()
    {
        string code = Code.Text.Trim();
        if (code.Length == 0)
        {
            Code.Focus();
            return;
        }
        Redeem.Send(answered =>
            Commands.Player.ExchangeCode.Ask(
                code,
                reply =>
                {
                    answered();
                    // The input may be gone by the time of the reply; the rewards are shown either
                    // way.
                    if (this.Exists())
                        Code.Text = "";
                    GameUtil.ShowItemsPanel(reply.Rewards, "兑换码");
                },
                answered,
                textPrefix: "ActivityCDKYError"
            )
        );
    }
}
