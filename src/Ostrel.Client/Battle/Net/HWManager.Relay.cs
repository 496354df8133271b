using System.Net;
using Hawser;
using Keel;
using Orvanta.Common.proto;

namespace Ostrel.Client.Battle;

/// <remarks>The relay connection. Packets are handled in the physics step; the frame's batch leaves when the frame ends.</remarks>
public sealed partial class HWManager
{
    private GameClient? _client;
    private SceneLoad? _levelLoad;
    private int _holds;

    public static GameClient client => Instance._client ??= new GameClient(Instance);

    public static bool isTryingToConnect => client.stage == GameClient.Stage.Connecting;

    public static int ping => client.ping;

    public static long serverTime => client.serverTime;

    /// <summary>The relay connection; null while there is none.</summary>
    internal static IRelayLink? Link => Instance._client is { stage: GameClient.Stage.Connected } connected ? connected : null;

    /// <summary>Packets wait while their receivers are still being loaded or spawned.</summary>
    internal bool IsHoldingPackets => _holds > 0 || _levelLoad is { IsDone: false };

    /// <summary>Tries to reach the relay of a match, unless that is under way.</summary>
    public static void Connect(GameGo go)
    {
        if (isConnected || isTryingToConnect || go.Server is not { Host.Length: > 0, Port: > 0 and <= IPEndPoint.MaxPort } relay)
            return;
        Log.Default.InfoFormat("Network connect {0}:{1}...", relay.Host, relay.Port);
        playerID = UserData.Instance.Info?.Id ?? 0;
        string token = go.MatchedPlayers.Find(static player => player.Id == playerID)?.Token ?? "";
        client.Connect(new DnsEndPoint(relay.Host, relay.Port), new Player(playerID, UserData.Instance.MixedNationName ?? ""), token);
    }

    public static void Disconnect() => Engine.Current.Singles.Get<HWManager>()?._client?.Disconnect();

    /// <summary>The relay may name only the map of the battle that the game server announced.</summary>
    internal void LoadLevel(string level)
    {
        if (level is "" || BattleManager.Instance is not null)
            return;
        if (level != OnlineManager.ShareManager().BattleData?.FieldKeyname)
            throw new InvalidDataException("It names another battle's map");
        SceneLoader.LoadSceneAsync(level);
        _levelLoad = SceneLoader.LoadScene(SceneLoader.Game, added: true);
    }

    internal IDisposable HoldPackets()
    {
        _holds++;
        return new Hold(this);
    }

    protected override void OnStep() => _client?.ProcessPackets();

    protected override void OnFrameEnd() => _client?.Flush();

    protected override void OnDestroyed() => _client?.Disconnect();

    private sealed class Hold(HWManager manager) : IDisposable
    {
        public void Dispose() => manager._holds--;
    }
}
