using System.Text.Json;
using Keel;

namespace Ostrel.Client.Hub;

/// <summary>The currencies in the top bar. A screen chooses others by posting <see cref="Topic"/> with a JSON list of item ids.</summary>
public sealed class CurrencyColumn : Component
{
    public const string Topic = "AdjustToolbar";

    /// <summary>Items up to this id can be bought or exchanged; the others only show what they are.</summary>
    private const long LastCurrency = 28;

    /// <summary>The usual currencies, each with the place where there is more of it.</summary>
    private static readonly IReadOnlyDictionary<long, string> s_usual = new Dictionary<long, string>
    {
        [9] = "exchangeExp",
        [11] = "exchangeGold",
        [12] = "buy_diamond",
        [26] = "mall_point",
        [28] = "buy_crystal",
    };

    public Template Entry = null!;
    public GameTopBar Bar = null!;

    private readonly List<(long Id, Label Count)> _shown = [];

    /// <summary>Shows how much the player has now.</summary>
    public void Show()
    {
        foreach ((long id, Label count) in _shown)
            count.ShowCount(UserData.Instance.GetItem(id));
    }

    protected override void OnCreated() => this.Observe(Topic, args => Choose(args is [string list, ..] ? list : ""));

    protected override void OnStarted()
    {
        if (_shown.Count == 0)
            Choose("");
    }

    /// <returns>Null for a text that is no list of numbers.</returns>
    private static long[]? Read(string list)
    {
        try
        {
            return list.Length == 0 ? [] : JsonSerializer.Deserialize<long[]>(list);
        }
        catch (JsonException)
        {
            return null;
        }
    }

    private void Choose(string list)
    {
        if (Read(list) is not { } chosen)
            return;
        long[] ids = [.. (chosen.Length > 0 ? chosen : [.. s_usual.Keys]).OrderDescending()];
        if (ids.SequenceEqual(_shown.Select(entry => entry.Id)))
            return;
        Node.DestroyChildren();
        _shown.Clear();
        foreach (long id in ids)
            Add(id);
        Show();
    }

    private void Add(long id)
    {
        if (ItemManager.GetItemProto(id) is not { } item)
            return;
        Node entry = Entry.Spawn(Node);
        entry.Name = $"{id}";
        entry.Part<Sprite>("Icon").Name = item.Icon;
        entry.Child("More")!.Active = id <= LastCurrency;
        if (id <= LastCurrency)
            entry.Need<Button>().Clicked.Add(() => Bar.GotoType(s_usual.GetValueOrDefault(id, "")));
        else
            GameUtil.AddItemTips(entry.Need<Button>(), item);
        _shown.Add((id, entry.Part<Label>("Amount")));
    }
}
