using Keel;
using Orvanta.Common.proto;
using Ostrel.Client.Social;

namespace Ostrel.Client.Modes;

/// <summary>The room that the player has opened or found, with all who are in it, until its battle starts.</summary>
[Single]
public sealed class FleetMatchPanel : Component
{
    /// <summary>How often the player asks for the room again. Whoever stops has left it.</summary>
    private const double AskPeriod = 3;

    private const int MinuteMilliSeconds = 60_000;

    private ulong _number;

    public Node Ways = null!,
        Face = null!,
        Free = null!,
        Rows = null!,
        Waiting = null!,
        Clock = null!;
    public Template Row = null!;
    public Picture Map = null!;
    public Label MemberRoomId = null!,
        MemberBattlefield = null!,
        MemberBattleTime = null!,
        Count = null!,
        FirstSide = null!,
        SecondSide = null!;
    public TeamChat Chat = null!;

    public bool IsInRoom => IsShown && _number != 0;

    /// <param name="info">A room without a number is none: the server has pushed the reason.</param>
    public void SetData(GameRoomInfo info)
    {
        if (!IsShown)
            return;
        bool isNew = info.Id != _number;
        SetNumber(info.Id);
        if (!IsInRoom)
            return;
        if (isNew)
            ShowField(info.BattleFieldId);
        MemberRoomId.Text = $"{info.Id}";
        MemberBattleTime.Text = Localized.Text("room_minutes", info.BattleTime / MinuteMilliSeconds);
        Count.Text = $"{info.Players.Count}/{info.PlayerCount}";
        (Waiting.Active, Clock.Active) = (info.Players.Count < 2, info.Players.Count > 1);
        Clock.Part<CountDownLabel>("Value").CountTo(info.ExpireAt);
        bool isFirst = info.Players.FindIndex(static player => player.Info?.Id == UserData.Instance.Info?.Id) % 2 == 0;
        (FirstSide.Key, SecondSide.Key) = isFirst ? ("queue_allies", "queue_enemies") : ("queue_enemies", "queue_allies");
        // Two a row: the first fights the second, the third the fourth.
        Rows.FillRows(
            Row,
            Enumerable.Range(0, (int)info.PlayerCount),
            (row, seat) => row.Need<FleetMatchSeat>().Show(info.Players.ElementAtOrDefault(seat))
        );
        List<long> others = [.. info.Players.Select(static player => player.Info!.Id).Where(static id => id != UserData.Instance.Info?.Id)];
        Chat.Node.Active = others.Count > 0;
        Chat.TalkWith(others);
        AskLater();
    }

    /// <summary>Whoever has only looked into another menu comes back into his room.</summary>
    protected override void OnShown()
    {
        UserData.Instance.SendEnterSceneToServer(SceneId.RoomScene);
        // The server takes him out of his team.
        TeamManager.Instance.Clear();
        ulong left = MainUISwitchContrller.Instance.HasComeBack ? _number : 0;
        SetNumber(0);
        if (left != 0)
            Join(left);
    }

    /// <summary>The server takes whoever is elsewhere out of his room.</summary>
    protected override void OnHidden()
    {
        Unschedule(Ask);
        UserData.Instance.SendEnterSceneToServer(SceneId.MainScene);
    }

    /// <summary>The server pushes the reason if he can't. Whoever asks twice is in the room once, so a lost answer is asked for again.</summary>
    public void Join(ulong number) => Commands.GameRoom.Join.Read(new JoinRoomRequest { RoomId = number }, SetData);

    private void SetNumber(ulong number)
    {
        _number = number;
        (Ways.Active, Free.Active, Face.Active) = (number == 0, number == 0, number != 0);
        Chat.Node.Active &= number != 0;
    }

    private void Ask() =>
        OnlineManager.ServiceConnection.RequestAsync(
            Commands.GameRoom.Join,
            new JoinRoomRequest { RoomId = _number },
            SetData,
            (_, _) => AskLater()
        );

    private void AskLater()
    {
        if (IsShown)
            Schedule(Ask, after: AskPeriod);
    }

    private void ShowField(long id)
    {
        using Orvanta.Db.DbQuery? field = DB.Get().ReadOne(Sql.Client["SelectBattleField"], id);
        MemberBattlefield.Text = Localized.Text(field?.GetString("i18n_name") ?? "");
        Map.Texture = Engine.Assets.Get<Texture>("picture/miniMap/" + field?.GetString("keyname"));
    }

    private void OnService_Game_Down(GameDown refusal)
    {
        Requests.ShowRefusal(refusal.Error ?? "");
        OnlineManager.ShareManager().CatchUp();
    }
}
