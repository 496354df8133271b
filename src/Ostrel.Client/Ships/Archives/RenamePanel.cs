/*
 * Changes the signed-in player's name in return for a card and shows how many cards he holds.
 * ComfirmChangePlayerName checks the input, then the cards, then asks the player, and only then
 * sends the command; the local name, the Renamed signal and the closing of the panel wait for the
 * answer. Without a card he is led to the shop's offer instead.
 */
using Keel;
using Orvanta.Common.proto;
using Ostrel.Client.Shop;
using Ostrel.Client.Tutorials;

namespace Ostrel.Client.Ships;

/// <summary>Changes the player's name for a name change card.</summary>
public sealed class RenamePanel : Component
{
    public TextInput NameChangePut = null!;
    public Label CurrentPlayerName = null!,
        ChangePlayerNamePrice = null!,
        Warning = null!;

    public Signal Renamed { get; } = new();

    private static long Cards => UserData.Instance.GetItem("renamed_card");

    public void ComfirmChangePlayerName()
    {
        PlayerInfo player = UserData.Instance.Info!;
        // Line breaks go before the checks, so an input of breaks alone counts as empty.
        string name = NameChangePut.Text.Replace("\n", "");
        // Empty and unchanged names are caught first and don't reach NameField.
        string? fault = name is "" || name == player.Name ? "NotInputData" : NameField.FaultOf(name);
        Warning.Text = fault is null ? "" : Engine.Texts[fault];
        if (fault is not null)
            return;
        if (Cards < 1)
            GameUtil.Alert("NotRenameCardToChange", OpenBuyRenameCardPanel);
        else
            GameUtil.Alert(
                Localized.Text("ComfirmChangePlayerName", name),
                () =>
                    Commands.Player.ChangeNameNation.Ask(
                        new NameNation { Name = name, Nation = player.Nation },
                        _ =>
                        {
                            // Set before the signal, because a listener such as SummaryPanel reads
                            // the new name from UserData.
                            UserData.Instance.Info!.Name = name;
                            Renamed.Raise();
                            Node.Destroy();
                            GameUtil.Infor("PlayerNameChangeSuccess");
                        }
                    )
            );
    }

    protected override void OnCreated() => this.Observe(PlayerTopics.ItemChanged, ShowCards);

    protected override void OnStarted()
    {
        CurrentPlayerName.Text = UserData.Instance.Info!.Name ?? "";
        ShowCards();
    }

    private void ShowCards() => ChangePlayerNamePrice.Text = $"{Cards}/1";

    private void OpenBuyRenameCardPanel()
    {
        // If the shop lists no such card, nothing opens.
        if (ShopGoodManager.Instance.GetGoodDataList("renamed_card", checkBuyable: false).FirstOrDefault() is { } card)
            ShopGoodManager.Instance.Offer(card);
    }
}
