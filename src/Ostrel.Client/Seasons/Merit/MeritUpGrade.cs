using Keel;
using Orvanta.Common.proto;

namespace Ostrel.Client.Seasons;

/// <summary>Hands over what a league pays when it is first reached. One that is taken gives way to the next.</summary>
public sealed class MeritUpGrade : Component
{
    public Sprite MeritIcon = null!;
    public Label Name = null!,
        Number = null!;
    public RewardShelf Rewards = null!;

    private static RankManager Ranks => RankManager.Instance;

    /// <summary>Null when there is nothing to take any more.</summary>
    public static MeritUpGrade? Open()
    {
        if (Ranks.UnclaimedLevel is not { } level || UiRoot.Open<MeritUpGrade>("MeritUpPanel") is not { } panel)
            return null;
        panel.SetData(level);
        return panel;
    }

    /// <summary>What the player has may have changed without this panel: when an answer was lost, or the season is over.</summary>
    protected override void OnCreated() => this.Observe(PlayerTopics.SeasonChanged, ShowNext);

    private void SetData(MeritLevel level)
    {
        GameUtil.SetPlayerRankSprite(MeritIcon, level.level);
        Name.Key = level.nameKey;
        Number.Text = Localized.Text("LevelMilitary", level.level);
        Rewards.Show(Replacement.MarkReplaced(level.rewards));
    }

    private void ShowNext()
    {
        if (Ranks.UnclaimedLevel is { } next)
            SetData(next);
        else
            Node.Destroy();
    }

    private void ReceiveMeritUpItems()
    {
        if (Ranks.SeasonData is not { } data)
            return;
        long level = data.RewardedMeritRank + 1;
        Commands.Season.ReceiveMeritRankReward.Ask(
            new ReceiveMeritRankRewardRequest { SeasonId = data.SeasonId, Rank = level },
            _ =>
            {
                // A push may have brought newer data in between.
                if (Ranks.SeasonData is { } current && current.SeasonId == data.SeasonId)
                    current.RewardedMeritRank = Math.Max(current.RewardedMeritRank, level);
                if (this.Exists())
                    ShowNext();
            }
        );
    }
}
