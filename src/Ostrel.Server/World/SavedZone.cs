using Ostrel.Server.Store;

namespace Ostrel.Server.World;

/// <summary>The server's time zone. It is chosen once: if it followed the machine, days would repeat or be skipped.</summary>
[SavedAs("TimeZone")]
internal sealed class SavedZone
{
    /// <summary>The zone of databases that were made before it was saved.</summary>
    private const int OfOlderFiles = 8;

    /// <summary>East of UTC.</summary>
    public int? Hours { get; set; }

    public static int ReadOrChoose(GameStore store, TimeProvider time) =>
        store.Do(work =>
            work.Get<SavedZone>(GameStore.Shared).Hours ??=
                work.Find("select 1 from players limit 1", new { }, _ => true).Count > 0
                    ? OfOlderFiles
                    : (int)Math.Round(time.GetLocalNow().Offset.TotalHours)
        );
}
