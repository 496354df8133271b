using Keel;
using Orvanta.Common.proto;

namespace Ostrel.Client.Social;

/// <summary>A page of the friends' menu: a list of players.</summary>
public abstract class PlayerListPage : Component
{
    public Node Rows = null!,
        Empty = null!;

    /// <summary>The rows that are shown, in their order.</summary>
    protected List<FriendItem> Items { get; private set; } = [];

    protected static FriendManager Friends => FriendManager.Instance;

    /// <summary>Fills the list anew.</summary>
    public abstract void UpdateList();

    protected void InitPlayerList(IReadOnlyCollection<PlayerInfo> players, IReadOnlyDictionary<long, FleetAbstract>? fleets = null)
    {
        Items = Rows.FillRows(
                Engine.Assets.Template("social/FriendItem")!,
                players,
                (row, player) =>
                {
                    row.Name = $"{player.Id}";
                    FriendItem item = row.Need<FriendItem>();
                    item.Show(player, fleets?.GetValueOrDefault(player.Id));
                    UpdateButtons(item);
                },
                Empty
            )
            .ConvertAll(row => row.Need<FriendItem>());
    }

    /// <summary>Shows on every row what is still to be done.</summary>
    protected void RefreshButtons() => Items.ForEach(UpdateButtons);

    protected abstract void UpdateButtons(FriendItem item);

    /// <summary>A page that is closed catches up when it opens.</summary>
    protected void UpdateWhenShown()
    {
        if (Node.ActiveInTree)
            UpdateList();
    }

    protected override void OnShown() => UpdateList();
}
