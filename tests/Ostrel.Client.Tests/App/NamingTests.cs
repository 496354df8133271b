/*
 * Checks the rules for names, the proposals of the dice and the flag, and the whole dialogue in
 * which a new player names himself. The first three need no server: they ask NameField,
 * RandomNames and Naming directly. The other two play the game against a server, which has the
 * last word on whether a name is taken and which name a player bears.
 */
using Keel;
using Ostrel.Client.Tutorials;

namespace Ostrel.Client.Tests.App;

public sealed class NamingTests
{
    /// <summary>
    /// The rows fit a limit of 14 where a Chinese character counts 2 and a Latin one 1: seven
    /// Chinese characters make 14 and pass, eight make 16, and six with "abc" make 15. A space or
    /// an empty name gives the other message.
    /// </summary>
    [Theory]
    [InlineData("一二三四五六七", null)]
    [InlineData("一二三四五六七八", "PickUpName_limit")]
    [InlineData("一二三四五六abc", "PickUpName_limit")]
    [InlineData("Fourteen·chars", null)]
    [InlineData("Two words", "LocalizeString297")]
    [InlineData("", "LocalizeString297")]
    public void Names_keep_the_rules(string name, string? fault) => Assert.Equal(fault, NameField.FaultOf(name));

    [Theory]
    [InlineData("English")]
    [InlineData("Chinese")]
    [InlineData("Traditional Chinese")]
    [InlineData("Korean")]
    public void The_dice_draw_no_name_that_would_be_refused(string language)
    {
        var names = RandomNames.Read(new ContentFiles().AddFolder(ContentFolder.Find()), language);
        Assert.Equal(language == "English", char.IsAscii(names.Draw()[0]));
        // Tests every pair of surname and last name, joined as written here, so the result does
        // not hang on what a random draw happens to yield.
        Assert.DoesNotContain(
            names.SurNames.SelectMany(first => names.LastNames.Select(last => $"{first}·{last}")),
            name => NameField.FaultOf(name) is not null
        );
    }

    /// <summary>
    /// The region of the locale wins if its flag is on offer. Austria is not, so "de_AT" falls back
    /// to the language, as do "ko" and "C.UTF-8", which name no region. With neither locale nor
    /// language it is US.
    /// </summary>
    [Theory]
    [InlineData("de_DE.UTF-8", "en", "DE")]
    [InlineData("zh-Hant-TW", "zh-TW", "TW")]
    [InlineData("de_AT", "en", "US")]
    [InlineData("ko", "ko", "KR")]
    [InlineData("C.UTF-8", "zh-CN", "CN")]
    [InlineData(null, "", "US")]
    public void The_flag_of_the_players_region_is_proposed(string? locale, string language, string nation) =>
        Assert.Equal(nation, Naming.UsualNation(locale, language, ["CN", "US", "DE", "KR", "TW"]));

    [Fact]
    public void A_new_player_is_asked_until_the_server_has_his_name_and_flag_and_never_again()
    {
        using var game = new PlayedGame();
        game.LogIn();
        const string taken = "Hornblower";
        // The first account takes the name, and the new secret below makes the next start a
        // different player, for whom that name is a duplicate.
        game.OnServer(static player => player.World.People.Name(player, taken, "GB"));
        game.Engine.Preferences.Set("deviceId", "the secret of another device");

        game.Restart();
        game.PressStart();
        NameAndNationPickUpBox box = game.ReachNaming();
        // The first name breaks the rules of NameField, the second passes them and is refused as a
        // duplicate. The box must stay usable after both.
        foreach ((string name, string message) in new[] { ("Two words", "LocalizeString297"), (taken, "E_DUPLICATE_PLAYER_NAME") })
        {
            box.NameField.Input.Text = name;
            game.Click(PlayedGame.NameButton);
            game.Message(message).OkButton.Click();
        }

        // Nothing was accepted yet, so a restart has to lead back to the naming.
        game.Restart();
        game.PressStart();
        box = game.ReachNaming();
        // The line break and the outer spaces are removed, which leaves "Nelson" and not a
        // refusal.
        box.NameField.Input.Text = " Nel\nson ";
        // GB is confirmed, then FR is marked but cancelled, so GB has to remain the choice.
        foreach ((string nation, string button) in new[] { ("GB", "Choose"), ("FR", "Cancel") })
        {
            box.NameInputBox.Child("Nation")!.Need<Button>().Click();
            box.NationGrid.Child(nation)!.Need<Toggle>().IsOn = true;
            box.NationSelectBox.Descendant(button)!.Need<Button>().Click();
        }
        game.Click(PlayedGame.NameButton);
        game.PlayUntil(() => SceneLoader.loadedSceneName == SceneLoader.Main);
        Assert.Equal("GB|Nelson", UserData.Instance.MixedNationName);

        game.Restart();
        game.Click(game.ReachLogin().LoginMark.Child("Start")!.Path);
        game.PlayUntil(() => SceneLoader.loadedSceneName == SceneLoader.Main);
        Assert.Equal("GB|Nelson", UserData.Instance.MixedNationName);
    }

    [Fact]
    public void Whoever_names_himself_again_after_a_lost_reply_keeps_the_name_that_the_server_took()
    {
        using var game = new PlayedGame();
        game.Logged.ExpectLostLink();
        using var cable = new Cable(game.Server!);
        GameSettings.Current = GameSettings.Current with { Gate = cable.Gate };
        game.PressStart();
        NameAndNationPickUpBox box = game.ReachNaming();
        game.AwaitServer();
        cable.Cut();
        game.PlayUntil(() => LoadingScreen.Instance.InternetConnect.Active);
        // Puts the server in the state after a naming whose reply was lost: the name is taken and
        // the lowest bit of newbie_step is set, with the others kept, as 4 would become 5.
        game.OnServer(static player =>
        {
            player.World.People.Name(player, "Anson", "GB");
            player.Items.Set("newbie_step", player.Items["newbie_step"] | 1);
        });
        cable.Mend();
        game.PlayUntil(() => UserData.Instance.Info!.Name == "Anson");

        // The box is still open and sends another name. The server's earlier one must win, and the
        // player must still get through to the main scene.
        box.NameField.Input.Text = "Nelson";
        game.Click(PlayedGame.NameButton);
        game.PlayUntil(() => SceneLoader.loadedSceneName == SceneLoader.Main);
        Assert.Equal("GB|Anson", UserData.Instance.MixedNationName);
    }
}
