/*
 * Tests the world chat from the input field to the message queue, and the word filter that a line
 * passes on its way. A fresh logged-in game serves each test. Most lines go through Say, which
 * waits for the send button, types, presses Enter and returns when the queue has grown. The filter
 * tests call WebWordFilter directly and wait for its callback, first against the game's own server
 * and then against a stub with unusable answers.
 */
using Keel;
using Orvanta.Common.proto;
using Ostrel.Client.Social;

namespace Ostrel.Client.Tests.Social;

public sealed class ChatTests : IDisposable
{
    private readonly PlayedGame _game = new();

    public ChatTests() => _game.LogIn();

    /// <summary>
    /// Reads the queue anew at each use, oldest line first, so it can be polled inside a wait.
    /// </summary>
    private static string[] Lines => [.. ChatManager.Instance.WorldMsgQueue.Select(line => line.Message)];

    public void Dispose() => _game.Dispose();

    [Fact]
    public void A_line_reaches_the_world_once_in_each_interval_and_is_there_after_a_restart()
    {
        // The dots between the letters do not hide the word and are masked with it: seven letters
        // and six dots make thirteen stars.
        Say("This damn b.a.s.t.a.r.d reef");
        Assert.Equal(["This damn ************* reef"], Lines);
        ChatScene chat = ChatScene.CreateChatPanel(ChatScene.NoFriend)!;
        _game.Engine.Play(seconds: 0.1);
        // Some seconds may have passed on a busy machine.
        Assert.Matches($@"^{Localized.Text("Send")} \((10|[5-9])\)$", chat.SendButton.Node.Part<Label>("Text").Text);
        Assert.False(chat.SendButton.CanPress);

        // Enter during the interval must neither send the line nor lose it; the text stays in the
        // field.
        chat.Input.Write("Again");
        chat.Input.Press(EditKey.Enter);
        Assert.Equal("Again", chat.Input.Text);
        _game.Clock.Skip(TimeSpan.FromSeconds(10));
        // Writes nothing more, so Enter sends the "Again" that was held back. The two lines in the
        // queue show that the early attempt added none.
        Say("");
        Assert.Equal(2, Lines.Length);

        _game.Restart();
        _game.LogIn();
        _game.AwaitServer();
        Assert.Equal(["This damn ************* reef", "Again"], Lines);
    }

    [Fact]
    public void A_line_takes_120_bytes_and_breaks_no_letter()
    {
        TextInput input = ChatScene.CreateChatPanel(ChatScene.NoFriend)!.Input;
        // In UTF-8 the anchor takes three bytes: 117 + 3 fills the 120 exactly, and the letters
        // after it find no room.
        input.Write(new string('a', 117) + "锚b锚");
        Assert.Equal(new string('a', 117) + "锚", input.Text);
        input.Text = "";
        // The ship takes four bytes, and 117 + 4 is 121, so it is dropped whole instead of being
        // cut. The b after it still fits, as byte 118.
        input.Write(new string('a', 117) + "🚢b");
        Assert.Equal(new string('a', 117) + "b", input.Text);
    }

    [Fact]
    public void An_accessory_is_shown_to_the_world_and_nothing_else_that_is_typed_is_more_than_text()
    {
        // Made on the server's side and added to the player's own accessories, so that he shares
        // something he really has.
        PlayerAccessory turbine = _game.OnServer(player =>
        {
            var made = new PlayerAccessory
            {
                Id = player.NewId(),
                PiAccessoryId = ItemId.Get("turbine_3"),
                Level = 4,
            };
            player.Get<PlayerAccessories>().Accessories.Add(made);
            return made;
        });
        // Sharing comes first: the next line that is sent carries the accessory.
        ChatScene.Share(turbine);
        Say("[FF0000]Who[-] wants it?");

        ChatItem line = _game.Find<ChatItem>()!;
        // Markup is off for a player's line, so the colour codes stay in it as plain characters.
        Assert.Equal(("[FF0000]Who[-] wants it?", false), (line.Text.Text, line.Text.Markup));
        Assert.Equal(
            (true, "turbine_3"),
            (line.Shared.Node.Active, ItemManager.GetItemProto(ChatManager.Instance.WorldMsgQueue.Last().Shared!.PiAccessoryId)!.KeyName)
        );
        // The accessory went with one line, and a chat opened afterwards offers none.
        Assert.False(ChatScene.CreateChatPanel(ChatScene.NoFriend)!.Shared.Node.Active);
    }

    /// <summary>The local server answers as a publisher's service would.</summary>
    [Fact]
    public void A_web_service_that_the_settings_name_checks_a_line_before_it_is_sent()
    {
        string? sent = null;
        // With no service set, the callback has run by the time Check returns, so no wait is
        // needed, and the word passes unmasked.
        WebWordFilter.Check("wanker", text => sent = text);
        Assert.Equal("wanker", sent);

        GameSettings.Current = GameSettings.Current with { WordFilter = _game.Server!.Address, WordFilterKey = "secret" };
        // The signs & and = separate fields in web forms and queries. Getting both lines back
        // whole shows that they survive the trip to the service.
        WebWordFilter.Check("You & your wanker?", text => sent = text);
        _game.PlayUntil(() => sent == "You & your ******?");
        WebWordFilter.Check("Fine = fine", text => sent = text);
        _game.PlayUntil(() => sent == "Fine = fine");
    }

    /// <summary>Without an answer to go on with, the chat would never send again.</summary>
    [Fact]
    public void A_line_is_sent_as_it_is_when_the_service_that_checks_it_answers_nonsense()
    {
        using var service = new WebStub();
        GameSettings.Current = GameSettings.Current with { WordFilter = service.Address, WordFilterKey = "secret" };
        // Three ways to be unusable: a code that is a word, data that is text instead of an
        // object, and an object without the checked line.
        string[] answers =
        [
            """{ "code": "busy" }""",
            """{ "code": 100, "data": "fine" }""",
            """{ "code": 100, "data": { "dirty_type": "kDirtyWordsTypeSensitive" } }""",
        ];
        foreach (string answer in answers)
        {
            service.Answer("DirtyWordsFilterGetV2", answer);
            // Declared inside the loop, so that the callback of an earlier answer cannot satisfy
            // this wait.
            string? sent = null;
            WebWordFilter.Check("Fair winds", text => sent = text);
            _game.PlayUntil(() => sent == "Fair winds", $"the line, after {answer}");
        }
    }

    /// <summary>
    /// Sends what the field holds after the text is added, and returns when the queue is longer
    /// than before. A line that is refused therefore ends in a failed wait, not in a silent return.
    /// </summary>
    private void Say(string text)
    {
        int lines = Lines.Length;
        ChatScene chat = ChatScene.CreateChatPanel(ChatScene.NoFriend)!;
        _game.PlayUntil(() => chat.SendButton.CanPress);
        chat.Input.Write(text);
        chat.Input.Press(EditKey.Enter);
        _game.PlayUntil(() => Lines.Length > lines);
        _game.AwaitServer();
    }
}
