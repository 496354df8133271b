/*
 * Open asks the server for the player's standing and shows the page only from the answer, so
 * OnShown can read the stored standing. OnShown fills the race's texts and the row of ranks, then
 * selects a rank; clicks on the rows go through the same Select. Rows are found again by the name
 * InitItem gives them, so both methods must build that name alike.
 */
using Keel;
using Orvanta.Common.proto;

namespace Ostrel.Client.Seasons;

/// <summary>Explains the sprint race: its rules, and the ranks with their rewards.</summary>
public sealed class SprintDetail : Component
{
    public CountDownLabel EndTime = null!;
    public Label BestRank = null!,
        Content = null!,
        RankName = null!,
        StarsText = null!;
    public ScrollView Strip = null!;
    public Node RankList = null!,
        Stars = null!,
        NoReward = null!;
    public Template Rank = null!,
        Star = null!;
    public RewardShelf Rewards = null!;

    private static IReadOnlyList<SprintRank> Ranks => SprintRankManager.SprintLevels;

    private static SprintRaceData? Standing => UserData.Instance.SprintRaceData;

    public static void Open() => SprintRankManager.RefreshPlayerSprintData(static () => UiRoot.Open<SprintDetail>("SprintDetail"));

    protected override void OnShown()
    {
        EndTime.Node.Active = SprintRankManager.IsOpening();
        if (SprintRankManager.SeasonInstace is { } race)
        {
            EndTime.CountTo(race.EndAt);
            Content.Key = race.Desc ?? "";
        }
        BestRank.Text = Standing is { BestRankInHistory: > 0 and var best }
            ? Localized.Text("sprint_best", best)
            : Localized.Text("sprint_no_best");
        RankList.FillRows(Rank, Ranks, InitItem);
        // Without a standing, the first entry is selected, the rank in which everybody begins. The
        // table must hold at least one rank.
        Select(Ranks.FirstOrDefault(IsOwn) ?? Ranks[0]);
    }

    private void OnLanguageChanged() => OnShown();

    private static bool IsOwn(SprintRank rank) => rank.Rank == Standing?.Rank;

    /// <summary>
    /// A smaller number is a higher rank: with a best of 3, ranks 3, 4 and 5 are reached and rank 2
    /// is not. A best of 0 means none is.
    /// </summary>
    private static bool IsReached(SprintRank rank) => Standing is { BestRankInHistory: > 0 and var best } && rank.Rank >= best;

    private void InitItem(Node item, SprintRank rank)
    {
        item.Name = $"Rank{rank.Rank}";
        item.Part<Label>("Number").Text = rank.Rank.ToString();
        item.Child("Done")!.Active = IsReached(rank) && rank.Rewards.Count > 0;
        item.Child("Own")!.Active = IsOwn(rank);
        item.Need<Button>().Clicked.Set(() => Select(rank));
    }

    private void Select(SprintRank rank)
    {
        foreach (Node item in RankList.Children)
            item.Child("Focus")!.Active = item.Name == $"Rank{rank.Rank}";
        Strip.Show(RankList.Child($"Rank{rank.Rank}")!);
        RankName.Text = Localized.Text("sprint_rank", rank.Rank);
        StarsText.Text = Localized.Text("sprint_stars", rank.Stars);
        // The player's own rank is tested first, since it may count as reached too and would then
        // show all its stars. With 2 points in a rank of 5 stars, indexes 0 and 1 are lit. Other
        // reached ranks are full, even those above the present one. IsOwn is false without a
        // standing, so Standing is not null in its branch.
        int earned =
            IsOwn(rank) ? Standing!.Point
            : IsReached(rank) ? rank.Stars
            : 0;
        Stars.FillRows(
            Star,
            Enumerable.Range(0, rank.Stars),
            (star, index) => star.Need<Sprite>().Color = Engine.Assets.Style.Color(index < earned ? "accent" : "line")
        );
        Rewards.Show(rank.Rewards);
        NoReward.Active = rank.Rewards.Count == 0;
    }
}
