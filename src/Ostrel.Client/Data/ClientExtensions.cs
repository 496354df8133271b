using Orvanta.Common.proto;
using Ostrel.Rules.Catalogue;

namespace Ostrel.Client.Data;

/// <summary>What screens and managers share about players, fleets and ships.</summary>
public static class ClientExtensions
{
    /// <summary>The name to show: a robot's in the player's language.</summary>
    public static string GetName(this BattlePlayer player) => NameOf(player.BattleRobotId, player.Name);

    public static string GetName(this BattleReportItem player) => NameOf(player.BattleRobotId, player.Name);

    public static string GetName(this BattlePlayerSummarize player) => NameOf(player.BattleRobotId, player.PlayerName);

    /// <summary>Robots have ids below 0.</summary>
    public static bool IsRobot(this BattleReportItem player) => player.PlayerId < 0;

    public static bool Same(this ChannelSeat seat, ChannelSeat other) => seat.Alliance == other.Alliance && seat.Index == other.Index;

    public static bool IsVIPExpired(this PlayerVIP vip) => vip.ExpiredAt < OnlineManager.ServerNowTimestamp;

    /// <summary>The values by the properties' key names. What the catalogue does not know is left out, with a warning.</summary>
    public static Dictionary<string, double> ToDictionary(this ShipProperties properties)
    {
        IReadOnlyDictionary<long, Rules.Catalogue.ShipProperty> known = ItemManager.ShipPropertyDictionary;
        var values = new Dictionary<string, double>(properties.Items.Count);
        foreach (Orvanta.Common.proto.ShipProperty property in properties.Items)
        {
            if (known.TryGetValue(property.Id, out Rules.Catalogue.ShipProperty? type))
                values[type.KeyName] = property.Value;
            else
                Log.Default.WarnFormat("ship property {0} not found", property.Id);
        }
        return values;
    }

    /// <summary>Gives each friend, invitation and gift the player it comes from. The server sends every player once.</summary>
    /// <returns>The friends' ids.</returns>
    public static List<long> Prepare(this PlayerFriendship friendship)
    {
        Dictionary<long, PlayerInfo> players = Decode(friendship.Players);
        foreach (PlayerFriend friend in friendship.Friends?.Friends ?? [])
            friend.Player = players.GetValueOrDefault(friend.PlayerId);
        foreach (PlayerFriendInvitations? invitations in new[] { friendship.Invitations, friendship.OutInvitations })
        foreach (PlayerFriendInvitation invitation in invitations?.Invitations ?? [])
            invitation.Player = players.GetValueOrDefault(invitation.PlayerId);
        foreach (PlayerFriendGifts? gifts in new[] { friendship.Gifts, friendship.OutGifts })
        foreach (PlayerFriendGift gift in gifts?.Gifts ?? [])
            gift.Player = players.GetValueOrDefault(gift.PlayerId);
        return friendship.Friends?.Friends.ConvertAll(friend => friend.PlayerId) ?? [];
    }

    /// <summary>Gives the fleet its leader and each member his player.</summary>
    public static FleetInfo Prepare(this FleetInfo fleet)
    {
        Dictionary<long, PlayerInfo> players = Decode(fleet.Players);
        if (fleet.Fleet is { } item)
            item.Leader = players.GetValueOrDefault(item.LeaderId);
        foreach (FleetMember member in fleet.Members?.Members ?? [])
            member.Player = players.GetValueOrDefault(member.PlayerId);
        return fleet;
    }

    /// <summary>Adds to the items, whatever else they are.</summary>
    public static void Increase(this List<PlayerItem> items, long id, long value)
    {
        if (items.Find(item => item.Id == id) is { } held)
            held.Value += value;
        else
            items.Add(
                new PlayerItem
                {
                    Id = id,
                    Value = value,
                    Attributes = "",
                }
            );
    }

    /// <summary>Copies with one entry for each kind: a hundred crates give a hundred entries, but only a few different things.</summary>
    public static List<PlayerItem> Merge(this IEnumerable<PlayerItem> items) =>
        [
            .. items
                .GroupBy(item => (item.Id, item.Duration, item.IsReplacedSilver))
                .Select(same => new PlayerItem
                {
                    Id = same.Key.Id,
                    Duration = same.Key.Duration,
                    IsReplacedSilver = same.Key.IsReplacedSilver,
                    Value = same.Sum(item => item.Value),
                }),
        ];

    /// <summary>The gold that a ship gives back.</summary>
    /// <param name="rate">The share of its price.</param>
    public static PlayerItem ExchangeToGold(this ShipProto ship, double rate)
    {
        double goldPerDiamond = double.TryParse(ClientConfig.GetValue("exchange_gold_rate"), out double option) ? option : 500;
        return new PlayerItem { Id = ItemId.Gold, Value = (long)(ship.PriceValue * rate * (ship.CanBuyByDiamond ? goldPerDiamond : 1)) };
    }

    /// <summary>The player's own ships among those from which a ship is researched.</summary>
    public static IEnumerable<PlayerShip> PrePlayerShips(this ShipProto ship) =>
        ship.PreShipProtos.Select(earlier => UserData.Instance.GetShipByProto(earlier.ShipProtoId)).OfType<PlayerShip>();

    private static Dictionary<long, PlayerInfo> Decode(IEnumerable<byte[]> players)
    {
        var byId = new Dictionary<long, PlayerInfo>();
        foreach (PlayerInfo player in players.Select(bytes => WireMessage.Decode<PlayerInfo>(bytes)))
            byId[player.Id] = player;
        return byId;
    }

    private static string NameOf(long robotId, string? name) =>
        Cache.Instance.BattleRobots.TryGetValue(robotId, out string? key)
            ? GameDataManager.ShareManager.GetLocalizedString(key)
            : name ?? "";
}
