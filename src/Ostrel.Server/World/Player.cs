using Orvanta.Common.Net.Service;
using Orvanta.Common.proto;
using Ostrel.Server.Ships;
using Ostrel.Server.Store;

[assembly: MessageSavedAs(typeof(PlayerInfo), "PlayerInfo")]
[assembly: MessageSavedAs(typeof(PlayerShips), "PlayerShips")]

namespace Ostrel.Server.World;

/// <summary>A player within one transaction: what he owns, and the pushes that notify him of changes.</summary>
public sealed class Player(Transaction transaction, long id)
{
    private readonly Dictionary<string, object> _collected = [];
    private bool _areLeasesChecked;

    public long Id { get; } = id;

    public GameWorld World => transaction.World;

    public Transaction Transaction => transaction;

    public PlayerInfo Info => Get<PlayerInfo>();

    public Inventory Items => field ??= new Inventory(this);

    public List<PlayerShip> Ships => Get<PlayerShips>().Ships;

    /// <summary>
    /// The player's record of a kind, to be read and changed in place. A class with a <see cref="SavedAsAttribute"/> is all that a new feature needs.
    /// </summary>
    public T Get<T>()
        where T : class, new()
    {
        if (!_areLeasesChecked && Leases.Concern(typeof(T)))
        {
            _areLeasesChecked = true;
            World.Get<Leases>().End(this);
        }
        return transaction.Work.Get<T>(Id);
    }

    /// <summary>A record that all players share.</summary>
    public T Shared<T>()
        where T : class, new() => transaction.Work.Get<T>(GameStore.Shared);

    public PlayerShip? FindShip(long shipId) => Ships.Find(ship => ship.Id == shipId);

    /// <summary>A ship that the player has and may use.</summary>
    /// <exception cref="Refusal">He does not.</exception>
    public PlayerShip OwnShip(long shipId)
    {
        PlayerShip? ship = FindShip(shipId);
        return ship?.Status switch
        {
            ShipStatus.Normal => ship,
            ShipStatus.Expired => throw new Refusal(Constants.PlayerShipExpired),
            _ => throw new Refusal(Constants.PlayerShipNotFound),
        };
    }

    /// <summary>Sends a push after the transaction, if the player is online then.</summary>
    public void Push<TBody>(ServicePush<TBody> command, TBody body)
        where TBody : notnull => transaction.Push(Id, command, body);

    /// <summary>
    /// Sends a push that alone tells what came of the player's own request. State is told anew when a lost link is back; this comes again with
    /// the reply.
    /// </summary>
    public void Report<TBody>(ServicePush<TBody> command, TBody body)
        where TBody : notnull
    {
        Push(command, body);
        transaction.Reports.Add(later => later.Push(Id, command, body));
    }

    /// <summary>Adds to a push that goes out once, however many changes of the transaction belong to it.</summary>
    public void Collect<T>(ServicePush<T> command, Action<T> add)
        where T : WireMessage, new()
    {
        if (!_collected.TryGetValue(command.Name, out object? body))
        {
            _collected[command.Name] = body = new T();
            Push(command, (T)body);
        }
        add((T)body);
    }

    /// <summary>Notifies the player of a new or changed ship.</summary>
    public void ShipChanged(PlayerShip ship) =>
        Collect(
            Commands.Player.ShipChanged,
            change =>
            {
                if (!change.Ships.Contains(ship))
                    change.Ships.Add(ship);
            }
        );

    /// <summary>An id that no other ship, sailor, accessory or mail of this server has.</summary>
    public long NewId() => ++Shared<Counters>().LastId;
}
