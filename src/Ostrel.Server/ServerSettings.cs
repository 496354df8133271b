using System.Net;
using Orvanta.Common.Net;
using Ostrel.Server.Tables;

namespace Ostrel.Server;

/// <summary>How a server runs. As they stand, the settings serve one person on one machine.</summary>
public sealed record ServerSettings
{
    private readonly bool? _playMoney;

    /// <summary>The file with all accounts and what players own.</summary>
    public string Database { get; init; } = Path.Combine(Folders.Data, "server.sqlite3");

    /// <summary>The folder with the game's tables, their key and the command table.</summary>
    public string Tables
    {
        get => field ??= TablesFolder.Find();
        init;
    }

    /// <summary>Where the server listens. Anything but the loopback address opens it to other machines.</summary>
    public IPAddress Address { get; init; } = IPAddress.Loopback;

    /// <summary>The port for web requests; 0 takes the one of the last run, or a free one.</summary>
    public int HttpPort { get; init; }

    /// <summary>The port for service calls; 0 as above.</summary>
    public int ServicePort { get; init; }

    /// <summary>The port for battles; 0 as above.</summary>
    public int RelayPort { get; init; }

    /// <summary>Number of the server in player ids and in the clients' settings.</summary>
    public ushort ServerId { get; init; } = 1;

    public string Name { get; init; } = "Ostrel";

    /// <summary>The text that players see before they log in: title, date, then the rest. Empty for none.</summary>
    public string Notice { get; init; } = "";

    /// <summary>Where players whose program is too old find a new one.</summary>
    public string DownloadAddress { get; init; } = "";

    /// <summary>The private key, in PEM, that signs the list of updates for clients that ask for a signature. Empty for none.</summary>
    public string SigningKey { get; init; } = "";

    /// <summary>
    /// Hours east of UTC; the game's days begin by this clock. Null for the zone saved in the database, which is the
    /// machine's at the time when the database was made.
    /// </summary>
    public int? TimeZone { get; init; }

    /// <summary>Orders can be paid with play money, so everything is free. Unless it is set, it is on only on loopback.</summary>
    public bool PlayMoney
    {
        get => _playMoney ?? IsLocal;
        init => _playMoney = value;
    }

    /// <summary>Only this machine can reach the server.</summary>
    public bool IsLocal => IPAddress.IsLoopback(Address);

    /// <summary>The game's own captains join the server, plainly marked, so that a player alone has friends and rivals.</summary>
    public bool HasComputerCaptains { get; init; } = true;

    /// <summary>They hold for the service, web and relay ports, each on its own.</summary>
    public ConnectionLimits Limits { get; init; } = new();

    public TimeProvider Time { get; init; } = TimeProvider.System;

    public Random Random { get; init; } = Random.Shared;
}
