/*
 * Puts the ships of both sides into a campaign battle and answers questions about them. Scripts
 * and star conditions name a wave ship by her ShipId, the battle by a player id; CreateWaveShip
 * links the two in _playerIds, and the queries go through that link. Each ship is first registered
 * with the battle and then created. The player's side is placed at once, while a wave is a
 * sequence that the caller must run. Mines belong to a registered enemy who has no ship.
 */
using System.Numerics;
using Keel;
using Orvanta.Common.Battle;
using Orvanta.Common.proto;
using Ostrel.Client.Battle;
using Ostrel.Rules.Campaigns;

namespace Ostrel.Client.Campaigns;

/// <summary>Spawns the ships of a campaign battle, and finds them by the ids that scripts and star conditions know.</summary>
public sealed class MissionFleet(BattleManager battle, PVEManager.PVEBattleData run)
{
    private const long MineLayerId = BattleManager.MinefieldId;
    private const string MineLayerType = "Cachalot";
    private const float Clearance = 10,
        MineRadius = 2.1f;
    /// <summary>
    /// One place beyond the outermost escort on the negative side, which stands at -2.
    /// </summary>
    private const int FriendSlot = -3;

    /// <summary>
    /// From ShipId to player id, filled as ships are spawned. A missing entry means that the ship
    /// has not been spawned.
    /// </summary>
    private readonly Dictionary<long, long> _playerIds = [];
    /// <summary>
    /// Taken once from the whole battle, so enemies of later waves are counted from the start. Wave
    /// ships on the player's side are left out.
    /// </summary>
    private readonly BattleWaveShipData_t[] _enemies = [.. run.BattleNodeData.Ships.Where(static ship => ship.IsEnemy)];

    /// <summary>Wave ships that need not be sunk: the top bar and the count of enemies leave them out.</summary>
    public HashSet<long> SpecialEnmyShipsList { get; } = [];

    /// <summary>
    /// Goes by the players in the battle, so special enemies count too. It is also false before a
    /// wave has been spawned, which is why callers wait until CreateEnmyShips has run to its end
    /// before they ask.
    /// </summary>
    public bool HasEnemiesAfloat
    {
        get
        {
            foreach (PlayerBattleData player in battle.PlayerBattleDatas.Values)
                if (player.Alliance == BattleManager.EnemiesCamp && !player.ShipData.IsSunk)
                    return true;
            return false;
        }
    }

    /// <summary>Special ones included.</summary>
    public int EnemiesSunk => _enemies.Count(ship => IsAiShipDead(ship.ShipId));

    /// <summary>The enemies that count, in all waves, and how many of them have sunk.</summary>
    public (int Sunk, int All) GetPveInfo()
    {
        (int sunk, int all) = (0, 0);
        // With five enemies, one of them special, and two of the others sunk, this gives (2, 4).
        // Enemies not yet spawned count in All.
        foreach (BattleWaveShipData_t ship in _enemies)
            if (!SpecialEnmyShipsList.Contains(ship.ShipId))
                (sunk, all) = (sunk + (IsAiShipDead(ship.ShipId) ? 1 : 0), all + 1);
        return (sunk, all);
    }

    /// <summary>Null before she is spawned, and once her wreck is gone.</summary>
    public GameShip? GetEnmyGameShip(long shipId) => _playerIds.TryGetValue(shipId, out long id) ? battle.GetGameShip(id) : null;

    /// <summary>
    /// False for a ship that has not been spawned, so a goal to sink her stays open until she has
    /// come and gone down.
    /// </summary>
    public bool IsAiShipDead(long shipId) => _playerIds.TryGetValue(shipId, out long id) && battle.PlayerBattleDatas[id].ShipData.IsSunk;

    /// <summary>
    /// The question comes with a player id but the list holds ShipIds, so each special enemy is
    /// taken through _playerIds for the comparison.
    /// </summary>
    public bool IsSpecialEnmyShip(long playerId) =>
        playerId == MineLayerId
        || _enemies.Any(ship => SpecialEnmyShipsList.Contains(ship.ShipId) && _playerIds.GetValueOrDefault(ship.ShipId) == playerId);

    /// <summary>The flagship, her escorts and the friend's ship, in line abreast.</summary>
    public void CreatePlayerShips()
    {
        PlayerInfo? player = UserData.Instance.Info;
        Place(battle.LocalPlayerId, player, run.SelectedFlagShip, slot: 0);
        // The order of the list decides the places: the first escort stands at 1, the second at
        // -2. Zip stops at the shorter side, so no more than four are placed.
        foreach ((long type, int slot) in run.FrigatesIdList.Zip([1, -2, -1, 2]))
            Place(run.GetUniquePlayerId(), player, UserData.Instance.GetShipByProto(type), slot);
        if (run.FriendShip is { } friend)
            Place(friend.playerinfo.Id, friend.playerinfo, friend.PlayerShip, FriendSlot);
    }

    /// <summary>One ship after each wait, so that no frame has to build them all.</summary>
    public IEnumerable<Wait> CreateEnmyShips(BattleWaveData_t wave, Wait between)
    {
        foreach (BattleWaveShipData_t ship in wave.BattleWaveShips)
        {
            // Asked again before each ship, because the battle can end during the wait.
            if (battle.IsBattleEnd)
                yield break;
            CreateWaveShip(ship);
            yield return between;
        }
    }

    /// <summary>Mines need an owner for their damage: an enemy without a ship, who counts as sunk.</summary>
    public void LayMines(IEnumerable<Vector3> places, float damage)
    {
        // The owner is registered by the first call only; later calls use the same one again.
        if (!battle.PlayerBattleDatas.ContainsKey(MineLayerId))
        {
            PlayerShip ship = RobotShips.CreateRobotPlayerShip(GameDataManager.ShareManager.GetShipProto(MineLayerType)!.ShipProtoId, []);
            Register(MineLayerId, "mission_minefield", "", BattleManager.EnemiesCamp, GameDataManager.ConstructBattlePlayerShip(ship));
        }
        PlayerShipData owner = battle.PlayerBattleDatas[MineLayerId].ShipData;
        // Without this, HasEnemiesAfloat would take the owner for an enemy still to be sunk, and a
        // wave would not end.
        owner.Durability = 0;
        // The rules ignore the mines of a ship that sank more than a minute ago.
        battle.PlayerBattleDatas[MineLayerId].SunkAt = battle.Rules.Now.AddYears(1);
        // The damage is set on the shared owner and not on the single mine.
        owner.SetProperty(ShipPropertyId.MineDamage, damage);
        owner.SetProperty(ShipPropertyId.MineDamageDeviation, 0);
        foreach (Vector3 place in places)
            HWCreater.Create(
                ProjectileKind.Mine,
                new SyncLaunchData_t
                {
                    ownerId = MineLayerId,
                    position = place,
                    rotation = Quaternion.Identity,
                    colliderRadius = MineRadius,
                    explodeRadius = MineRadius,
                    prepareTime = 0.1f,
                }
            );
    }

    private void Place(long playerId, PlayerInfo? owner, PlayerShip? ship, int slot)
    {
        // Checked before anything is registered, so a missing ship leaves no entry without a ship
        // in the battle.
        if (ship is null)
        {
            Log.Default.ErrorFormat("Player {0} has no ship for the campaign battle", playerId);
            return;
        }
        CampaignBattleNodeData_t node = run.BattleNodeData;
        Quaternion heading = Angles.ToRotation(0, node.Angle);
        // The radius is both the offset from the given location and the gap between ships. At
        // location (100, 0, 50) with radius 10 the flagship lies at (90, 0, 40), and slot -2 is 20
        // to her negative side, turned by the heading.
        var flagship = new Vector3(node.LocationX - node.Radius, node.LocationY, node.LocationZ - node.Radius);
        Register(playerId, owner?.Name, owner?.Nation, BattleManager.AlliesCamp, GameDataManager.ConstructBattlePlayerShip(ship));
        battle.CreateShip(playerId, ship.PiShipId, flagship + Vector3.Transform(Vector3.UnitX * (slot * node.Radius), heading), heading);
    }

    private void CreateWaveShip(BattleWaveShipData_t ship)
    {
        // The wave goes on without a ship whose robot can't be read. She gets no player id, so the
        // queries treat her as not spawned.
        if (RobotShips.ReadRobotShip(ship.RobotShipId) is not { } robot)
            return;
        long playerId = _playerIds[ship.ShipId] = run.GetUniquePlayerId();
        // Stored under the player id, because that is what Mission.OnShipSunk is told when she
        // sinks.
        if (run.ShipRewards.TryGetValue(ship.ShipId, out PlayerItems? carried))
            run.CarryBoxShipDic[playerId] = carried.Items.Sum(static item => item.Value);
        string nation = ItemManager.ShipNationDictionary.GetValueOrDefault(ship.NationId)?.KeyName ?? "Pirate";
        Register(playerId, ship.Name, nation, ship.IsEnemy ? BattleManager.EnemiesCamp : BattleManager.AlliesCamp, robot.BattlePlayerShip);

        var at = new Vector3(ship.LocationX + Scatter(ship.Radius), ship.LocationY, ship.LocationZ + Scatter(ship.Radius));
        if (GameShip.playerShip is { } own && Vector3.Distance(own.Node.Position, at) <= Clearance)
            at.X += Clearance;
        battle.CreateShip(playerId, robot.PiShipId, at, Angles.ToRotation(0, ship.Angle), ship.Model);
    }

    /// <summary>
    /// A whole number from -radius to radius, cut towards zero: with radius 5 a draw of 0.95 gives
    /// 4.5 and so 4. Radius 0 gives 0.
    /// </summary>
    private long Scatter(long radius) => (long)((battle.Engine.Random.NextDouble() - 0.5) * radius * 2);

    /// <summary>
    /// After this the player has an entry in the battle's PlayerBattleDatas, which LayMines reads
    /// straight away. It therefore comes before the ship is created.
    /// </summary>
    private void Register(long playerId, string? name, string? nation, long camp, BattlePlayerShip ship) =>
        battle.AddBattleReportItem(
            new BattleReportItem
            {
                PlayerId = playerId,
                Name = name,
                Nation = nation,
                Alliance = camp,
                BattlePlayerShip = ship,
            }
        );
}
