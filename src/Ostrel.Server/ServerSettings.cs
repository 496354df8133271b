using System.Net;
using Ostrel.Server.Tables;

namespace Ostrel.Server;

/// <summary>How a server runs. As they stand, the settings serve one person on one machine.</summary>
public sealed record ServerSettings
{
    /// <summary>The file with all accounts and what players own.</summary>
    public string Database { get; init; } = Path.Combine(Folders.Data, "server.sqlite3");

    /// <summary>The folder with the game's tables, their key and the command table.</summary>
    public string Tables { get; init; } = TablesFolder.Find();

    /// <summary>Where the server listens. Anything but the loopback address opens it to other machines.</summary>
    public IPAddress Address { get; init; } = IPAddress.Loopback;

    /// <summary>The port for web requests; 0 takes the one of the last run, or a free one.</summary>
    public int HttpPort { get; init; }

    /// <summary>The port for service calls; 0 as above.</summary>
    public int ServicePort { get; init; }

    /// <summary>Number of the server in player ids and in the clients' settings.</summary>
    public ushort ServerId { get; init; } = 1;

    public string Name { get; init; } = "Ostrel";

    /// <summary>The text that players see before they log in: title, date, then the rest. Empty for none.</summary>
    public string Notice { get; init; } = "";

    /// <summary>Where players whose program is too old find a new one.</summary>
    public string DownloadAddress { get; init; } = "";

    /// <summary>The private key, in PEM, that signs the list of updates for clients that ask for a signature. Empty for none.</summary>
    public string SigningKey { get; init; } = "";

    /// <summary>Hours east of UTC; the game's days begin by this clock.</summary>
    public int TimeZone { get; init; } = 8;

    /// <summary>Orders can be paid with play money. Never set it where real money is taken.</summary>
    public bool PlayMoney { get; init; } = true;

    public TimeProvider Time { get; init; } = TimeProvider.System;

    public Random Random { get; init; } = Random.Shared;
}
