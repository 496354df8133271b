using Orvanta.Common.Net;
using Orvanta.Common.Net.Service;
using Orvanta.Common.proto;

namespace Ostrel.Client.Online;

/// <summary>
/// The client's link to the game: the server in use, the one connection through which all features call it, the server's
/// clock, and the way back after a loss. It belongs to the main thread.
/// </summary>
public sealed partial class OnlineManager(GameSettings settings)
{
    private static readonly ProgramValue<OnlineManager?> s_shared = new();

    /// <summary>Takes all calls to the server, also while there is no connection: they go out after the next login.</summary>
    public static ServiceConnectionProxy ServiceConnection
    {
        get => ShareManager().ServiceClientConnection;
        set => ShareManager().ServiceClientConnection = value;
    }

    /// <summary>An authenticated connection exists, or is being won back.</summary>
    public bool LoginSuccess { get; private set; }

    /// <summary>Proves to the account service who logged in. It appears in no log.</summary>
    public string LoginToken
    {
        get;
        set
        {
            field = value;
            _connectToken = null;
        }
    } = "";

    public long PlayerId { get; set; }

    /// <summary>The account's id at the publisher.</summary>
    public string ovUserId { get; set; } = "";

    /// <summary>The battle that the player is in or was in last.</summary>
    public Battle? BattleData { get; set; }

    public static OnlineManager ShareManager() => s_shared.Value ??= new OnlineManager(GameSettings.Current);

    /// <summary>Closes the connection and forgets everything about it, the list of servers too.</summary>
    public static void Clear()
    {
        CloseConnection();
        s_shared.Value = null;
    }

    /// <summary>For calls whose failure the player need not see.</summary>
    public static void LogFailure(Error code, object? detail) => Log.Default.ErrorFormat("error {0}: {1}", code, detail);

    /// <summary>One battle, as the server announced it.</summary>
    public sealed class Battle
    {
        public long Id { get; set; }

        public string Mode { get; set; } = "";

        /// <summary>The scene of the sea map.</summary>
        public string FieldKeyname { get; set; } = "";

        /// <summary>The text key of the map's name.</summary>
        public string FieldName { get; set; } = "";

        public Dictionary<string, long> Options { get; set; } = [];

        public GameGo? GameGo { get; set; }

        /// <summary>The player's own entry among those matched.</summary>
        public BattlePlayer? BattlePlayer { get; set; }

        public BattleSummarize? BattleSummarize { get; set; }
    }
}
