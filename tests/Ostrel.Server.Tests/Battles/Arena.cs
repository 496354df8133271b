using System.Collections.Concurrent;
using Orvanta.Common.proto;
using Ostrel.Server.Battles;
using Ostrel.Server.World;

namespace Ostrel.Server.Tests;

/// <summary>A server on which a test queues players and fights their matches. An error in its log fails the test.</summary>
public sealed class Arena : IDisposable
{
    public const long Regular = 1,
        Ladder = 2,
        Ranking = 3,
        Sprint = 5;

    private readonly List<Fighter> _fighters = [];
    private readonly IDisposable _log;

    public Arena(Func<ServerSettings, ServerSettings>? adjust = null)
    {
        _log = Log.RedirectTo(
            (type, text) =>
            {
                // What the test's own clients log when the server closes first.
                if (type == Log.LogType.Error && !text.Contains("no more connected") && !text.Contains("receive failed"))
                    Errors.Enqueue(text);
            }
        );
        Server = new TestServer(adjust);
    }

    public TestServer Server { get; }
    public GameWorld World => Server.Server.World;
    public ConcurrentQueue<string> Errors { get; } = [];

    /// <summary>What a ladder battle costs.</summary>
    public long LadderFuel => World.Get<MatchTables>().Modes[Ladder].Fuel;

    /// <summary>A player of a high rank who goes out with a ship of that type.</summary>
    public TestPlayer Veteran(string account, string ship) => Promote(Server.LogIn(account), ship);

    /// <summary>For who is there already. A second login would end his first link, and with it his invitations, at some time.</summary>
    public TestPlayer Promote(TestPlayer player, string ship)
    {
        Tools.Veteran.Promote(World, player.Id);
        Change(
            player,
            (owner, _) =>
            {
                Rules.Catalogue.ShipProto type = World.Tables.Catalogue.ShipsById[Server.Id(ship)];
                PlayerShip handed = World.Harbour.Hand(owner, type);
                foreach (int seat in World.Crew.FreeStations(handed))
                    World.Crew.Assign(owner, World.Crew.CallUp(owner, type.NationId, type.SailorStaions[seat]), handed, seat);
                World.Harbour.Equip(owner, handed.Id);
            }
        );
        return player;
    }

    /// <summary>Changes a player and his equipped ship in the store.</summary>
    public void Change(TestPlayer player, Action<Player, PlayerShip> change) =>
        World.Do(
            player.Id,
            owner =>
            {
                change(owner, owner.OwnShip(owner.Info.PlayerShipId));
                return true;
            }
        );

    public PlayerShip ShipOf(TestPlayer player) => World.Do(player.Id, owner => owner.OwnShip(owner.Info.PlayerShipId));

    public long FuelOf(TestPlayer player) =>
        World.Do(player.Id, owner => owner.Get<PlayerFuel>() is var fuel ? fuel.Value + fuel.Bonus : 0);

    public Match? MatchOf(TestPlayer player) => World.Get<Matches>().Of(player.Id);

    public GameQueueResponse Queue(TestPlayer player, long mode = Ladder) =>
        player.Call<GameQueueResponse>("Game.Queue", new GameQueueRequest { ModeId = mode, PlayerShipId = ShipOf(player).Id });

    /// <summary>Queues the players together, and returns them with their invitations.</summary>
    public Fighter[] Invite(long mode, params TestPlayer[] players)
    {
        foreach (TestPlayer player in players)
            Assert.Null(Queue(player, mode).Error);
        Pass(0.4);
        Fighter[] invited = Array.ConvertAll(players, player => new Fighter(player, player.Push<GameGo>()));
        _fighters.AddRange(invited);
        return invited;
    }

    /// <summary>The same, up to the open fight. The first player runs the robots.</summary>
    public Fighter[] Fight(long mode, params TestPlayer[] players)
    {
        Fighter[] fighters = Invite(mode, players);
        Array.ForEach(fighters, fighter => fighter.Join());
        Pass(7);
        return fighters;
    }

    /// <summary>Lets all ships that a client runs meet in the middle of the map, where they can hit each other.</summary>
    public void Meet(Fighter host)
    {
        Pass(70);
        host.Ships.Ships.ForEach(ship => host.SailTo(1000, 1000, ship.PlayerId));
        host.Sync();
    }

    /// <summary>Moves the server's clock while the connected clients keep pinging.</summary>
    public void Pass(double seconds)
    {
        for (; seconds > 0; seconds -= 0.2)
        {
            _fighters.ForEach(fighter => fighter.Sync());
            Server.Time.Advance(TimeSpan.FromSeconds(Math.Min(seconds, 0.2)));
        }
    }

    /// <summary>Lets the decided match be booked.</summary>
    public BattleSummarize Summary(Fighter fighter)
    {
        Pass(1.6);
        return fighter.Player.Push<BattleSummarize>();
    }

    public void Dispose()
    {
        _fighters.ForEach(fighter => fighter.Dispose());
        Server.Dispose();
        _log.Dispose();
        Assert.Empty(Errors);
    }
}
