using System.Text.Json.Nodes;
using Keel;
using Orvanta.Common.Net;

namespace Ostrel.Client.Online;

/// <remarks>The list of servers, and the token with which a connection begins.</remarks>
public sealed partial class OnlineManager
{
    private const string NoToken = "E_GET_CONNECT_TOKEN_FAILED";

    /// <summary>The places of each build, by its server tag, with the ports of their accounts and of their ping service.</summary>
    private static readonly (string Tag, int Port, int PingPort)[] s_places =
    [
        ("OV", 30000, 30020),
        ("OVTest", 30000, 30020),
        ("ApplePreview", 10000, 10020),
        ("OfficialTest", 30000, 30020),
        ("Apple", 10000, 10020),
        ("AndroidOfficial1", 10000, 10020),
        ("AndroidOfficial2", 10000, 10020),
    ];

    /// <summary>The servers that this build knows before it has asked for the list.</summary>
    public IReadOnlyList<Server> LegendServers =>
        field ??= [
            .. s_places.Select(place => new Server
            {
                Tag = place.Tag,
                Name = settings.Gate,
                ResourceUrl = settings.Resources,
                GateAddress = settings.Gate,
                Address = AtGate(place.Port),
                Ping = AtGate(place.PingPort),
            }),
        ];

    /// <summary>The servers that players can choose, in their order; none until the list is there.</summary>
    public List<Server> UsableServers { get; } = [];

    public string UsingServerId { get; set; } = "";

    public string UsingServerName { get; set; } = "";

    public string UsingServerTag { get; set; } = "";

    public Server DefaultServer => GetServerByTag(GameConstants.Channel);

    /// <summary>Whose updates and notice this build takes.</summary>
    public Server ResourceUpdateServer => DefaultServer;

    /// <summary>Null when the list no longer has the chosen one.</summary>
    public Server? UsingServer => UsableServers.Count == 0 ? DefaultServer : UsableServers.Find(server => server.ServerId == UsingServerId);

    public string LoginTokenUrl => HttpServiceUrl + "public/login-token";

    public string ConnectTokenUrl => HttpServiceUrl + "account/connect-token";

    public string HttpServiceUrl => UsingServer?.Address is { } address ? GameSettings.Origin(address) + "/" : "";

    public Server? GetLegendServer(string tag) => LegendServers.FirstOrDefault(server => server.Tag == tag);

    public Server GetServerByTag(string tag) =>
        GetLegendServer(tag)
        ?? new Server
        {
            Tag = tag,
            ResourceUrl = settings.Resources,
            GateAddress = settings.Gate,
        };

    /// <summary>Asks for the list of servers. A failure leaves it empty.</summary>
    /// <param name="callback">Called once, whatever comes.</param>
    public void InitServer(Action callback)
    {
        Server gate = DefaultServer;
        string tag = Uri.EscapeDataString(gate.Tag);
        string address =
            $"{GameSettings.Origin(settings.Gate)}/orvanta/ostrel-servers.php?version={GameConstants.ProtocolVersion}&channel={tag}";
        UsableServers.Clear();
        Log.Default.InfoFormat("request server list: {0}", address);
        HTTP.RestGetAsync(
            response =>
            {
                if (response.Status != 200 || response.Data is null)
                    Log.Default.ErrorFormat("get server list failed {0}", response.Status);
                else
                    Take(response.Data, gate);
                callback();
            },
            address,
            null,
            null,
            "GET"
        );
    }

    /// <summary>Gets what opens a connection: once a login; later connections of the same login use it again until it has expired.</summary>
    public void GetConnectToken(string type, Action<ConnectToken?, Error, string?> action)
    {
        if (_connectToken is not null)
        {
            action(_connectToken, Error.None, null);
            return;
        }
        var queries = new Dictionary<string, object>
        {
            ["type"] = type,
            ["token"] = Uri.EscapeDataString(LoginToken),
            ["playerId"] = PlayerId,
        };
        HTTP.RestGetAsync(
            response =>
            {
                if (response is not { Status: 200, Data: { } reply })
                {
                    Log.Default.Error(response.Data is null ? "Request failed" : $"HTTP status {response.Status}");
                    action(null, Error.HttpRequestFailed, NoToken);
                    return;
                }
                _connectToken = ConnectToken.Read(reply);
                if (_connectToken is null)
                {
                    Log.Default.ErrorFormat("{0} {1}\n{2}", NoToken, reply["error"], reply["detail"]);
                    StoredLogin.ForgetToken();
                    action(null, Error.RequestFailed, NoToken);
                    return;
                }
                if (reply["serverId"] is { } serverId)
                    AccountState.Current.ServerId = serverId.ToString();
                action(_connectToken, Error.None, null);
            },
            ConnectTokenUrl,
            queries,
            null,
            "GET"
        );
    }

    /// <summary>A host that was given with its port serves everything there.</summary>
    private string AtGate(int port) => settings.Gate.Contains(':') ? settings.Gate : $"{settings.Gate}:{port}";

    private void Take(JsonObject reply, Server gate)
    {
        if (reply["servers"] is not JsonArray servers)
        {
            Log.Default.ErrorFormat("get server list exception {0}", "there are no servers in it");
            return;
        }
        foreach (JsonObject entry in servers.OfType<JsonObject>())
        {
            string status = entry["status"]?.ToString() ?? Server.Open;
            var server = new Server
            {
                ServerId = Text("serverid"),
                Name = Text("name"),
                Tag = Text("tag"),
                Address = Text("address"),
                Ping = Text("ping"),
                Status = status,
                Notice = status == Server.Closed ? Text("notice") : "",
                ResourceUrl = gate.ResourceUrl,
            };
            Log.Default.InfoFormat("server: {0} status: {1}", server.Name, status);
            UsableServers.Add(server);

            string Text(string member) => entry[member]?.ToString() ?? "";
        }
        if (UsableServers.Count > 0)
            Use(UsableServers[0]);
    }

    public void Use(Server server) => (UsingServerId, UsingServerName, UsingServerTag) = (server.ServerId, server.Name, server.Tag);

    public sealed record Server
    {
        public const string Open = "Open";
        public const string Closed = "Close";

        /// <summary>Its account service, as "host:port"; a whole address for one that uses https.</summary>
        public string? Address { get; init; }

        public string? Ping { get; init; }

        public string Tag { get; init; } = "";

        public string Name { get; init; } = "";

        public string ResourceUrl { get; init; } = "";

        public string? GateAddress { get; init; }

        public string Status { get; init; } = Closed;

        /// <summary>What a player reads who picks the server while it is closed.</summary>
        public string Notice
        {
            get => field ?? Engine.Current.Texts["NetworkNotConnected"];
            init;
        }

        public string ServerId { get; init; } = "";
    }
}
