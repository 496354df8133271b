using Orvanta.Common.Net.Service;
using Orvanta.Common.proto;
using Ostrel.Server.Battles;
using Ostrel.Server.Crew;
using Ostrel.Server.Gear;
using Ostrel.Server.Mail;
using Ostrel.Server.Packages;
using Ostrel.Server.Players;
using Ostrel.Server.Seasons;
using Ostrel.Server.Ships;
using Ostrel.Server.Shop;
using Ostrel.Server.Social;
using Ostrel.Server.Store;
using Ostrel.Server.Tables;
using Ostrel.Server.Tasks;

namespace Ostrel.Server.World;

/// <summary>
/// Where players' requests are carried out: one after the other, each on the stored state, with what it pushes to players
/// sent once all is saved and before the reply. Its offices are the rules that many requests need.
/// </summary>
public sealed class GameWorld
{
    private readonly GameStore _store;

    public GameWorld(GameStore store, GameTables tables, ServerClock clock, Random random)
    {
        (_store, Tables, Clock, Random) = (store, tables, clock, random);
        Calendar = new Calendar(clock, Util.ParseDuration(tables.Options["day_refresh_offset"] ?? ""));
        Words = new WordFilter(tables.Read("SelectForbiddenWords", row => row.GetString("word")!));
        People = new People(this);
        Vip = new Vip(this);
        Fuel = new FuelTank(this);
        Harbour = new Harbour(this);
        Crew = new CrewOffice(this);
        Workshop = new Workshop(this);
        Grants = new Grants(this);
        Packages = new PackageOffice(this);
        Shop = new ShopOffice(this);
        BattleDay = new BattleDay(this);
        SeasonPasses = new SeasonPassOffice(this);
        Tasks = new TaskOffice(this);
        Post = new PostOffice(this);
        Achievements = new AchievementOffice(this);
    }

    public GameTables Tables { get; }

    /// <summary>The sessions of all who are logged in.</summary>
    public OnlinePlayers Online { get; } = new();

    public ServerClock Clock { get; }

    public Calendar Calendar { get; }

    public Random Random { get; }

    public WordFilter Words { get; }

    public People People { get; }

    public Vip Vip { get; }

    public FuelTank Fuel { get; }

    public Harbour Harbour { get; }

    public CrewOffice Crew { get; }

    public Workshop Workshop { get; }

    public Grants Grants { get; }

    public PackageOffice Packages { get; }

    public ShopOffice Shop { get; }

    public BattleDay BattleDay { get; }

    public SeasonPassOffice SeasonPasses { get; }

    public TaskOffice Tasks { get; }

    public AchievementOffice Achievements { get; }

    public PostOffice Post { get; }

    /// <summary>Carries out a caller's request and makes the reply. A refusal becomes a reply that tells it.</summary>
    public T Serve<T>(Session caller, Func<Player, T> request)
    {
        try
        {
            return Do(caller.PlayerId, request);
        }
        catch (Refusal refusal)
        {
            return Replies.Refusing<T>(refusal.Message);
        }
    }

    /// <summary>A request whose reply only tells that it was carried out.</summary>
    public SimpleResponse Serve(Session caller, Action<Player> request) =>
        Serve(
            caller,
            player =>
            {
                request(player);
                return new SimpleResponse { Success = true };
            }
        );

    /// <summary>A player's link has closed.</summary>
    public void Leave(long playerId) => _store.Forget(playerId);

    /// <summary>Tells tasks and achievements what a player did.</summary>
    /// <param name="isTotal">The amount is what he has in all, not what comes to it.</param>
    public void Count(Player player, Deed deed, long amount = 1, bool isTotal = false)
    {
        Tasks.Count(player, deed, amount, isTotal);
        if (!isTotal)
            Achievements.Count(player, deed, amount);
    }

    /// <summary>Does something with a player that nobody asked for over his connection.</summary>
    public T Do<T>(long playerId, Func<Player, T> request) =>
        _store.Do(work =>
        {
            var party = new Party(this, work);
            T reply = request(party[playerId]);
            party.Finish();
            // The reply is encoded later, when others may be changing the records that it was made of.
            return reply is WireMessage message ? (T)Protobuf.Deserialize(message.ToBytes(), typeof(T)) : reply;
        });
}
