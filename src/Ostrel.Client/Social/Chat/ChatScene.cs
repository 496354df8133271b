/*
 * Runs the chat window: a tab each for world, fleet and friends, with one input line for all
 * three. OnCreated subscribes to news and OnStarted fills the lists from ChatManager; after that,
 * announced lines are added one at a time. OnChanelButtonClicked derives what is visible from the
 * tab, the fleet and the chosen friend, so it has to run when one of them changes. Sending empties
 * the input at once, passes the text through WebWordFilter and then to the channel's command, and
 * Sent or Refused unlocks the next send.
 */
using System.Text;
using Keel;
using Orvanta.Common.proto;
using Ostrel.Client.Gear;
using Ostrel.Rules.Social;
using static Ostrel.Client.Social.ChatManager;

namespace Ostrel.Client.Social;

/// <summary>The chat window: the world, the fleet, and private chats.</summary>
[Single]
public sealed class ChatScene : Component
{
    /// <summary>Opens the window without choosing a friend.</summary>
    public const long NoFriend = -1;

    /// <summary>
    /// Counted in UTF-8 bytes, not characters: 120 Latin letters fit, but only 40 characters of
    /// three bytes each.
    /// </summary>
    private const int MostBytes = 120;

    public TabRow Tabs = null!;
    public ChatLines World = null!,
        Fleet = null!;
    public FriendChatPanel Friends = null!;
    public Node NoFleetTips = null!,
        Silence = null!,
        InputLine = null!;
    public TextInput Input = null!;
    public Button SendButton = null!;
    public ItemHead Shared = null!;

    /// <summary>The player's next line shows it.</summary>
    private PlayerAccessory? _shared;

    /// <summary>With whom the player talked when he was last looking; 0 for nobody.</summary>
    private long _partner;

    /// <summary>
    /// No real count is -1, so the first frame writes the button's text even when there is nothing
    /// to wait for.
    /// </summary>
    private int _secondsShown = -1;
    private bool _isSending;

    public Chanel ChatType => (Chanel)Tabs.Current;

    private static ChatManager Chat => ChatManager.Instance;

    private static bool HasFleet => UserData.Instance.FleetInfo is not null;

    /// <param name="chatFriendId">With whom to talk; <see cref="NoFriend"/> opens the world's chat, 0 the friends' without a choice.</param>
    public static ChatScene? CreateChatPanel(long chatFriendId)
    {
        ChatScene? scene = Engine.Current.Singles.Get<ChatScene>() ?? UiRoot.Open<ChatScene>("ChatScene");
        if (chatFriendId != NoFriend)
        {
            scene?.Tabs.Current = (int)Chanel.Friend;
            // An id that is not in the friends' column keeps the present partner, or takes the
            // first in the column if there is none.
            scene?.Friends.ChangePlayer(chatFriendId);
        }
        return scene;
    }

    /// <summary>Opens the window for a line that shows one of the player's accessories.</summary>
    public static void Share(PlayerAccessory accessory) => CreateChatPanel(NoFriend)?.Attach(accessory);

    /// <summary>Closes the window if it is open.</summary>
    public static void Close() => Engine.Current.Singles.Get<ChatScene>()?.Node.Destroy();

    protected override void OnCreated()
    {
        Input.Limit(MostBytes, Encoding.UTF8.GetByteCount);
        // The order of the arguments is fixed by ChatManager, which announces the line first and
        // its channel second.
        this.Observe(LineAdded, news => AddChatItem((ChatMsg_t)news[0]!, (Chanel)news[1]!));
        this.Observe(FriendManager.MessageAdded, UpdateFriendChatTips);
        this.Observe(FriendManager.MessagesRead, UpdateFriendChatTips);
        this.Observe(PlayerTopics.FleetLeft, OnChanelButtonClicked);
    }

    protected override void OnStarted()
    {
        World.Show(Chat.WorldMsgQueue);
        Fleet.Show(Chat.FleetMsgQueue);
        OnChanelButtonClicked();
        UpdateFriendChatTips();
    }

    protected override void OnFrame()
    {
        // SecondsLeft rounds up, so 200 ms still count as 1 and the button stays locked until the
        // wait is over. CanPress is set before the early return because _isSending can change
        // while the seconds stay the same.
        int seconds = Chat.SecondsLeft(ChatType);
        SendButton.CanPress = seconds == 0 && !_isSending;
        if (seconds == _secondsShown)
            return;
        _secondsShown = seconds;
        SendButton.Node.Part<Label>("Text").Text = Localized.Text("Send") + (seconds > 0 ? $" ({seconds})" : "");
    }

    /// <summary>
    /// ChatManager trims its queue before it announces a line, so the queue's count is the number
    /// of rows to keep. With a limit of 50, the 51st line leaves 50 in the queue, and the oldest
    /// row goes.
    /// </summary>
    private void AddChatItem(ChatMsg_t line, Chanel chanel)
    {
        if (chanel == Chanel.World)
            World.Add(line, Chat.WorldMsgQueue.Count);
        else
            Fleet.Add(line, Chat.FleetMsgQueue.Count);
        ShowSilence();
    }

    /// <summary>Says so where nobody has written yet.</summary>
    private void ShowSilence() =>
        Silence.Active =
            ChatType == Chanel.World && Chat.WorldMsgQueue.Count == 0
            || ChatType == Chanel.Fleet && HasFleet && Chat.FleetMsgQueue.Count == 0;

    private void UpdateFriendChatTips() => Tabs.SetDot((int)Chanel.Friend, FriendManager.Instance.HaveNewMessage());

    private void OnChanelButtonClicked()
    {
        // What was meant for a friend who has left must not go to the next one.
        if (_partner != 0 && !FriendManager.Instance.IsFriend(_partner))
            Input.Text = "";
        // Has to follow the check above, which needs the partner of the previous call.
        _partner = Friends.PlayerId;
        World.Node.Active = ChatType == Chanel.World;
        Fleet.Node.Active = ChatType == Chanel.Fleet && HasFleet;
        NoFleetTips.Active = ChatType == Chanel.Fleet && !HasFleet;
        ShowSilence();
        Friends.Node.Active = ChatType == Chanel.Friend;
        // The input line is hidden where nobody could receive a line: in the fleet tab without a
        // fleet, and in the friends' tab without a partner.
        InputLine.Active = ChatType switch
        {
            Chanel.Fleet => HasFleet,
            Chanel.Friend => Friends.PlayerId != 0,
            _ => true,
        };
        if (InputLine.Active)
            Input.Focus();
    }

    private void Attach(PlayerAccessory? accessory)
    {
        _shared = accessory;
        Shared.Node.Active = accessory is not null;
        if (accessory is not null)
            Shared.Show(accessory);
    }

    private void OnSendButtonClicked()
    {
        string text = Input.Text.Trim();
        PlayerAccessory? shared = _shared;
        // An accessory alone is enough to send. CanPress covers both the channel's wait and a line
        // still on its way, so this holds however the method is called.
        if (text.Length == 0 && shared is null || !SendButton.CanPress)
            return;
        // Channel, friend, text and accessory are kept in locals, because the player may change
        // tab, partner or input before the reply comes, and the callbacks must act on what was
        // sent.
        Chanel chanel = ChatType;
        // The player may go on typing while the line is on its way.
        Input.Text = "";
        Attach(null);
        Input.Focus();
        _isSending = true;
        long friend = Friends.PlayerId;
        WebWordFilter.Check(text, Send);

        void Send(string line)
        {
            // The link is added after the word filter has answered, so the filter sees only what
            // the player typed and can't alter the link.
            if (shared is not null)
                line += AccessoryLink.Write(shared.Id, Localized.Text(shared.Kind.NameKey));
            switch (chanel)
            {
                case Chanel.World:
                    Commands.World.SendMessage.Say(
                        new SendMessageRequest { Channel = ChannelType.ChannelWorldMsg, message = line },
                        _ => Sent(),
                        Refused
                    );
                    break;
                case Chanel.Fleet:
                    Commands.Fleet.SendMessage.Say(line, _ => Sent(), Refused);
                    break;
                case Chanel.Friend:
                    FriendManager.Instance.SendMessage(friend, line, Sent, Refused);
                    break;
            }
        }

        // The wait starts only once the server has accepted the line, and on the channel it went
        // to, even if another tab is open by now. A refused line costs no wait.
        void Sent()
        {
            Chat.StartInterval(chanel);
            _isSending = false;
        }

        // Gives the line back only where it still belongs: the window exists, the input is empty,
        // and channel and friend are the same. If the player went from the world to the fleet
        // meanwhile, the refused line is dropped rather than put before the wrong readers.
        void Refused()
        {
            _isSending = false;
            if (!this.Exists() || Input.Text.Length > 0 || ChatType != chanel || chanel == Chanel.Friend && Friends.PlayerId != friend)
                return;
            Input.Text = text;
            Attach(shared);
        }
    }

    private void OnShareCancelled() => Attach(null);

    private void ClickToDeactivates() => Close();

    /// <summary>A line that was begun stays for another Escape.</summary>
    private void OnInputEscaped()
    {
        if (Input.Text.Length == 0)
            Close();
    }

    private void OnGoFleetButtonClick()
    {
        Close();
        MainUISwitchContrller.Instance.ChangeMenu(MainUIMenu.Fleet);
    }
}
