using Keel;
using Orvanta.Common.proto;
using Ostrel.Rules.Players;

namespace Ostrel.Client.Social;

/// <summary>The private chats: a column of friends, and the conversation with the one who is selected.</summary>
public sealed class FriendChatPanel : Component
{
    private const int MostLines = 200;

    public Node Icons = null!,
        Empty = null!;
    public Template Row = null!;
    public ChatLines Lines = null!;

    private static FriendManager Friends => FriendManager.Instance;

    public Signal Changed { get; } = new();

    /// <summary>With whom the player talks; 0 for nobody.</summary>
    public long PlayerId { get; private set; }

    /// <summary>Computer captains neither read nor write, so they are not in the column.</summary>
    private static List<PlayerInfo> Partners => Friends.GetFriendsList().FindAll(friend => !CaptainIds.IsComputer(friend.Id));

    /// <param name="friendId">Whoever is no friend leaves the selection as it was.</param>
    public void ChangePlayer(long friendId)
    {
        List<PlayerInfo> partners = Partners;
        long before = PlayerId;
        if (partners.Exists(friend => friend.Id == friendId))
            PlayerId = friendId;
        else if (!partners.Exists(friend => friend.Id == PlayerId))
            PlayerId = partners.FirstOrDefault()?.Id ?? 0;
        ShowColumn(partners);
        if (Icons.Child($"{PlayerId}") is { } selected)
            Icons.GetAbove<ScrollView>()!.Show(selected);
        Lines.Show(Friends.GetMessage(PlayerId).TakeLast(MostLines).Select(Friends.Show));
        Schedule(ReadSelected, after: 0);
        if (PlayerId != before)
            Changed.Raise();
    }

    protected override void OnCreated()
    {
        this.Observe(FriendManager.MessageAdded, news => OnReceiveMessage((FriendManager.Message)news[0]!));
        this.Observe(FriendManager.MessagesRead, UpdateColumn);
        this.Observe(FriendManager.Changed, OnFriendsChanged);
    }

    protected override void OnShown()
    {
        ChangePlayer(PlayerId);
        Friends.UpdateFriendOnlineStatus(UpdateColumn);
    }

    /// <summary>The panel opens on some friend before it hears for whom it was opened, and what that one wrote has not been seen.</summary>
    private void ReadSelected() => Friends.ReadMessage(PlayerId);

    private void UpdateColumn()
    {
        if (this.Exists() && Node.ActiveInTree)
            ShowColumn(Partners);
    }

    private void ShowColumn(List<PlayerInfo> partners) =>
        Icons.FillRows(
            Row,
            partners,
            (icon, friend) =>
            {
                icon.Name = $"{friend.Id}";
                icon.Part<Label>("Name").Text = friend.Name ?? "";
                icon.Part<Label>("Fleet").Text = string.IsNullOrEmpty(friend.FleetName) ? Localized.Text("NoFleet") : friend.FleetName;
                icon.Part<Sprite>("Line").Name = friend.Online ? "online" : "offline";
                icon.Child("Tip")!.Active = Friends.HaveNewMessage(friend.Id);
                icon.Child("Selected")!.Active = friend.Id == PlayerId;
                icon.Need<Button>().Clicked.Add(() => ChangePlayer(friend.Id));
            },
            Empty
        );

    private void OnReceiveMessage(FriendManager.Message line)
    {
        if (!Node.ActiveInTree)
            return;
        if (line.Partner != PlayerId)
        {
            // Who writes is here.
            Friends.FindFriend(line.PlayerId)?.Online = true;
            UpdateColumn();
            return;
        }
        Lines.Add(Friends.Show(line), MostLines);
        Friends.ReadMessage(PlayerId);
    }

    private void OnFriendsChanged()
    {
        if (Friends.IsFriend(PlayerId))
            UpdateColumn();
        else if (Node.ActiveInTree)
            ChangePlayer(PlayerId);
    }
}
