/*
 * Fills the page on showing: the season's sign and rules, the best rank, one row for each merit
 * level, and then the selection of the current league. Select serves both that first choice and
 * later clicks on rows, and redraws the details from the level it is given. It finds rows by node
 * name, which InitLevelItem sets to the level's name key, so the rows must be filled before it
 * runs. A language change repeats the whole filling.
 */
using Keel;

namespace Ostrel.Client.Seasons;

/// <summary>Explains ranked matches: the season, its rules, and what each league pays and which ships it takes.</summary>
public sealed class RankingDetail : Component
{
    /// <summary>From this league on, only the best get through.</summary>
    private const long HighLeagues = 16;

    public SeasonSign Season = null!;
    public Label BestRank = null!,
        Content = null!,
        League = null!,
        Detail = null!,
        ShipLimit = null!;
    public ScrollView RankScroll = null!;
    public Node Ranks = null!,
        HaveReward = null!,
        NoReward = null!;
    public Template RankItem = null!;
    public RewardShelf Rewards = null!,
        SeasonRewards = null!;

    private static GameDataManager Tables => GameDataManager.ShareManager;

    public static void Open() => UiRoot.Open<RankingDetail>("RankingDetail");

    protected override void OnShown()
    {
        RankManager ranks = RankManager.Instance;
        Season.Show();
        Content.Text = ranks.CurrentSeason.Detail.Content;
        BestRank.Text = Localized.Text(
            "ranking_Best_Ranking",
            Engine.Texts[Tables.GetMeritLevel(ranks.SeasonData?.MostMerit ?? 0).nameKey]
        );
        Ranks.FillRows(RankItem, Tables.MeritLevels, InitLevelItem);
        Select(Tables.GetCurrentMeritLevel());
    }

    private void OnLanguageChanged() => OnShown();

    private void InitLevelItem(Node item, MeritLevel level)
    {
        item.Name = level.nameKey;
        GameUtil.SetPlayerRankSprite(item.Part<Sprite>("RankIcon"), level.level);
        item.Part<Label>("RankName").Key = level.nameKey;
        item.Part<Label>("Merit").Text = GameUtil.ConvertToString(level.requiredMerit);
        item.Child("ProtectIcon")!.Active = level.levelProtect;
        item.Child("Done")!.Active = IsPaid(level);
        item.Child("Own")!.Active = level == Tables.GetCurrentMeritLevel();
        item.Need<Button>().Clicked.Set(() => Select(level));
    }

    /// <summary>
    /// A comparison with null is false, so no level counts as paid while the season data is
    /// missing. With a rewarded rank of 5, level 5 is paid if it has rewards, and level 6 is not.
    /// </summary>
    private static bool IsPaid(MeritLevel level) =>
        level.rewards.Count > 0 && level.level <= RankManager.Instance.SeasonData?.RewardedMeritRank;

    private void Select(MeritLevel level)
    {
        foreach (Node item in Ranks.Children)
            item.Child("FocusIcon")!.Active = item.Name == level.nameKey;
        RankScroll.Show(Ranks.Child(level.nameKey)!);
        League.Key = level.nameKey;
        Detail.Key = level.level >= HighLeagues ? "LocalizeString78" : "LocalizeString312";
        ShipLimit.Text = Localized.Text(
            "ranking_ship_level",
            GameUtil.GetRomanNumeralByLevel((int)level.MinShipLevel),
            GameUtil.GetRomanNumeralByLevel((int)level.MaxShipLevel)
        );
        // Paid rewards appear as the table has them; those not yet paid go through MarkReplaced
        // first.
        Rewards.Show(IsPaid(level) ? level.rewards : Replacement.MarkReplaced(level.rewards));
        SeasonRewards.Show(level.seasonRewards);
        // The two marks are not opposites: a level whose rewards are still to be paid shows
        // neither.
        HaveReward.Active = IsPaid(level);
        NoReward.Active = level.rewards.Count == 0;
    }
}
