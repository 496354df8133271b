/*
 * Fills a column of allies and one of enemies from the data of the running battle, and repeats
 * this on a schedule until the panel is closed or the battle ends. Each update goes through
 * FillSide, which filters and sorts the players, to InitPlayerRow, which writes one row. Rows
 * belong to a rank and not to a player, so a refresh has to overwrite what the previous player
 * left.
 */
using Keel;
using Orvanta.Common.Battle;
using Ostrel.Rules.Catalogue;

namespace Ostrel.Client.Battle;

/// <summary>The scoreboard of a match. It takes no touches, so the player fights on while it shows.</summary>
[Single]
public sealed class BattleSituationPanel : Component
{
    private const float SunkAlpha = 0.35f;

    public Node Allies = null!,
        Enemies = null!;
    public Template Row = null!;

    /// <summary>
    /// Team number by player id, read once on creation. A player who is not in it counts as team 0,
    /// which hides the team mark.
    /// </summary>
    private Dictionary<long, int> _teams = [];

    /// <summary>Ships afloat come first, then by sinkings, then by damage.</summary>
    public static IEnumerable<PlayerBattleData> SortPlayerSituation(IEnumerable<PlayerBattleData> players) =>
        players.OrderBy(static p => p.ShipData.IsSunk).ThenByDescending(static p => p.Sinks).ThenByDescending(static p => p.OutputDamage);

    public void UpdatePlayerSituation()
    {
        if (BattleManager.Current.IsBattleEnd)
            Cancel();
        FillSide(Allies, isAlly: true);
        FillSide(Enemies, isAlly: false);
    }

    public void Cancel() => Node.Destroy();

    protected override void OnCreated()
    {
        // Must come before the first update, which reads the numbers. Without match data an empty
        // list is passed.
        _teams = MatchRoster.GetPlayerTeamNumbers(OnlineManager.ShareManager().BattleData?.GameGo?.MatchedPlayers ?? []);
        this.Observe(PVPBattleController.CloseBattleSituationPanel, Cancel);
        UpdatePlayerSituation();
        Schedule(UpdatePlayerSituation, after: 1, every: 1);
    }

    private void FillSide(Node side, bool isAlly)
    {
        BattleManager battle = BattleManager.Current;
        // The comparison groups from the left: whether the player is on my side, then whether that
        // is the side wanted. For the enemy column an enemy gives false == false and passes.
        IEnumerable<PlayerBattleData> players = battle.PlayerBattleDatas.Values.Where(player =>
            player.Alliance == battle.GetMyAlliance() == isAlly
        );
        // With 3 rows present and 5 players, the first three rows are reused and two are spawned.
        foreach ((int index, PlayerBattleData player) in SortPlayerSituation(players).Index())
            InitPlayerRow(index < side.Children.Count ? side.Children[index] : Row.Spawn(side), player, isAlly);
    }

    private void InitPlayerRow(Node row, PlayerBattleData player, bool isAlly)
    {
        int team = _teams.GetValueOrDefault(player.OwnerPlayerId);
        // Full alpha is set explicitly because the row may have shown a sunk ship before.
        row.Need<Widget>().Alpha = player.ShipData.IsSunk ? SunkAlpha : 1;
        row.Child("Own")!.Active = player.OwnerPlayerId == BattleManager.Current.LocalPlayerId;
        row.Part<NamePlate>("Player").Show(player.PlayerName, player.PlayerVipLevel, league: 0);
        row.Child("Team")!.Active = team > 0;
        row.Part<Label>("Number").Text = team.ToString();
        row.Part<Numerals>("Damage").Show(player.OutputDamage);
        row.Part<Numerals>("Kill").Show(player.Sinks);
        // For a ship id without catalogue data the name and score above are still written, but
        // plate, type, grade and ship name stay as they were.
        if (GameDataManager.ShareManager.GetShipProto(player.ShipData.PiShipId) is not ShipProto type)
            return;
        Sprite plate = row.Part<Sprite>("Plate");
        (plate.Name, plate.Color) = (ShipSymbols.PlateOf(isAlly), ShipSymbols.ColorOf(isAlly));
        row.Part<Sprite>("Type").Name = ShipSymbols.Of(GameShip.TypeOf(type.ShipType));
        GameUtil.SetShipGrageSprite(row.Part<Sprite>("Grade"), type, restrict: false);
        Label name = row.Part<Label>("Ship");
        (name.Key, name.Color) = (type.NameKey, Engine.Assets.Style.Color(type.CanBuyByDiamond ? "premium" : "text"));
    }
}
