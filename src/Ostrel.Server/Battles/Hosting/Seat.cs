using System.Numerics;
using Hawser;
using Orvanta.Common.Battle;
using Orvanta.Common.proto;
using Ostrel.Rules.Catalogue;

namespace Ostrel.Server.Battles;

/// <summary>One ship of a match with her player or robot, and for a person the state of his client.</summary>
public sealed class Seat
{
    /// <summary>Scene units a second. With boosts some reach 60 knots, and any may be pushed by another.</summary>
    internal const double FastestShip = 7;

    internal const double LargestMap = 10_000;

    /// <summary>In scene units.</summary>
    internal const double Kilometre = 30;

    private const float DeepestDive = -9;

    /// <summary>A link may hold reports up for twelve seconds, and then bring them all at once.</summary>
    private const double WayHeldUp = 12 * FastestShip;

    internal Seat(Roster.Entry entry, BattleRules rules, List<PlayerBattleData> everybody)
    {
        (Player, Type, SpawnLocation start) = entry;
        Location = new SpawnLocation
        {
            LocationX = start.LocationX,
            LocationY = start.LocationY,
            LocationZ = start.LocationZ,
            Angle = start.Angle,
        };
        var ship = new PlayerShipData(rules, Player.BattlePlayerShip!, Type.ShipType, Id)
        {
            ShipType = Type.ShipTypeFamily.Id,
            PiShipLevel = Type.Stars,
            ShipNation = Type.NationId,
        };
        ship.InitSailorData();
        Data = new PlayerBattleData
        {
            ShipData = ship,
            Alliance = Player.Seat!.Alliance,
            ItemData = new PlayerItemData(rules.Tables.Items, ship.ShipData.ConsumeSlots),
            AllChannelPlayers = everybody,
        };
        everybody.Add(Data);
        Runner = IsPerson ? this : null;
    }

    public BattlePlayer Player { get; }
    public ShipProto Type { get; }
    public PlayerBattleData Data { get; }
    public Tally Tally { get; } = new();

    public long Id => Player.Id;
    public long Side => Data.Alliance;
    public bool IsPerson => Id > 0;
    public PlayerShipData Ship => Data.ShipData;

    /// <summary>The person whose client simulates this ship and reports her hits. He may be absent while nobody can take over.</summary>
    public Seat? Runner { get; internal set; }

    /// <summary>His client is connected and has the battle's ships.</summary>
    public bool IsPresent { get; internal set; }

    /// <summary>He has left for good.</summary>
    public bool HasQuit { get; internal set; }

    /// <summary>He quit while his ship was afloat, or never came.</summary>
    public bool HasDeserted { get; internal set; }

    /// <summary>Ids of the supplies that his own client used. What a robot uses on his ship costs him nothing.</summary>
    internal HashSet<long> UsedSupplies { get; } = [];

    internal bool MissedTheEnd { get; set; }
    internal bool HasAcknowledged { get; set; }
    internal bool HasJoined { get; set; }
    internal bool IsListening { get; set; }
    internal bool IsReady { get; set; }
    internal string Token { get; } = Secrets.New();
    internal RelayLink? Link { get; set; }
    internal PacketWriter Unsent { get; } = new();

    /// <summary>A timestamp of the clock's counter, which does not jump with the time of day.</summary>
    internal long HeardAt { get; set; }

    /// <summary>How his client has asked to take part; null once it does.</summary>
    internal HawserPacket.Packet? Arrival { get; set; }

    /// <summary>When it last began to, by the same counter.</summary>
    internal long ArrivedAt { get; set; }

    /// <summary>When he gets his ship back, whether or not her runner has answered; 0 while he waits for nothing.</summary>
    internal long ReturnAt { get; set; }

    /// <summary>The start point, or the last place that a client reported, if she can have come so far.</summary>
    internal SpawnLocation Location { get; }

    /// <summary>How far she can have sailed since she was reported last, in scene units.</summary>
    internal double Way { get; set; }

    /// <summary>How far she has come in all, in scene units.</summary>
    internal double Sailed { get; private set; }

    /// <summary>The number of the circle in which the ship is, by the word of her client; 0 for none.</summary>
    internal int Circle { get; set; }

    internal int ObjectId { get; set; }

    internal double DistanceTo(Seat other) =>
        double.Hypot(other.Location.LocationX - Location.LocationX, other.Location.LocationZ - Location.LocationZ);

    /// <summary>Moves her to where her client says that she is, or as far that way as any ship can have sailed.</summary>
    internal void SailTo(Vector3 place, long? angle = null)
    {
        (long east, long north) = (
            (long)Math.Clamp(place.X, 0, LargestMap) - Location.LocationX,
            (long)Math.Clamp(place.Z, 0, LargestMap) - Location.LocationZ
        );
        double distance = double.Hypot(east, north),
            share = distance > Way ? Way / distance : 1;
        Location.LocationX += (long)(share * east);
        Location.LocationY = (long)Math.Clamp(MathF.Round(place.Y), DeepestDive, 0);
        Location.LocationZ += (long)(share * north);
        Location.Angle = angle % 360 ?? Location.Angle;
        Way = Math.Min(Way - share * distance, WayHeldUp);
        Sailed += share * distance;
    }

    internal void TurnTo(Vector3 ahead) => Location.Angle = (long)MathF.Round(float.RadiansToDegrees(MathF.Atan2(ahead.X, ahead.Z)));
}
