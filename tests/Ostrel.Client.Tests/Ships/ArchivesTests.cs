/*
 * Opens the archives, where a player's battle record, name and ladder figures stand, and checks
 * them against what a server has stored. The tests go through Open, which shows the page of one
 * player, and then wait until its labels have the expected text. Player id 0 stands for the player
 * himself; another id shows that player's summary only.
 */
using Keel;
using Ostrel.Client.Hub;
using Ostrel.Client.Ships;
using Ostrel.Server.Captains;

namespace Ostrel.Client.Tests.Ships;

public sealed class ArchivesTests : IDisposable
{
    private readonly PlayedPort _port = new();

    public void Dispose() => _port.Dispose();

    [Fact]
    public void A_won_match_stands_on_every_page_until_the_records_are_deleted()
    {
        PlayedGame game = _port.Game;
        game.StartMatch();
        game.EndMatch();
        // Restart and a new login make the pages show what the server has kept, not what the
        // client remembers from the match.
        game.Restart();
        game.LogIn();
        _port.SetItem("diamond", 5000);
        ArchivesSceneControl archives = Open(0);
        BattleFigures[] pages =
        [
            .. new[] { "SummaryPage", "LadderPage", "ShipsPage" }.Select(page =>
                archives.Node.Descendant(page)!.GetBelow<BattleFigures>()!
            ),
        ];
        // Pairs the tabs with the pages in order: 0 is the summary, 2 the ladder and 3 the ships.
        // Tab 1 is left out.
        foreach ((int tab, BattleFigures figures) in new[] { 0, 2, 3 }.Zip(pages))
        {
            archives.Kinds.Current = tab;
            game.PlayUntil(() => (figures.CombatEvent.Text, figures.Winning.Text) == ("1", "100.0%"));
        }

        SummaryPanel.ResetData();
        game.Press<Ostrel.Client.Shop.ShopGoodsBuyComfirmView>("Yes");
        game.PlayUntil(() => pages.All(figures => figures.CombatEvent.Text == "0"));

        // There is nothing left to delete, so this second attempt ends in a message. The balance
        // below shows that only the first was paid for.
        SummaryPanel.ResetData();
        game.Press<Ostrel.Client.Shop.ShopGoodsBuyComfirmView>("Yes");
        _port.Confirm("archives_no_battle");
        Assert.Equal(5000 - long.Parse(ClientConfig.GetValue("change_name_gold")!), UserData.Instance.GetItem("diamond"));
    }

    [Fact]
    public void A_new_name_takes_a_card_and_a_bad_one_is_refused_before_it_is_sent()
    {
        _port.SetItem("renamed_card", 1);
        Open(0).Summary.ChangePlayerName();
        RenamePanel panel = _port.Game.Shown<RenamePanel>();
        // The blank makes the name invalid. The warning is there without any wait for the server,
        // and the card is still there for the second attempt.
        panel.NameChangePut.Text = "two words";
        panel.ComfirmChangePlayerName();
        Assert.Equal(Localized.Text("LocalizeString297"), panel.Warning.Text);

        panel.NameChangePut.Text = "Nautilus";
        panel.ComfirmChangePlayerName();
        ConfirmPanel.current!.OkButton.Click();
        _port.Game.AwaitNotice("PlayerNameChangeSuccess");
        Assert.Equal(("Nautilus", 0), (UserData.Instance.Info!.Name, UserData.Instance.GetItem("renamed_card")));
    }

    [Fact]
    public void Of_another_player_only_the_summary_shows()
    {
        PlayedGame other = _port.Game.AnotherGame();
        other.LogIn();
        long id = other.PlayerId;
        // Goes back to the first game, since the archives are opened through static members that
        // are not told which game is meant.
        _port.Game.Enter();
        ArchivesSceneControl archives = Open(id);
        _port.Game.PlayUntil(() => archives.Summary.Id.Text == id.ToString());
        Assert.False(archives.Kinds.Node.Active || archives.Summary.ChangePlayerButton.Active);
    }

    [Fact]
    public void The_summary_shows_battles_also_when_a_season_has_just_begun()
    {
        using ComputerCaptains captains = _port.Game.OnServer(player => player.World.Get<ComputerCaptains>());
        captains.SignOn();
        _port.Game.PlayUntil(() => captains.Ready.IsCompleted);
        long left = UserData.Instance.SeasonInfo!.Season!.EndAt - OnlineManager.ServerNowTimestamp;
        // One minute past the end of the season, so that the summary is asked for when the new one
        // has hardly begun.
        _port.Game.Pass(TimeSpan.FromMilliseconds(left) + TimeSpan.FromMinutes(1));
        long ranked = captains.All[^1].Id;
        SummaryPanel summary = Open(ranked).Summary;
        _port.Game.PlayUntil(() => summary.Id.Text == $"{ranked}");
        Assert.NotEqual("0", summary.Figures.CombatEvent.Text);
    }

    [Fact]
    public void Who_comes_back_from_the_shop_finds_the_page_that_he_left()
    {
        // Tab 2 is the ladder page, which is not the one that opens first, so coming back to it
        // shows that the choice was kept.
        Open(0).Kinds.Current = 2;
        // Without diamonds the deletion cannot be paid, and confirming the message leads to the
        // shop.
        _port.SetItem("diamond", 0);
        SummaryPanel.ResetData();
        _port.Confirm("NotGoldToResetData");
        _port.Game.PlayUntil(() => MainUISwitchContrller.Instance.CurrentMenu == MainUIMenu.ShopPrefab);
        MainUISwitchContrller.Instance.Back();

        _port.Game.PlayUntil(() => _port.Shows("LadderPage"));
    }

    private ArchivesSceneControl Open(long playerId)
    {
        ArchivesSceneControl.Open(playerId);
        // The scene needs a moment of play before it can be found as shown.
        _port.Game.Engine.Play(0.1);
        return _port.Game.Shown<ArchivesSceneControl>();
    }
}
