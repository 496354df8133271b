using Keel;

namespace Ostrel.Client.App;

/// <summary>The servers, two in a row, below the one in use.</summary>
public sealed class ServerList : Component
{
    /// <summary>The window grows with the list up to so many rows; a longer one scrolls.</summary>
    private const int MostRowsShown = 5;

    private const float FrameHeight = 650,
        RowHeight = 148;

    public ServerSelectionItem Recent = null!;
    public Template Row = null!,
        Filler = null!;
    public Node Grid = null!;
    public Widget Window = null!;
    public Toggle AsksForRole = null!;

    public void Fill(IReadOnlyList<OnlineManager.Server> servers)
    {
        Grid.FillRows(Row, servers, (row, server) => row.Need<ServerSelectionItem>().SetData(server));
        if (servers.Count % 2 == 1)
            Filler.Spawn(Grid);
        Window.Height = FrameHeight + RowHeight * Math.Min((servers.Count + 1) / 2, MostRowsShown);
    }

    protected override void OnCreated() => AsksForRole.Changed.Add(static isOn => RoleList.IsWanted = isOn);

    protected override void OnStarted() => AsksForRole.SetSilently(RoleList.IsWanted);
}
