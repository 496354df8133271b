using System.Globalization;

namespace Orvanta.Common;

/// <summary>Identifiers that a server draws.</summary>
public static class UID
{
    /// <summary>An identifier of one creation: its time, the server and a running number.</summary>
    public readonly struct UniqueId(ushort serverId, TimeProvider time)
    {
        [ProcessWide("Ids are unique within the process")]
        private static readonly CycleCounter s_counter = new(0, ushort.MaxValue);

        /// <summary>Unix milliseconds.</summary>
        public long CreatAt { get; } = time.GetUtcNow().ToUnixTimeMilliseconds();

        public ushort ServerId { get; } = serverId;

        public ushort AccoundId { get; } = (ushort)s_counter.Next;

        /// <summary>Seconds, server and number packed so that no two are alike within a server's 65,536 ids a second.</summary>
        public ulong Id => (ulong)(CreatAt / 1000) << 32 | (ulong)ServerId << 16 | AccoundId;
    }

    /// <summary>
    /// Order numbers of a server. They hold no date and start again with the process, so whoever stores an order
    /// draws again while its number is taken.
    /// </summary>
    public readonly struct UniqueOrderId(ushort serverId, TimeProvider time)
    {
        [ProcessWide("Ids are unique within the process")]
        private static readonly CycleCounter s_counter = new(0, 10_000);

        public ushort ServerId { get; } = serverId;

        public string NextOrderId =>
            string.Create(CultureInfo.InvariantCulture, $"O{time.GetLocalNow():yyyyHHmmss}{ServerId:D4}{s_counter.Next:D4}");
    }
}

/// <summary>Player ids of a server: its number, then five digits of a running account number.</summary>
public sealed class UniquePlayerId(ushort serverId, long minAccountId)
{
    private const long AccountsOfAServer = 100_000;
    private readonly Lock _lock = new();

    public ushort ServerId { get; } = serverId;

    /// <summary>The last account number given out.</summary>
    public long Counter { get; private set; } = minAccountId;

    /// <summary>A new id. Beyond 99,999 accounts it would be another server's, so there is none.</summary>
    public ulong Next
    {
        get
        {
            lock (_lock)
            {
                if (Counter + 1 >= AccountsOfAServer)
                    throw new InvalidOperationException($"server {ServerId} has given out all its player ids");
                return (ulong)(ServerId * AccountsOfAServer + ++Counter);
            }
        }
    }
}
