/*
 * Keeps count of a carrier's spare planes by type, and holds the anti-aircraft guns by size. Both
 * tables are emptied and refilled from the ship's current properties, so those must be set before
 * the init methods run. Afterwards supplying draws the garage down, and a type or size without an
 * entry reads as 0 planes or null guns.
 */
using static Orvanta.Common.Battle.ShipPropertyId;

namespace Orvanta.Common.Battle;

/// <summary>The carrier's planes below deck, and the guns against those of others.</summary>
public sealed partial class PlayerShipData
{
    public Dictionary<PlaneType, int> PlanesInGarage { get; } = [];

    /// <summary>One entry for each size of anti-aircraft gun that the ship carries.</summary>
    public Dictionary<AntiGunType, AntiGunData> AntiGunDatas { get; } = [];

    /// <summary>
    /// The cast drops any fraction, so a property of 4.9 gives teams of 4.
    /// </summary>
    public int TeamPlanes => (int)GetProertyValue(AirplaneTeamSize);

    /// <summary>Puts the teams that are not on deck into the garage; fighters have none there.</summary>
    public void InitPlaneInGarages()
    {
        PlanesInGarage.Clear();
        if ((int)GetBattlePropertyVal(AirplaneTeamSize) == 0)
            return;
        InitPlaneInGarage(PlaneType.Bomber, BplaneTeams, AirplaneArrayBomber);
        InitPlaneInGarage(PlaneType.Torpedo, TplaneTeams, AirplaneArrayTorpedo);
    }

    public int GetPlanesFromGarage(PlaneType type) => PlanesInGarage.GetValueOrDefault(type);

    /// <returns>The planes taken out, at most as many as wanted.</returns>
    public int SupplyPlanesFromGarage(PlaneType type, int wanted)
    {
        if (!PlanesInGarage.TryGetValue(type, out int waiting))
            return 0;
        // Taking no more than is waiting keeps the count from falling below zero: with 5 waiting
        // and 8 wanted, 5 are taken and 0 stay.
        int taken = Math.Min(waiting, wanted);
        PlanesInGarage[type] = waiting - taken;
        Rules.Trace?.DebugFormat("playerId:{0} supply {1} plane supplycnt:{2} garage:{3}", OwnerPlayerId, type, taken, waiting - taken);
        return taken;
    }

    public AntiGunData? GetAntiGunDataByType(AntiGunType size) => AntiGunDatas.GetValueOrDefault(size);

    public AntiGunData? GetAntiGunByActType(BattleAttackType attack) =>
        GetAntiGunDataByType(
            attack switch
            {
                BattleAttackType.s_antiaircraft_gun => AntiGunType.SmallAntiGun,
                BattleAttackType.m_antiaircraft_gun => AntiGunType.MedianAntiGun,
                BattleAttackType.l_antiaircraft_gun => AntiGunType.LargeAntiGun,
                _ => AntiGunType.None,
            }
        );

    private void InitAntiGunDatas()
    {
        AntiGunDatas.Clear();
        if (GetProertyValue(AntigunCount) <= 0)
            return;
        foreach (AntiGunType size in Enum.GetValues<AntiGunType>())
        {
            // The pattern also fails on null, so a size gets an entry only when its guns exist and
            // have a range above 0.
            if (AntiGunData.CreateAntiGunData(size, this) is { Range: > 0 } guns)
                AntiGunDatas[size] = guns;
        }
    }

    private void InitPlaneInGarage(PlaneType type, long teamsId, long onDeckId)
    {
        int teams = (int)GetProertyValue(teamsId);
        if (teams < 1)
            return;
        int onDeck = (int)GetProertyValue(onDeckId);
        // Whole teams are counted, then turned into planes: 3 teams of 4 with 1 on deck leave 4 *
        // (3 - 1) = 8.
        PlanesInGarage[type] = TeamPlanes * (teams - onDeck);
        Rules.Trace?.InfoFormat(
            "player:{0} type:{1} preAlloc:{2} garages:{3} teamsize：{4} total:{5}",
            OwnerPlayerId,
            type,
            onDeck,
            PlanesInGarage[type],
            TeamPlanes,
            teams
        );
    }
}
