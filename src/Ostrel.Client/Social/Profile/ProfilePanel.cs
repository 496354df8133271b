/*
 * Shows another player's profile from the files that the server sends, and offers a chat,
 * friendship or a look at his fleet and record. Open requests the files and creates the panel only
 * when they arrive; RefreshProfilePanel then stores the ids and fills the fields. The click
 * handlers and ShowButtons work from those stored ids. Friendship itself is kept by FriendManager,
 * whose Changed topic redraws the buttons.
 */
using Keel;
using Orvanta.Common.proto;
using Ostrel.Client.Ships;
using Ostrel.Rules.Players;

namespace Ostrel.Client.Social;

/// <summary>
/// Shows a player, and offers what can be done about him: his record, a chat, friendship. Every list of players opens it.
/// </summary>
public sealed class ProfilePanel : Component
{
    /// <summary>
    /// Room kept at the right of the fleet's name while the fleet button is shown.
    /// </summary>
    private const float PlaceOfButton = 76;

    public NamePlate Player = null!;
    public Sprite Flag = null!,
        ShipIcon = null!;
    public Label Rank = null!,
        ShipName = null!,
        Battles = null!,
        Wins = null!,
        Sinks = null!,
        MostSinks = null!,
        Fleet = null!,
        Joined = null!,
        Place = null!,
        LastPlace = null!;
    public Button FleetButton = null!,
        FriendButton = null!,
        ChatButton = null!,
        RemoveButton = null!;

    /// <summary>
    /// Set by RefreshProfilePanel, and read later by the buttons; both are 0 until then.
    /// </summary>
    private long _playerId,
        _fleetId;

    private static FriendManager Friends => FriendManager.Instance;

    /// <summary>Opens when the server has told about the player. Of himself the player sees his whole record.</summary>
    public static void Open(long playerId)
    {
        if (playerId == UserData.Instance.Info?.Id)
            ArchivesSceneControl.Open(playerId);
        else
            Commands.Player.GetPlayerFiles.Read(
                playerId,
                static files => UiRoot.Open<ProfilePanel>("ProfilePanel")?.RefreshProfilePanel(files)
            );
    }

    public void RefreshProfilePanel(PlayerFiles files)
    {
        PlayerInfo player = files.PlayerInfo!;
        _playerId = player.Id;
        Player.Show(player);
        GameUtil.SetNationIconTexture(Flag, player.Nation ?? "", makePixelPerfect: false);
        PlayerRank rank = GameDataManager.ShareManager.GetCurrentRank(player.Experience);
        Rank.Text = $"{Localized.Text("UserRankLevel", rank.Level)}  ·  {Localized.Text(rank.Name)}";
        _fleetId = player.FleetId;
        Fleet.Text = string.IsNullOrEmpty(player.FleetName) ? Localized.Text("NoFleet") : player.FleetName;
        // Id 0 means no fleet. The button also needs the main scene, so it stays hidden where that
        // does not exist.
        FleetButton.Node.Active = _fleetId != 0 && MainUISwitchContrller.Instance.IsMainSceneExist;
        Fleet.Node.Need<Widget>().Right = FleetButton.Node.Active ? PlaceOfButton : 0;
        Joined.Text = Dates.Day(player.CreatedAt);
        (Place.Text, LastPlace.Text) = (PlaceText(files.WorldRanking), PlaceText(files.LastRanking));
        // Falls back to the ship in the player's record when the files name no current one.
        ShowShip(files.CurrentShip?.PiShipId ?? player.PiShipId);
        ShowFigures(files.PlayerItems);
        // Must come after _playerId is set, since the buttons depend on whose profile this is.
        ShowButtons();
    }

    /// <summary>
    /// Covers an invitation sent from here as well as a friendship that begins or ends elsewhere
    /// while the panel is open.
    /// </summary>
    protected override void OnCreated() => this.Observe(FriendManager.Changed, ShowButtons);

    /// <param name="place">Counted from 0; below for who is not on the list.</param>
    private static string PlaceText(long place) => place < 0 ? Localized.Text("Rank_Not_On_Ranklist") : $"{place + 1}";

    private void ShowShip(long type)
    {
        // For a type that the tables lack, icon and name stay as they are.
        if (GameDataManager.ShareManager.GetShipProto(type) is not { } ship)
            return;
        GameUtil.SetShipIcon(ShipIcon, ship.KeyName);
        ShipName.Text = ship.Name;
    }

    private void ShowFigures(PlayerItems? items)
    {
        // Regular and ladder battles count together: 30 regular and 10 ladder battles show as 40,
        // and the wins are set against that sum.
        long battles = UserData.SumItems(items, ["regular_battle", "ladder_battle"]),
            wins = UserData.SumItems(items, ["regular_win", "ladder_win"]);
        (Battles.Text, Wins.Text) = ($"{battles:N0}", BattleRecord.Percent(wins, battles));
        Sinks.Text = $"{UserData.SumItems(items, ["regular_sink", "ladder_sink"]):N0}";
        MostSinks.Text = $"{UserData.GetItem(items, "most_sink"):N0}";
    }

    /// <summary>Computer captains neither read nor write.</summary>
    private void ShowButtons()
    {
        // Friends get the remove button, and a chat unless they are computer captains. Others get
        // the add button, which is locked and relabelled once they have been asked.
        bool isFriend = Friends.IsFriend(_playerId),
            isAsked = Friends.HaveBeenSendInvitation(_playerId);
        RemoveButton.Node.Active = isFriend;
        ChatButton.Node.Active = isFriend && !CaptainIds.IsComputer(_playerId);
        FriendButton.Node.Active = !isFriend;
        FriendButton.CanPress = !isAsked;
        FriendButton.Node.Part<Label>("Text").Key = isAsked ? "haveBeenInvited" : "AddFriend1";
    }

    private void OnFleetButtonClick()
    {
        // The panel closes first, along with the chat, so neither covers the fleet's screen. The
        // id is a plain field and can still be read afterwards.
        Node.Destroy();
        ChatScene.Close();
        FleetManager.EntranceMgr(FleetManager.FleetType.ToViewFleet, _fleetId);
    }

    private void OnCheckButtonClick()
    {
        Node.Destroy();
        ChatScene.Close();
        ArchivesSceneControl.Open(_playerId);
    }

    private void OnChatButtonClick()
    {
        Node.Destroy();
        ChatScene.CreateChatPanel(_playerId);
    }

    /// <summary>
    /// Needs no callback: the reply announces Changed, and ShowButtons then locks the button.
    /// </summary>
    private void OnAddButtonClick() => Friends.SendInvitation(_playerId);

    private void OnDeleteButtonClick()
    {
        Node.Destroy();
        // The removal is requested only by the action handed to the alert. That action keeps this
        // object alive, so it still finds the player's id after the panel has closed.
        GameUtil.Alert(Localized.Text("DeleteFriendTips", Player.Name.Text), () => Friends.RemoveFriend(_playerId));
    }
}
