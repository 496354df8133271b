using System.Globalization;
using System.Text.Json.Nodes;

namespace Ostrel.Client.Online;

/// <summary>Where a player's game server is, and what opens a connection to it.</summary>
public sealed record ConnectToken(long PlayerId, string Host, int Port, string Token)
{
    /// <summary>For logs: the token itself is in none.</summary>
    public override string ToString() => $"{Host}:{Port}";

    /// <summary>Null when the account service refused, or sent only a part.</summary>
    public static ConnectToken? Read(JsonObject reply) =>
        reply["success"]?.ToString() == "true"
        && long.TryParse(reply["playerId"]?.ToString(), CultureInfo.InvariantCulture, out long playerId)
        && int.TryParse(reply["port"]?.ToString(), CultureInfo.InvariantCulture, out int port)
        && port is > 0 and <= ushort.MaxValue
        && reply["host"]?.ToString() is { Length: > 0 } host
        && reply["token"]?.ToString() is { Length: > 0 } token
            ? new ConnectToken(playerId, host, port, token)
            : null;
}
