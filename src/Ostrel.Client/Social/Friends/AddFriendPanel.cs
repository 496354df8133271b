/*
 * Shows players in one list, either the server's suggestions or the matches for a typed name.
 * OnSearchButtonClick chooses between them, and both answers go through Show to the base class's
 * list. UpdateButtons then fits each row's button to what the player is to him already. When
 * friendships change, only the buttons are refreshed, so the found players stay in place.
 */
using Keel;
using Orvanta.Common.proto;

namespace Ostrel.Client.Social;

/// <summary>Finds new friends: by name, or among those whom the server suggests.</summary>
public sealed class AddFriendPanel : PlayerListPage
{
    public TextInput Input = null!;
    public Node Title = null!;

    /// <summary>Shows the suggestions again.</summary>
    public override void UpdateList()
    {
        Title.Part<Label>("Text").Key = "friends_suggested";
        FriendManager.GetRecommendFriends(Show);
    }

    protected override void OnCreated() => this.Observe(FriendManager.Changed, RefreshButtons);

    /// <summary>Whoever comes back from a player's record finds what he had searched for.</summary>
    protected override void OnShown()
    {
        if (!MainUISwitchContrller.Instance.HasComeBack)
            Input.Text = "";
        OnSearchButtonClick();
    }

    protected override void UpdateButtons(FriendItem item)
    {
        long player = item.PlayerInfo.Id;
        // Friendship is tested before the invitation, so whoever is both is shown as a friend.
        if (Friends.IsFriend(player))
            FriendItem.SetButton(item.Button1, "friends_is_friend", null);
        else if (Friends.HaveBeenSendInvitation(player))
            FriendItem.SetButton(item.Button1, "haveBeenInvited", null);
        else
            FriendItem.SetButton(item.Button1, "AddFriend1", () => Friends.SendInvitation(player));
    }

    private void OnSearchButtonClick()
    {
        string name = Input.Text.Trim();
        // Spaces alone count as empty and bring the suggestions. The player's own name brings only
        // a message, and the list stays as it was.
        if (name.Length == 0)
            UpdateList();
        else if (name == UserData.Instance.Info?.Name)
            GameUtil.Infor("LocalizeString213");
        else
            FriendManager.Search(
                name,
                players =>
                {
                    // The heading changes with the answer, so the old list keeps its own until
                    // then.
                    Title.Part<Label>("Text").Key = "friends_found";
                    Show(players);
                }
            );
    }

    private void Show(List<PlayerInfo> players)
    {
        if (this.Exists())
            InitPlayerList(players);
    }
}
