using Orvanta.Common.Net;
using Orvanta.Common.Net.Service;
using Orvanta.Common.proto;
using Ostrel.Server.Crew;
using Ostrel.Server.Mail;
using Ostrel.Server.Players;
using Ostrel.Server.Ships;
using Ostrel.Server.Store;
using Ostrel.Server.Tables;
using Ostrel.Server.Tasks;

namespace Ostrel.Server.World;

/// <summary>
/// Where players' requests are carried out: one after the other, each on the stored state, with what it pushes to players
/// sent once all is saved and before the reply. Its offices hold the rules, and are found by type.
/// </summary>
public sealed class GameWorld
{
    private readonly GameStore _store;
    private readonly Offices _offices;

    /// <summary>Requests that push to other players. Without a limit one client could overflow the others' send queues.</summary>
    private readonly RateLimit<long> _reachingOthers = new(burst: 100, TimeSpan.FromMilliseconds(100), TimeProvider.System);

    public GameWorld(ServerSettings settings, GameStore store, GameTables tables, ZonedClock clock)
    {
        _store = store;
        Tables = tables;
        Clock = clock;
        Random = settings.Random;
        Calendar = new Calendar(clock, Util.ParseDuration(tables.Options["day_refresh_offset"] ?? ""));
        _offices = new Offices(this, settings, store, tables, Calendar);
        store.StaysInMemory = owner => Online.Find(owner) is not null;
    }

    public GameTables Tables { get; }

    /// <summary>The sessions of all who are logged in.</summary>
    public OnlinePlayers Online { get; } = new();

    public ZonedClock Clock { get; }

    public Calendar Calendar { get; }

    public Random Random { get; }

    // Short forms for the offices that most features use.
    public People People => Get<People>();

    public Vip Vip => Get<Vip>();

    public Harbour Harbour => Get<Harbour>();

    public CrewOffice Crew => Get<CrewOffice>();

    public Grants Grants => Get<Grants>();

    public PostOffice Post => Get<PostOffice>();

    private Receipts Receipts => field ??= Get<Receipts>();

    private IGoalCounter[] GoalCounters => field ??= All<IGoalCounter>();

    /// <summary>
    /// This server's one instance of a class, made on first use. Its constructor may take the world, the settings, the tables,
    /// the store, the calendar and other offices.
    /// </summary>
    public T Get<T>()
        where T : class => (T)_offices.Get(typeof(T));

    /// <summary>The instances of all classes that implement an interface.</summary>
    public T[] All<T>() => [.. All(typeof(T).IsAssignableFrom).Cast<T>()];

    internal object[] All(Func<Type, bool> matches) => _offices.All(matches);

    /// <summary>Carries out a caller's request and makes the reply. A refusal becomes a reply with its reason.</summary>
    /// <remarks>A number that overflows, or an embedded message that cannot be decoded, is refused as invalid input.</remarks>
    public T Serve<T>(Session caller, Func<Player, T> request)
    {
        try
        {
            return Do(caller, request);
        }
        catch (Refusal refusal)
        {
            return Replies.Refusing<T>(refusal.Message);
        }
        catch (Exception nonsense) when (nonsense is OverflowException or ProtoException)
        {
            return Replies.Refusing<T>(Constants.InvalidInputParameter);
        }
    }

    /// <summary>A request whose reply only says that it was carried out.</summary>
    public SimpleResponse Serve(Session caller, Action<Player> request) =>
        Serve(
            caller,
            player =>
            {
                request(player);
                return new SimpleResponse { Success = true };
            }
        );

    /// <summary>
    /// Carries out a caller's request, as <see cref="Serve{T}(Session, Func{Player, T})"/> does, but leaves it to the service to say why it was
    /// refused. One that comes again, since its reply was lost with the link, gets the same reply.
    /// </summary>
    /// <exception cref="Refusal">Nothing was done.</exception>
    public T Do<T>(Session caller, Func<Player, T> request)
    {
        List<Action<Transaction>> reports = [];
        return Do(
            transaction =>
            {
                // A request that was on its way when the player came back over another link: it comes again there.
                if (Online.Find(caller.PlayerId) is { } current && current != caller)
                    throw new Refusal(Constants.DuplicateConnection);
                if (Receipts.Find(caller) is { Reply: T given } receipt)
                {
                    receipt.Reports.ForEach(report => report(transaction));
                    return given;
                }
                reports = transaction.Reports;
                T reply = request(transaction[caller.PlayerId]);
                return !transaction.PushesBeyond(caller.PlayerId) || _reachingOthers.TryTake(caller.PlayerId)
                    ? reply
                    : throw new Refusal(Constants.MessageIntervalLimited);
            },
            changed: reply => Receipts.Keep(caller, reply!, reports)
        );
    }

    /// <summary>A player's link has closed.</summary>
    public void Leave(long playerId) => _store.Forget(playerId);

    /// <summary>Counts what a player did for tasks, events and achievements.</summary>
    /// <param name="isTotal">The amount is what he has in all, not what comes to it.</param>
    public void Count(Player player, GoalKind goal, long amount = 1, bool isTotal = false)
    {
        foreach (IGoalCounter counter in GoalCounters)
            counter.Count(player, goal, amount, isTotal);
    }

    /// <summary>Does something with a player that nobody asked for over his connection.</summary>
    public T Do<T>(long playerId, Func<Player, T> request) => Do(transaction => request(transaction[playerId]));

    /// <summary>Runs one transaction, on any number of players.</summary>
    /// <param name="changed">Gets the reply of a request that is not to be carried out again, before the next transaction.</param>
    public T Do<T>(Func<Transaction, T> request, Action<T>? changed = null) =>
        _store.Do(work =>
        {
            var transaction = new Transaction(this, work);
            T reply = request(transaction);
            transaction.Finish();
            // The reply is encoded later, when others may be changing the records that it was made of.
            if (reply is WireMessage message)
                reply = (T)Protobuf.Deserialize(message.ToBytes(), typeof(T));
            work.AfterCommit(() =>
            {
                if (transaction.KeepsReply ?? work.HasChanges)
                    changed?.Invoke(reply);
            });
            return reply;
        });
}
