using System.Text.Json.Nodes;
using Keel;
using Orvanta.Common.proto;

namespace Ostrel.Client.Data;

/// <summary>The boxes and crates that a player keeps, and which of them are new to him.</summary>
internal sealed class SupplyBag(Preferences preferences)
{
    private static string MarksKey => $"new_items@{OwnPreferences.Account}";

    /// <summary>How many there are, by item id. What has been used up stays with 0.</summary>
    public Dictionary<long, long> Counts { get; private set; } = [];

    /// <summary>The items that the player has not looked at since he got more of them.</summary>
    public IEnumerable<long> Unseen =>
        (Json.Parse(preferences.GetText(MarksKey, "[]")) as JsonArray ?? []).Select(mark => mark!.GetValue<long>());

    public void Fill(IEnumerable<PlayerItem> items)
    {
        var counts = new Dictionary<long, long>();
        foreach (PlayerItem item in Supplies(items))
            counts[item.Id] = item.Value;
        Counts = counts.OrderByDescending(count => count.Key).ToDictionary();
    }

    /// <summary>Takes the counts anew and marks what there is more of than before.</summary>
    public void Refresh(IEnumerable<PlayerItem> items)
    {
        var gone = Counts.Keys.ToHashSet();
        var gained = new List<long>();
        foreach (PlayerItem item in Supplies(items))
        {
            if (item.Value > Counts.GetValueOrDefault(item.Id))
                gained.Add(item.Id);
            Counts[item.Id] = item.Value;
            gone.Remove(item.Id);
        }
        foreach (long id in gone)
            Counts[id] = 0;
        if (gained.Count > 0)
            Store(Unseen.Union(gained));
    }

    public void See(long itemId) => Store(Unseen.Where(id => id != itemId));

    private static IEnumerable<PlayerItem> Supplies(IEnumerable<PlayerItem> items) =>
        items.Where(item => item.Value > 0 && ItemManager.GetItemProto(item.Id)?.SubFaimilyId is 40 or 41 or 60 or 61);

    private void Store(IEnumerable<long> marks) =>
        preferences.Set(MarksKey, new JsonArray([.. marks.Select(id => (JsonNode)id)]).ToJsonString());
}
