using System.Text.Json.Nodes;
using Keel;

namespace Ostrel.Client.App;

/// <summary>The roles of an account, below the one that was played last.</summary>
public sealed class RoleList : Component
{
    private const string WantedKey = "OpenPlayerSelection";

    public PlayerSelectionItem Recent = null!;
    public Template Row = null!;
    public Node Grid = null!;
    public ScrollView Scroll = null!;
    public Toggle SkipsChoice = null!;

    /// <summary>The player wants to choose at each login; else he plays the role that he played last.</summary>
    public static bool IsWanted
    {
        get => Engine.Current.Preferences.GetWhole(WantedKey, 1) == 1;
        set => Engine.Current.Preferences.Set(WantedKey, value ? 1 : 0);
    }

    /// <summary>The role that is marked.</summary>
    public long CurrentPlayerId { get; private set; }

    public void Fill(JsonArray roleList, long lastPlayed)
    {
        List<PlayerServerItemData> roles = [.. roleList.Select(PlayerServerItemData.Read).OfType<PlayerServerItemData>()];
        Grid.FillRows(Row, roles, (row, role) => row.Need<PlayerSelectionItem>().SetData(role));
        Scroll.Reset();
        PlayerServerItemData? recent = roles.Find(role => role.Id == lastPlayed);
        Recent.Node.Active = recent is not null;
        if (recent is not null)
            Recent.SetData(recent);
        SkipsChoice.SetSilently(!IsWanted);
        RefreshSelectedPlayer(lastPlayed);
    }

    public void RefreshSelectedPlayer(long id)
    {
        CurrentPlayerId = id;
        foreach (PlayerSelectionItem row in Node.AllBelow<PlayerSelectionItem>())
            row.RefreshFrame(id);
    }

    protected override void OnCreated() => SkipsChoice.Changed.Add(static isOn => IsWanted = !isOn);
}
