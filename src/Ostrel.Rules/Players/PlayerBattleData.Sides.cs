namespace Orvanta.Common.Battle;

/// <summary>How this player's side and the others stand. Ship types are family ids; 0 stands for any.</summary>
public sealed partial class PlayerBattleData
{
    internal const long Carrier = 32;

    public bool IsAlly(PlayerBattleData other) => other.Alliance == Alliance;

    public PlayerBattleData? FindPlayer(long playerId) => AllChannelPlayers.FirstOrDefault(player => player.OwnerPlayerId == playerId);

    /// <summary>The ships of the own side that are afloat, this one included.</summary>
    public int GetAliveAlliances(List<long>? shipTypes = null) => CountAfloat(IsAlly, shipTypes);

    public int GetAliveEnemys(List<long>? shipTypes = null) => CountAfloat(player => !IsAlly(player), shipTypes);

    public bool IsAllianceOwnShip(long type) =>
        type == 0 || AllChannelPlayers.Any(p => p.OwnerPlayerId != OwnerPlayerId && IsAlly(p) && p.ShipData.ShipType == type);

    public bool IsEnemyOwnShip(long type) => type != 0 && AllChannelPlayers.Any(p => !IsAlly(p) && p.ShipData.ShipType == type);

    public bool IsAliveEnemyOwnShip(long type) => type != 0 && AliveEnemies.Any(p => p.ShipData.ShipType == type);

    /// <summary>Also true when no enemy is left.</summary>
    public bool IsAliveEnemyOnlyOwnShip(long type) => type == 0 || AliveEnemies.All(p => p.ShipData.ShipType == type);

    /// <summary>0 when no enemy carrier is afloat.</summary>
    public long GetEnemyAliveCarrierMaxLevel() => LevelsOfCarriers(AliveEnemies).DefaultIfEmpty().Max();

    /// <summary>Of the own side's carriers, sunk ones too; 0 without any.</summary>
    public long GetAllianceCarrierMinLevel() =>
        LevelsOfCarriers(AllChannelPlayers.Where(IsAlly)).Where(level => level != 0).DefaultIfEmpty().Min();

    private IEnumerable<PlayerBattleData> AliveEnemies => AllChannelPlayers.Where(p => !IsAlly(p) && !p.ShipData.IsSunk);

    private static IEnumerable<long> LevelsOfCarriers(IEnumerable<PlayerBattleData> players) =>
        players.Where(p => p.ShipData.ShipType == Carrier).Select(p => p.ShipData.PiShipLevel);

    private int CountAfloat(Func<PlayerBattleData, bool> isMeant, List<long>? shipTypes)
    {
        int count = 0;
        foreach (PlayerBattleData player in AllChannelPlayers)
        {
            if (player.ShipData.IsSunk || !isMeant(player))
                continue;
            count++;
            shipTypes?.Add(player.ShipData.ShipType);
        }
        return count;
    }
}
