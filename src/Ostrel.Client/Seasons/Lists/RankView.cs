/*
 * Lets the player pick a rank list on the left and a scope at the head, and shows its rows on the
 * right. A new choice goes through Show, which sets _shown, empties the table and calls Load; the
 * table from RankListCache then comes to Fill, and FillRow reads the rows from it. _shown is the
 * key of what is on screen, so an answer for another list or scope is dropped. It is null until
 * the first Show, which has to come before Choose or Fill.
 */
using Keel;
using Orvanta.Common.proto;
using Ostrel.Client.Hub;
using Ostrel.Client.Social;

namespace Ostrel.Client.Seasons;

/// <summary>The rank lists: on the left which there are, on the right the one that is chosen.</summary>
public sealed class RankView : Component
{
    private RankPanelInfo _shown = null!;
    private RankTable _table = new(null, []);

    public Node Lists = null!;
    public Template Heading = null!,
        Entry = null!;
    public HeadItem Head = null!;
    public RecyclingList Rows = null!;
    public ScrollView Scroll = null!;
    public Label Tips = null!;
    public MeritBlock League = null!;

    private static IEnumerable<RankList> Shown => RankList.All.Where(static list => list.IsOpen);

    private bool PaysRewards => _shown is { RankType: RankType2.ALL, List.IsOfLastSeason: false };

    /// <summary>From outside, by the list's id in the tables.</summary>
    public void ShowRankList(long id)
    {
        // An id that no open list has changes nothing: the list on screen stays.
        if (Shown.FirstOrDefault(list => list.Id == id) is { } list)
            Show(new RankPanelInfo(list, RankType2.ALL));
    }

    protected override void OnCreated()
    {
        // The index counts in _table.Rows, so Fill sets _table before it sets Rows.Count.
        Rows.Fill = (row, index) => FillRow(row, _table.Rows[index]);
        Head.ScopeChosen.Add(Choose);
    }

    protected override void OnShown()
    {
        League.Show();
        Lists.DestroyChildren();
        foreach (IGrouping<string, RankList> category in Shown.GroupBy(static list => list.Category))
        {
            Heading.Spawn(Lists).Part<Label>("Text").Key = category.Key;
            foreach (RankList list in category)
            {
                Node entry = Entry.Spawn(Lists);
                entry.Name = list.KeyName;
                entry.Part<Label>("Text").Key = list.Name;
                // The new value of the toggle is not looked at: a change that is reported here
                // starts this list again with the scope ALL. Load therefore marks the entry with
                // SetSilently.
                entry.Need<Toggle>().Changed.Add(_ => Show(new RankPanelInfo(list, RankType2.ALL)));
            }
        }
        // Whoever comes back finds the rows where he left them.
        if (MainUISwitchContrller.Instance.HasComeBack && _shown is not null && Shown.Contains(_shown.List))
            Load(_shown);
        else
            Show(new RankPanelInfo(Shown.First(), RankType2.ALL));
    }

    private void OnLeagues() => RankingDetail.Open();

    private void Choose(RankType2 scope)
    {
        if (scope == _shown.RankType)
            return;
        if (scope == RankType2.FLEET && UserData.Instance.FleetInfo is null)
            GameUtil.Infor("NotJoinFleet");
        else if (scope == RankType2.FRIEND && !FriendManager.Instance.GetFriendsList().Any())
            GameUtil.Infor("NotHaveFriend");
        else
            Show(_shown with { RankType = scope });
        // Runs after a refusal too. _shown is unchanged then, so the head goes back to the scope
        // whose rows are on screen.
        Head.MarkScope(_shown);
    }

    private void Show(RankPanelInfo info)
    {
        _shown = info;
        Fill(new RankTable(null, []));
        Scroll.Reset();
        Load(info);
    }

    private void Load(RankPanelInfo info)
    {
        foreach (Toggle entry in Lists.Children.Select(static child => child.Get<Toggle>()).OfType<Toggle>())
            entry.SetSilently(entry.Node.Name == info.List.KeyName);
        // The empty table from Show has just turned the tip on, before anyone knows whether the
        // list is empty. This has to come before Get, which calls back at once when it has a fresh
        // table.
        Tips.Node.Active = false;
        RankListCache.Instance.Get(
            info,
            table =>
            {
                // Compared by list and scope, as records are. Whoever goes from one list to
                // another and back may still get the answer to his first request.
                if (this.Exists() && _shown == info)
                    Fill(table);
            }
        );
    }

    private void Fill(RankTable table)
    {
        _table = table;
        Head.SetRankType(_shown, table.Own, PaysRewards);
        Rows.Count = table.Rows.Count;
        Tips.Node.Active = table.Rows.Count == 0;
    }

    private void FillRow(Node node, RankRow row)
    {
        node.Need<ScrollRankItem>().SetData(row, _shown.List, PaysRewards);
        node.Need<Button>().Clicked.Set(() => OpenProfile(row));
    }

    private static void OpenProfile(RankRow row)
    {
        if (row.Player is { } player)
            ProfilePanel.Open(player.PlayerId);
        else if (row.Fleet is { } fleet)
            FleetManager.EntranceMgr(FleetManager.FleetType.ToViewFleet, fleet.FleetId);
    }
}
