/*
 * Keeps the latest draws of one activity as a JSON array in the preferences. Add reads the whole
 * stored text, puts the new draw in front, trims the end and writes it all back; Draws parses the
 * text anew on each access.
 */
using System.Text.Json.Nodes;
using Keel;
using Orvanta.Common.proto;

namespace Ostrel.Client.Boxes;

/// <summary>What the player won last at an event's wheel. It is kept on this machine.</summary>
public sealed class DrawRecord(long activityId)
{
    private const int Most = 10;

    private readonly string _key = OwnPreferences.Key($"Draws{activityId}");

    /// <summary>The latest first.</summary>
    public IEnumerable<(long At, List<PlayerItem> Items)> Draws =>
        from entry in Kept()
        let items = (entry?["items"] as JsonArray ?? []).Select(item => new PlayerItem { Id = (long)item![0]!, Value = (long)item[1]! })
        select ((long)entry!["at"]!, items.ToList());

    public void Add(IEnumerable<PlayerItem> items)
    {
        // Each item becomes a pair of id and amount, which Draws reads back by position, so both
        // must keep that order.
        var won = new JsonArray([.. items.Select(item => new JsonArray(item.Id, item.Value))]);
        JsonArray kept = Kept();
        kept.Insert(0, new JsonObject { ["at"] = OnlineManager.ServerNowTimestamp, ["items"] = won });
        while (kept.Count > Most)
            kept.RemoveAt(Most);
        Engine.Current.Preferences.Set(_key, kept.ToJsonString());
    }

    /// <summary>
    /// Anything stored that does not yield an array counts as an empty list, and the next Add
    /// replaces it.
    /// </summary>
    private JsonArray Kept() => Json.TryParse(Engine.Current.Preferences.GetText(_key)) as JsonArray ?? [];
}
