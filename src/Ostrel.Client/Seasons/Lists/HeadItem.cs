/*
 * Turns a RankPanelInfo into texts, tabs and reward tiers in SetRankType. The tabs stand in the
 * order of _scopes, so OnScope can turn a tab's index into the scope it raises through
 * ScopeChosen, and MarkScope a scope into an index. MarkScope doesn't fill _scopes, so SetRankType
 * has to run before it.
 */
using Keel;
using Orvanta.Common.proto;

namespace Ostrel.Client.Seasons;

/// <summary>The head of a rank list: whose places it shows, when it closes, what the places pay, and the player's own row.</summary>
public sealed class HeadItem : Component
{
    private const float TierHeight = 150;

    private IReadOnlyList<RankType2> _scopes = [];

    public Label Title = null!,
        TipsLabel = null!;
    public CountDownLabel LeftTimeLabel = null!;
    public TabRow Scopes = null!;
    public Node Rewards = null!,
        RankItem = null!;
    public Template Tier = null!;

    public Signal<RankType2> ScopeChosen { get; } = new();

    /// <param name="own">Null until the list has come.</param>
    public void SetRankType(RankPanelInfo info, RankRow? own, bool paysRewards)
    {
        RankList list = info.List;
        Title.Key = list.Name;
        TipsLabel.Key = list.IsOfFleets ? "rank_fleet_tips" : list.Tips;
        LeftTimeLabel.Node.Active = !list.IsOfLastSeason && RankManager.Instance.IsRankingOpen();
        if (LeftTimeLabel.Node.Active)
            LeftTimeLabel.CountTo(RankManager.Instance.SeasonInstace!.EndAt);
        // Tabs are rebuilt only when the choices differ; _scopes changes with them, or the indexes
        // would no longer match.
        if (!_scopes.SequenceEqual(list.Scopes))
        {
            _scopes = [.. list.Scopes];
            Scopes.SetTabs(_scopes.Select(static scope => $"RankType{scope}"));
        }
        MarkScope(info);

        Rewards.FillRows(Tier, paysRewards ? list.Rewards.Index() : [], (tier, reward) => ShowTier(tier, list.Rewards, reward.Index));
        // The list moves up where nothing is paid.
        Rewards.Need<Widget>().Height = paysRewards ? TierHeight : 0;
        RankItem.Active = own is not null;
        if (own is not null)
            RankItem.Need<ScrollRankItem>().SetData(own, list, paysRewards);
    }

    public void MarkScope(RankPanelInfo info)
    {
        // A list open to RankType2.ALL alone has nothing to choose, so its tabs are hidden.
        Scopes.Node.Active = _scopes.Count > 1;
        // First throws if the list doesn't offer info.RankType.
        Scopes.Current = _scopes.Index().First(scope => scope.Item == info.RankType).Index;
    }

    private static void ShowTier(Node tier, IReadOnlyList<RankReward> rewards, int index)
    {
        // A tier starts after the last place of the one before, so rewards must ascend by
        // LastPlace: 1, 3, 10 give "1", "2–3", "4–10".
        long first = index == 0 ? 1 : rewards[index - 1].LastPlace + 1,
            last = rewards[index].LastPlace;
        tier.Part<Label>("Places").Text = first == last ? $"{first}" : $"{first}–{last}";
        tier.Part<Itemicon>("Item").Show(rewards[index].Items[0]);
    }

    private void OnScope(int index) => ScopeChosen.Raise(_scopes[index]);
}
