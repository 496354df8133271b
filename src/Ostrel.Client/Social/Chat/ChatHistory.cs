/*
 * Stores world, fleet and private chat lines in the local player database, with the account's
 * _owner value on each row so that accounts can share the file. Callers add lines as they come and
 * read them back as lists. Message bodies are kept as hex text of their protobuf form, while the
 * values used for selecting stand in columns of their own. Statements are looked up by name in
 * Sql.Client, and the names in the anonymous objects are their parameters.
 */
using Orvanta.Common.proto;
using Orvanta.Db;

namespace Ostrel.Client.Social;

/// <summary>
/// The chat lines that this machine remembers of the account that is logged in. Without them the chat goes on: a failure of the
/// file is only logged.
/// </summary>
internal sealed class ChatHistory
{
    private const long MostPrivateLines = 2000;

    /// <summary>Accounts of different servers can have the same player id, but not the same beginning too.</summary>
    private readonly string _owner = $"{UserData.Instance.Info?.Id}/{UserData.Instance.Info?.CreatedAt}";

    /// <summary>
    /// One Try holds the whole loop, so a statement that fails also skips those after it.
    /// </summary>
    public ChatHistory() =>
        Try(() =>
        {
            foreach (
                string statement in (string[])
                    ["LogPlayerData", "SyncPlayerData", "CreateTableTextMessages", "CreateTableFleetMessages", "CreateTableFriendMessage"]
            )
                Run(statement);
        });

    /// <summary>
    /// _owner is fixed when the instance is made, so UserData must be filled before the first use
    /// in a login.
    /// </summary>
    public static ChatHistory Instance => Scope.Login.Get<ChatHistory>();

    private static DB File => DB.Get(GameDataManager.PlayerDataDB);

    public List<TextMessage> ReadWorld(long most)
    {
        const int channel = (int)ChannelType.ChannelWorldMsg;
        // Gets the same count as the read below. It has a Try of its own, so the lines are still
        // read if the clearing fails.
        Try(() =>
            Run(
                "ClearTextMessagesByChannel",
                new
                {
                    owner = _owner,
                    channel,
                    count = most,
                }
            )
        );
        return Read(
            "SelectTextMessagesByChannelAndId",
            new
            {
                owner = _owner,
                channel,
                count = most,
            },
            static row => Protobuf.DeserializeFromHexString<TextMessage>(row.GetString("content"))
        );
    }

    /// <summary>
    /// The line is stored under its own channel, while ReadWorld asks for ChannelWorldMsg only.
    /// </summary>
    public void Add(TextMessage line) =>
        Try(() =>
            Run(
                "InsertTextMessage",
                new
                {
                    owner = _owner,
                    channel = (int)line.Channel,
                    create_at = line.Timestamp,
                    content = Protobuf.SerializeToHexString(line),
                }
            )
        );

    public List<FleetMessage> ReadFleet(long fleetId, long most) =>
        Read(
            "SelectFleetMessages",
            new
            {
                owner = _owner,
                fleet_id = fleetId,
                count = most,
            },
            static row => Protobuf.DeserializeFromHexString<FleetMessage>(row.GetString("message"))
        );

    /// <summary>
    /// The fleet's id is stored beside the message so that ReadFleet can select by it without
    /// decoding anything.
    /// </summary>
    public void Add(FleetMessage line, long fleetId) =>
        Try(() =>
            Run(
                "InsertFleetMessage",
                new
                {
                    owner = _owner,
                    fleet_id = fleetId,
                    message = Protobuf.SerializeToHexString(line),
                }
            )
        );

    /// <summary>
    /// Passes no fleet id, so the statement cannot tell one fleet's lines from another's.
    /// </summary>
    public void ForgetFleet() => Try(() => Run("RemoveFleetMessages", new { owner = _owner }));

    /// <summary>
    /// Only the text is encoded; ids, time and the read mark are plain numbers, and Add must write
    /// them under the same names.
    /// </summary>
    public List<FriendManager.Message> ReadPrivate() =>
        Read(
            "SelectMessages",
            new { owner = _owner, count = MostPrivateLines },
            static row => new FriendManager.Message(
                row.GetInt("playerId"),
                row.GetInt("targetPlayerId"),
                row.GetInt("createdAt"),
                Protobuf.DeserializeFromHexString<string>(row.GetString("message"))
            )
            {
                IsRead = row.GetInt("isRead") != 0,
            }
        );

    public void Add(FriendManager.Message line) =>
        Try(() =>
            Run(
                "InsertFriendMessage",
                new
                {
                    owner = _owner,
                    playerId = line.PlayerId,
                    targetPlayerId = line.TargetPlayerId,
                    createdAt = line.CreatedAt,
                    message = Protobuf.SerializeToHexString(line.Text),
                    isRead = line.IsRead ? 1 : 0,
                }
            )
        );

    /// <summary>
    /// The friend is matched as playerId, not as targetPlayerId.
    /// </summary>
    public void MarkRead(long friendId) => Try(() => Run("ReadFriendMessages", new { owner = _owner, playerId = friendId }));

    /// <summary>
    /// Does not catch anything itself, so callers wrap it in Try. The result is disposed at once
    /// because only the statement's effect is wanted.
    /// </summary>
    private static void Run(string statement, object? values = null) => File.Run(Sql.Client[statement], values)?.Dispose();

    /// <summary>A line that cannot be read is left out.</summary>
    private static List<T> Read<T>(string statement, object values, Func<IRow, T> read)
    {
        // The inner Try drops a single bad row: ten rows with one broken text give nine lines. The
        // outer one catches a failing query, and then the lines read so far are returned, so the
        // list may be empty but is never null.
        var lines = new List<T>();
        Try(() =>
        {
            foreach (IRow row in File.Rows(Sql.Client[statement], values))
                Try(() => lines.Add(read(row)));
        });
        return lines;
    }

    /// <summary>
    /// Swallows only failures of the database, of protobuf decoding and of malformed text; any
    /// other exception still reaches the caller.
    /// </summary>
    private static void Try(Action action)
    {
        try
        {
            action();
        }
        catch (Exception failure) when (failure is DatabaseException or ProtoException or FormatException)
        {
            Log.Default.ErrorFormat("chat history: {0}", failure.Message);
        }
    }
}
