using static Orvanta.Common.Battle.ShipPropertyId;

namespace Orvanta.Common.Battle;

/// <summary>Makes statuses from the lists that effects carry, and puts them on ships.</summary>
public sealed partial class BuffHandler
{
    public const long Self = 0;

    /// <summary>The others of the own side that are afloat.</summary>
    public const long SelfAlliance = 1;

    /// <summary>The one opponent of the moment.</summary>
    public const long Enemy = 2;

    /// <summary>All opponents that are afloat.</summary>
    public const long EnemyAlliance = 3;

    /// <summary>The numbers that define a status: kind, seconds, interval, and two values, mostly kind and amount of a change.</summary>
    public const int DefinitionLength = 5;

    private const long WholeBattle = -1;
    private const long DebuffInterval = 1000;

    /// <summary>A status that starts now; the id of the player who causes it becomes its first value.</summary>
    public BuffStatusInfo NewStatus(BuffStatus kind, PlayerBattleData source, long expiredAt, long triggerAt, ReadOnlySpan<double> values)
    {
        var status = new BuffStatusInfo
        {
            BuffStatus = kind,
            CreatedAt = rules.UnixNow,
            ExpiredAt = expiredAt,
            TriggerAt = triggerAt,
            AtkPlayerId = source.OwnerPlayerId,
        };
        status.Data.Add(source.OwnerPlayerId);
        status.Data.AddRange(values);
        return status;
    }

    /// <summary>Makes a status from its definition, without putting it on a ship.</summary>
    /// <param name="receiver">The ship whose properties decide about a debuff.</param>
    public BuffStatusInfo? CreateBuffStatus(PlayerBattleData player, PlayerBattleData receiver, IReadOnlyList<double> buff)
    {
        if (buff.Count < DefinitionLength)
        {
            Log.Default.ErrorFormat("a status needs {0} numbers, not [{1}]", DefinitionLength, string.Join(",", buff));
            return null;
        }
        var kind = (BuffStatus)(long)buff[0];
        if (kind is > BuffStatus.debuff_min and < BuffStatus.debuff_max)
            return CreateDebuff(player, receiver, buff);
        (long now, long seconds, long interval) = (rules.UnixNow, (long)buff[1], (long)buff[2] * 1000);
        if (seconds == WholeBattle)
            seconds = MaxBuffAliveTime;
        return NewStatus(
            kind,
            player,
            seconds == 0 ? 0 : now + (seconds * 1000),
            interval == 0 ? 0 : now + interval,
            interval == 0 ? [buff[3], buff[4]] : [interval, buff[3], buff[4]]
        );
    }

    /// <summary>Makes a debuff. Without a duration, the receiver's properties say how long it lasts and how bad it is.</summary>
    public BuffStatusInfo? CreateDebuff(PlayerBattleData player, PlayerBattleData receiver, IReadOnlyList<double> buff)
    {
        var kind = (BuffStatus)(long)buff[0];
        long given = (long)buff[1];
        var rule = DebuffConfig.Of(kind, BattleAttackType.collision);
        // A rudder always takes its own time.
        bool useProperty = (given == 0 || kind == BuffStatus.debuff_rudder_breakdown) && rule.DurationTimeId != 0;
        double seconds = useProperty ? receiver.ShipData.GetProertyValue(rule.DurationTimeId) : given;
        if ((long)seconds == 0)
            return null;

        double damage =
            rule.DamagePerSecondId == 0 ? 0
            : given == 0 ? receiver.ShipData.GetDamagePerSecond(rule.DamagePerSecondId)
            : GetAlterPropertyValue(receiver, Durability, ValueInfo.Of(buff[3], buff[4]));
        long now = rules.UnixNow;
        long firstTrigger = (long)damage == 0 ? 0 : now + DebuffInterval;
        return NewStatus(kind, player, now + (long)(seconds * 1000), firstTrigger, [given == 0 ? DebuffInterval : buff[2], 1, damage]);
    }

    /// <summary>Gives a status to the player, the enemy or a whole side.</summary>
    /// <param name="receiver">One of the receiver codes.</param>
    /// <returns>Null when nobody took it.</returns>
    public ShipChangedInfo? AddBuff(PlayerBattleData player, PlayerBattleData? enemy, long receiver, IReadOnlyList<double> buff) =>
        receiver switch
        {
            Self => Give(player, player, buff),
            SelfAlliance when enemy is not null => GiveToAll(player, buff, other => player.IsAlly(other) && other != player),
            Enemy when enemy is not null => GiveToAll(player, buff, [enemy]),
            EnemyAlliance => GiveToAll(player, buff, other => !player.IsAlly(other)),
            _ => null,
        };

    public static ShipChangedInfo CreateShipChangedInfo(PlayerBattleData player) => BuffStatusHandler.Changed(player.ShipData);

    private static PlayerHitBuff Received(long playerId, ShipChangedInfo change)
    {
        var received = new PlayerHitBuff { PlayerId = playerId };
        received.HitBuffs.AddRange(change.ChgBuffStatus);
        return received;
    }

    private ShipChangedInfo? Give(PlayerBattleData player, PlayerBattleData receiver, IReadOnlyList<double> buff) =>
        CreateBuffStatus(player, receiver, buff) is { } status ? receiver.ShipData.ServerAddBuffStatus(status) : null;

    private ShipChangedInfo? GiveToAll(PlayerBattleData player, IReadOnlyList<double> buff, Func<PlayerBattleData, bool> isMeant) =>
        GiveToAll(player, buff, player.AllChannelPlayers.Where(other => isMeant(other) && !other.ShipData.IsSunk));

    private ShipChangedInfo? GiveToAll(PlayerBattleData player, IReadOnlyList<double> buff, IEnumerable<PlayerBattleData> receivers)
    {
        ShipChangedInfo change = CreateShipChangedInfo(player);
        foreach (PlayerBattleData receiver in receivers)
        {
            if (Give(player, receiver, buff) is { } taken)
                change.OtherPlayerBuffs.Add(Received(receiver.OwnerPlayerId, taken));
        }
        return change.OtherPlayerBuffs.Count > 0 ? change : null;
    }
}
