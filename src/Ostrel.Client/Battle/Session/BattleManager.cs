using System.Numerics;
using Hawser;
using Keel;
using Orvanta.Common.Battle;
using Orvanta.Common.proto;

namespace Ostrel.Client.Battle;

/// <summary>
/// The running battle: who takes part, their ships and live data, the clock, and the results that the server or the local rules
/// decide. It knows no screen: the HUD, effects and scripts listen to its signals.
/// </summary>
[Single]
public sealed partial class BattleManager : Component
{
    public const long AlliesCamp = 1,
        EnemiesCamp = 2;

    /// <summary>The player who owns the mines that a script has laid. He has no ship.</summary>
    public const long MinefieldId = 0;

    /// <summary>Who has sunk a ship while the link was lost.</summary>
    public const long UnknownId = 0;

    private readonly List<GameShip> _ships = [];

    public enum BattleMode
    {
        PVP = 0,
        PVE = 1,
        BATTLE_TUTORIAL = 2,

        /// <summary>A match against robots without a server, for tests, tours and balancing.</summary>
        Skirmish = 3,
        Unknown = 10,
    }

    public enum AIType
    {
        Destroyer,
        Submarine,
        BeConvoyedShip,
        Carrier,
        Battleship,
        Cruiser,
        PVEDestroyer,
        PVESubmarine,
    }

    /// <summary>Null outside a battle scene.</summary>
    public static BattleManager? Instance => Engine.Current.Singles.Get<BattleManager>();

    /// <summary>For code that only runs in a battle.</summary>
    public static BattleManager Current => Engine.Current.Singles.Need<BattleManager>();

    /// <summary>The kind of the running or the next battle; set it before the scene loads.</summary>
    public static BattleMode Mode
    {
        get => BattleSession.Current.Mode;
        set
        {
            BattleSession.Current.Mode = value;
            if (value is BattleMode.PVE or BattleMode.BATTLE_TUTORIAL)
                IsAutoCombat = false;
        }
    }

    /// <summary>Two sides fight by the rules of a match: enemies must be spotted, and robots behave by their class.</summary>
    public static bool IsMatch => Mode is BattleMode.PVP or BattleMode.Skirmish;

    /// <summary>A robot drives the player's own ship.</summary>
    public static bool IsAutoCombat
    {
        get => BattleSession.Current.IsAutoCombat;
        set
        {
            BattleSession.Current.IsAutoCombat = value;
            GameShip.playerShip?.Node.Need<GameShipRemote>().Reorganize();
        }
    }

    public static int AutoCombatCount
    {
        get => BattleSession.Current.AutoCombatCount;
        set => BattleSession.Current.AutoCombatCount = value;
    }

    /// <summary>The player's medals by battle instance, for the result screens.</summary>
    public static Dictionary<long, List<BattleMedal>> BattleMedalsDictionary => BattleSession.Current.Medals;

    /// <summary>The id of the player at this machine.</summary>
    public long LocalPlayerId { get; private set; }

    /// <summary>Along x and z; zero on a sea without borders.</summary>
    public Vector2 MapSize { get; private set; }

    public BattleRules Rules { get; private set; } = null!;

    /// <summary>The local rules, until a match puts the relay in their place.</summary>
    public IBattleReports Reports { get; set; } = null!;

    /// <summary>The fight is open: robots drive and circles can be captured.</summary>
    public bool GamePrepareFinished { get; set; }

    /// <summary>The controls that the player's ship has: all gun ships count as destroyers.</summary>
    public GameShip.GameShipType ShipType { get; private set; }

    public string ShipKeyname { get; private set; } = "";

    public BattleScore Score { get; } = new();

    public List<BattleMedal> BattleMedals { get; } = [];

    /// <summary>A ship was spawned. Its data follows: see <see cref="GameShip.WhenLoaded"/>.</summary>
    public Signal<GameShip> ShipAdded { get; } = new();

    /// <summary>The player's own ship is at sea with its data.</summary>
    public Signal<GameShip> PlayerShipLoaded { get; } = new();

    /// <summary>The ship that the player's guns are locked on changed; null for none.</summary>
    public Signal<GameShip?> ShipLocked { get; } = new();

    internal GameShip? PlayerShip { get; private set; }

    /// <summary>In the order of spawning. Wrecks stay until they are gone. Do not change the list.</summary>
    public List<GameShip> GetAllShips() => _ships;

    public GameShip? GetGameShip(long playerId)
    {
        foreach (GameShip ship in _ships)
            if (ship.playerId == playerId && !ship.IsDestroyed)
                return ship;
        return null;
    }

    public void AddGameShip(GameShip ship)
    {
        if (_ships.Contains(ship))
            return;
        _ships.Add(ship);
        ShipAdded.Raise(ship);
    }

    public void RemoveGameShip(GameShip ship)
    {
        _ships.Remove(ship);
        if (PlayerShip == ship && ship.IsDestroyed)
            PlayerShip = null;
    }

    /// <summary>Spawns the ship of a registered player, driven by this client.</summary>
    /// <param name="model">The key name of another ship whose looks she has, or empty.</param>
    public void CreateShip(long playerId, long shipProtoId, Vector3 position, Quaternion rotation, string model = "")
    {
        if (GameDataManager.ShareManager.GetShipProto(shipProtoId) is { } type)
            HWCreater.CreateShip(
                model.Length > 0 ? ShipPrefab.PathOf(model) : type.AssetPath,
                persistent: true,
                position,
                rotation,
                playerId,
                LocalPlayerId
            );
        else
            Log.Default.ErrorFormat("unknown ship {0}", shipProtoId);
    }

    public void SetPlayerShipType(string keyname)
    {
        ShipKeyname = keyname;
        GameShip.GameShipType type = GameShip.TypeOf(GameDataManager.ShareManager.GetShipProto(keyname)?.ShipType);
        ShipType = type is GameShip.GameShipType.Submarine or GameShip.GameShipType.Carrier ? type : GameShip.GameShipType.Destroyer;
        GameScene.Instance?.InitSceneWithShip(ShipType);
    }

    /// <summary>Hands a ship to another client; false if the ship is not there.</summary>
    public bool SetShipController(long playerId, long controlledBy)
    {
        GameShip? ship = GetGameShip(playerId);
        ship?.Node.Need<GameShipRemote>().Reorganize(controlledBy);
        return ship is not null;
    }

    /// <summary>Puts a robot with that behaviour at the helm.</summary>
    public void ChangeShipAIType(GameShip ship, AIType type) => ship.SetDriver(ShipDriver.Robot, type);

    public void LockShip(GameShip? ship) => ShipLocked.Raise(ship);

    /// <summary>For good: the battle is over.</summary>
    public void HoldAllShips()
    {
        foreach (GameShip ship in _ships)
        {
            ship.HoldMove(this);
            ship.HoldFire(this);
        }
    }

    public void StopAllShipFireAndMove()
    {
        HoldAllShips();
        foreach (GameShip ship in _ships)
            if (!ship.isSunk)
                ship.Physics.IsFrozen = true;
    }

    public void SendAttackPackets(BattleAttack attack) => Reports.Send(HawserPacket.Packet.Attack, attack);

    public void SendDrivePackets(BattleDrive drive) => Reports.Send(HawserPacket.Packet.Drive, drive);

    /// <summary>The player gives up and returns to port, or to the campaign's chart.</summary>
    public void Leave()
    {
        if (PVPBattleController.Instance is { } match)
            match.Quit();
        else
        {
            IsBattleEnd = true;
            if (Mode == BattleMode.PVE)
                Campaigns.PVEManager.ReturnToChart();
            else
                GameManager.ShareManager().ReturnToPort();
        }
    }

    internal void OnPlayerShipLoaded(GameShip ship)
    {
        PlayerShip = ship;
        PlayerShipLoaded.Raise(ship);
    }

    protected override void OnCreated()
    {
        LocalPlayerId = HWManager.playerID = UserData.Instance.Info?.Id ?? 0;
        Rules = new BattleRules(GameTables.Rules, new ZonedClock(new ServerTime()) { Zone = Util.Clock.Zone }, Engine.Random);
        if (GameUtil.IsCurrentGameBattleScene())
            MapSize = GameDataManager.ShareManager.GetBattleMapRange(SceneLoader.loadedSceneName);
        var online = OnlineManager.ShareManager();
        online.BattleClock = LocalClockOffset;
        AtEnd(() => online.BattleClock = null);
        Reports = new LocalBattleRules(this);
        if (Mode is BattleMode.PVP or BattleMode.Unknown)
            return;
        Schedule(ProcessPVEBuff, after: 0, every: BuffTickSeconds);
        GamePrepareFinished = true;
        GameSoundManager.Instance.PlayRandomBattleBGM();
    }

    protected override void OnDestroyed() => Engine.Time.Scale = 1;

    public sealed class BattleScore
    {
        public long AllianceScore { get; set; }

        public long EnemyScore { get; set; }
    }

    /// <summary>Statuses and cool-downs run on the server's clock, whatever the device's shows.</summary>
    private sealed class ServerTime : TimeProvider
    {
        public override DateTimeOffset GetUtcNow() => DateTimeOffset.FromUnixTimeMilliseconds(OnlineManager.ServerNowTimestamp);
    }
}
