/*
 * Checks on the client what can be checked, then leaves the rest to Room. Creating needs at least
 * one room card and passes the answer to Room.SetData; finding needs a well-formed number, which
 * Room.Join sends to the server. The card count is redrawn when shown and on each
 * RoomCardsChanged.
 */
using System.Globalization;
using Keel;
using Orvanta.Common.proto;

namespace Ostrel.Client.Modes;

/// <summary>Opens a room for a fleet match, or finds one by its number.</summary>
public sealed class FleetMatchModeItem : Component
{
    public TextInput InputRoomId = null!;
    public Label RoomCardValue = null!;
    public FleetMatchPanel Room = null!;

    protected override void OnCreated() => this.Observe(PlayerTopics.RoomCardsChanged, RefreshRoomCardValue);

    protected override void OnShown() => RefreshRoomCardValue();

    private void RefreshRoomCardValue() => RoomCardValue.Text = $"{UserData.Instance.GetRoomCardValue()}";

    private void OnCreateRoom()
    {
        if (UserData.Instance.GetRoomCardValue() < 1)
            GameUtil.Alert("LackRoomCard", GameUtil.BuyFleetRoomCard);
        else
            OnlineManager.ServiceConnection.RequestAsyncWithLoadIndicator(Commands.GameRoom.Create, new CreateRoomRequest(), Room.SetData);
    }

    private void OnFindRoom()
    {
        // Digits alone pass: "-5", "1 2" or a number too big for ulong brings the notice.
        string number = InputRoomId.Text.Trim();
        if (number.Length == 0)
            InputRoomId.Focus();
        else if (!ulong.TryParse(number, NumberStyles.None, CultureInfo.InvariantCulture, out ulong id))
            GameUtil.Infor("room_number_wrong");
        else
            Room.Join(id);
    }
}
