using System.Numerics;
using System.Runtime.CompilerServices;
using Hawser;
using Keel;
using Orvanta.Common.proto;
using Ostrel.Client.App;
using Ostrel.Client.Battle;
using Ostrel.Client.Tests.Data;

namespace Ostrel.Client.Tests;

/// <summary>A skirmish without window or server: the real battle scene, a seeded random source, and a clock that frames move.</summary>
public sealed class TestBattle : IDisposable
{
    /// <summary>Has neither land nor borders.</summary>
    public const string OpenSea = "OpenSea";

    private readonly TestGame _game = new();

    /// <summary>The player's ship at the origin of the open sea, heading north, and enemies who lie still.</summary>
    public TestBattle(string own, params SkirmishShip[] enemies)
        : this(new SkirmishSetup(OpenSea, [new(own, Vector3.Zero)], enemies) { RobotsThink = false }) { }

    public TestBattle(SkirmishSetup setup, int seed = 1)
        : this() => Start(setup, seed);

    /// <summary>No battle yet: <c>Start</c> loads one.</summary>
    public TestBattle()
    {
        Engine.Assets.Files.AddFolder(ContentFolder.Find());
        Engine.Assets.Files.AddFolder(Path.Combine(BuiltTables.Folder, "sounds"), "sounds/");
        var clock = new EngineClock(Engine);
        Timeout.Lasting = new Timeout(clock);
        Util.Clock = new ZonedClock(clock);
        LanguageManager.Instance.Load();
        LanguageManager.Instance.SwitchLanguage("English");
        GameSoundManager.Instance = new GameSoundManager(Engine, new SoundScene(), ClientConfig.GetValue, Timeout.Lasting, new Random(1));
        new Node("Main thread").Add<MainThread>();
        Engine.Assets.Template("LoadingScreen")!.Spawn();
    }

    public Engine Engine => _game.Engine;

    public CaughtLog Logged => _game.Logged;

    public BattleManager Manager => Engine.Singles.Need<BattleManager>();

    public Skirmish Skirmish => Engine.Singles.Need<Skirmish>();

    public GameShip Own => Manager.GetGameShip(TestGame.PlayerId)!;

    /// <summary>The first enemy that is still there.</summary>
    public GameShip Enemy => Manager.GetAllShips().First(static ship => !ship.isAlliance);

    /// <summary>Leaves the battle for another one.</summary>
    public void Start(SkirmishSetup setup, int seed = 1)
    {
        setup.Prepare();
        Load(setup.Map, seed);
    }

    /// <summary>Loads a map and the battle that was prepared for it.</summary>
    public void Load(string map, int seed)
    {
        Engine.Random = Util.Random = new Random(seed);
        Engine.Scenes.Load(map);
        SceneLoad screen = Engine.Scenes.Load(SceneLoader.Game, added: true);
        PlayUntil(() => screen.IsDone && GameShip.playerShip is not null, seconds: 1);
    }

    public void Play(double seconds, double frameLength = 1.0 / 60) => Engine.Play(seconds, frameLength);

    /// <summary>Returns the seconds of game time that it took.</summary>
    public double PlayUntil(Func<bool> condition, double seconds = 60, [CallerArgumentExpression(nameof(condition))] string what = "")
    {
        double start = Engine.Time.RealNow;
        while (!condition())
        {
            Assert.True(Engine.Time.RealNow - start < seconds, $"Gave up after {seconds} s on {what}");
            Engine.Play(0.02, frameLength: 0.02);
        }
        return Engine.Time.RealNow - start;
    }

    /// <summary>Takes the helm from player and robot, so that a test can set rudder and gear itself.</summary>
    public static ShipPhysics TakeHelm(GameShip ship)
    {
        foreach (ShipControl control in ship.Node.Components.OfType<ShipControl>())
            control.Enabled = false;
        return ship.Physics;
    }

    /// <summary>Reports that a ship's shell has struck another one.</summary>
    public static void ReportHit(BattleManager battle, long attacker, long victim) =>
        battle.Reports.Send(
            HawserPacket.Packet.UnderAttack,
            new UnderAttackPacket
            {
                AttackPlayerId = attacker,
                UnderAttackPlayerId = victim,
                AttackType = BattleAttackType.he_gun,
                Body = BattleShipBodyType.normalBody,
                Data = { 0, 0 },
            }
        );

    public void Dispose() => _game.Dispose();
}
