/*
 * Show spawns a row for each matched player under the grid of his side and starts a clock that
 * ticks once a second. Ready marks may arrive before or after that: MarkReady keeps the id in a
 * set, which InitLine reads when it builds the row, and lights the row at once if it exists
 * already.
 */
using Keel;
using Orvanta.Common.proto;

namespace Ostrel.Client.Battle;

/// <summary>The two sides of a match and its map, while everybody loads.</summary>
public sealed class MatchRoster : Component
{
    public Label BattlefieldNameLabel = null!,
        CountdownLabel = null!,
        LoadingLabel = null!;
    public Picture Map = null!;
    public Node ScrollViewGrid = null!,
        ScrollViewGridEnemy = null!;
    public Template RowItemProto = null!;
    public Color Premium = Color.White;

    private readonly Dictionary<long, Node> _rows = [];
    private readonly HashSet<long> _ready = [];
    private long _readyAt;

    /// <summary>Numbers the teams of each side from 1 in the order of their first member; 0 for a player without a team.</summary>
    public static Dictionary<long, int> GetPlayerTeamNumbers(IEnumerable<BattlePlayer> players) =>
        players
            .GroupBy(static player => player.Seat?.Alliance)
            .SelectMany(static side =>
            {
                // Team ids 7, 0, 9, 7 on one side give the list 7, 9 and so the numbers 1, 0, 2,
                // 1: the 0 is filtered out, IndexOf returns -1 for it, and adding 1 makes that 0.
                // The other side starts again from 1.
                List<int> teams = [.. side.Select(static player => player.TeamNumber).Where(static team => team != 0).Distinct()];
                return side.Select(player => KeyValuePair.Create(player.Id, teams.IndexOf(player.TeamNumber) + 1));
            })
            .ToDictionary();

    public void Show(OnlineManager.Battle battle)
    {
        Node.Active = true;
        BattlefieldNameLabel.Key = battle.FieldName;
        Map.Texture = Engine.Assets.Get<Texture>("picture/miniMap/" + battle.FieldKeyname);
        List<BattlePlayer> players = battle.GameGo!.MatchedPlayers;
        Dictionary<long, int> teams = GetPlayerTeamNumbers(players);
        foreach (BattlePlayer player in players)
        {
            // Sides are relative to the player's own seat, so his own row lands among the allies.
            bool isAlly = player.Seat?.Alliance == battle.BattlePlayer!.Seat?.Alliance;
            InitLine(_rows[player.Id] = RowItemProto.Spawn(isAlly ? ScrollViewGrid : ScrollViewGridEnemy), player, teams[player.Id]);
        }
        _readyAt = battle.GameGo.Channel!.ReadyAt;
        Schedule(UpdateWaitingTime, after: 0, every: 1);
    }

    public void MarkReady(long playerId)
    {
        _ready.Add(playerId);
        // Without a row the whole assignment is skipped; the set above still holds the mark for
        // InitLine.
        _rows.GetValueOrDefault(playerId)?.Child("Connect")!.Active = true;
    }

    private void InitLine(Node row, BattlePlayer player, int team)
    {
        UserData own = UserData.Instance;
        row.Child("Own")!.Active = player.Id == own.Info?.Id;
        row.Child("Connect")!.Active = _ready.Contains(player.Id);
        row.Child("Player")!
            .Need<NamePlate>()
            .Show(player.GetName(), own.GetCurrentPlayerVipLevel(player.VipExperience), player.Id > 0 ? RankLevelOf(player) : 0);
        row.Child("Team")!.Active = team > 0;
        row.Child("Team/Number")!.Need<Label>().Text = team.ToString();
        // A ship missing from the game data leaves the row with its name and team, but with the
        // template's ship, type and grade.
        if (GameDataManager.ShareManager.GetShipProto(player.BattlePlayerShip?.PlayerShip?.PiShipId ?? 0) is not { } type)
            return;
        Label ship = row.Part<Label>("Ship");
        ship.Text = type.Name;
        if (type.CanBuyByDiamond)
            ship.Color = Premium;
        GameUtil.SetShipTypeSprite(row.Part<Sprite>("Type"), type, player.BattlePlayerShip!.PlayerShip, false);
        row.Part<Sprite>("Grade").Name = type.GradeSpriteName;
    }

    private static long RankLevelOf(BattlePlayer player) => GameDataManager.ShareManager.GetMeritLevel(player.Merit).level;

    private void UpdateWaitingTime()
    {
        // In milliseconds, negative once the time is past. The label counts down to 0 and then up
        // again: 5400 shows 5, -999 shows 0 with the normal text, and -1000 shows 1 with the
        // timeout text.
        long left = _readyAt - OnlineManager.ServerNowTimestamp;
        CountdownLabel.Text = Math.Abs(left / 1000).ToString();
        LoadingLabel.Key = left <= -1000 ? "TimeoutBattleLoading" : "InBattleLoading";
    }
}
