using Keel;
using Orvanta.Common.proto;
using Ostrel.Client.Tutorials;

namespace Ostrel.Client.Hub;

/// <summary>Celebrates a player who has risen: in rank, with its rewards and what it opens, or in VIP level.</summary>
[Single(NewestWins = true)]
public sealed class TipsHelper : Component
{
    /// <summary>A promotion has room for one row.</summary>
    private const int RewardsInRow = 4;

    public TaskWatch Tasks = null!;

    private bool _isRising;

    /// <summary>Who waits for the end of the promotion that is going on.</summary>
    private Action? _waiting;

    /// <summary>Null outside the hub.</summary>
    public static TipsHelper? Instance => Engine.Current.Singles.Get<TipsHelper>();

    private static UserData Player => UserData.Instance;

    /// <summary>
    /// Asks for the rank that the player's experience has earned, if he does not have it yet, and shows what comes with it.
    /// </summary>
    /// <param name="callback">Runs when all was shown, at once if there is nothing; not during a guide that holds the player or after a refusal.</param>
    /// <returns>Whether a promotion is going on.</returns>
    public bool CheckUpdateRank(Action? callback)
    {
        if (GameGuideManager.IsInGuide && !GuidePanel.LeavesChoice)
            return false;
        ShowUnseen();
        long earned = Cache.Instance.Ranks.LastOrDefault(rank => rank.Experience <= Player.PlayerExperience)?.Level ?? 0;
        if (!_isRising && earned <= Player.GetItem("rank", 1))
        {
            callback?.Invoke();
            return false;
        }
        _waiting += callback;
        if (_isRising)
            return true;
        _isRising = true;
        OnlineManager.ServiceConnection.RequestAsyncWithLoadIndicator(
            Commands.Player.UpdateRank,
            earned,
            OnRisen,
            (code, data) => GiveUp(code, data)
        );
        return true;
    }

    /// <summary>Shows the gained ranks one after the other.</summary>
    public static void ShowUpdateRank(IReadOnlyList<UpdateRank> ranks, Action? callback)
    {
        if (ranks is [var first, ..])
            ShowUpgradeAwards(first.Rewards, () => ShowUpdateRank([.. ranks.Skip(1)], callback), first.Rank);
        else
            callback?.Invoke();
    }

    /// <summary>Shows one promotion with its rewards.</summary>
    public static void ShowUpgradeAwards(IReadOnlyList<PlayerItem> items, Action? callback, long level) =>
        PromptQueue
            .OfScene()
            .Add(
                () =>
                {
                    UpgradeAwardsPanel? panel = UiRoot.Open<UpgradeAwardsPanel>("UpgradeAwardsPanel");
                    panel?.SetData(items, level);
                    return panel;
                },
                callback
            );

    /// <summary>Shows what the player's rank has opened. Crew and simulation have guides that do it.</summary>
    public static void CheckRegularkBattle(Action? callback)
    {
        if (UnlockItem.At(Player.GetItem("rank", 1)) is not { keyName: not ("Sailor" or "Simulation") } feature)
        {
            callback?.Invoke();
            return;
        }
        PromptQueue
            .OfScene()
            .Add(
                () =>
                {
                    var panel = SystemUnlockPanel.Show();
                    panel?.SetData(feature.keyName, null);
                    return panel;
                },
                callback
            );
    }

    public void ShowVipUpgrdeTips()
    {
        long level = Player.GetCurrentPlayerVipLevel();
        long gift = GameDataManager.ShareManager.VipLevels.FirstOrDefault(known => known.Level == level)?.RewardItemId ?? 0;
        PromptQueue
            .OfScene()
            .Add(() =>
            {
                VipUpgradeTipsView? tip = UiRoot.Open<VipUpgradeTipsView>("VipUpgradeTips");
                tip?.ShowTips(level, ItemManager.GetItemProto(gift)?.Icon ?? "");
                return tip;
            });
    }

    protected override void OnCreated()
    {
        this.Observe(PlayerTopics.ExperienceChanged, () => CheckUpdateRank(null));
        this.Observe(PlayerTopics.VipLevelRose, ShowVipUpgrdeTips);
    }

    /// <summary>A promotion among what the player has missed is celebrated first.</summary>
    private static void ShowUnseen()
    {
        List<PlayerItem> gains = UnseenGains.Instance.Take();
        bool isPromoted = gains.RemoveAll(item => item.Id == ItemId.Rank) > 0;
        if (isPromoted)
            ShowUpgradeAwards([.. gains.Take(RewardsInRow)], () => CheckRegularkBattle(null), Player.GetItem("rank"));
        GameUtil.ShowItemsPanel([.. gains.Skip(isPromoted ? RewardsInRow : 0)], "unanswered");
    }

    private void OnRisen(UpdateRankResponse reply)
    {
        if (!this.Exists())
        {
            // He was taken out of the hub meanwhile.
            UnseenGains.Instance.Add(
                reply.Updates.SelectMany(static rank => rank.Rewards.Append(new PlayerItem { Id = ItemId.Rank, Value = 1 }))
            );
            return;
        }
        if (!reply.Success)
        {
            GiveUp(reply.Error, GameDataManager.ShareManager.GetLocalizedString(reply.Error));
            return;
        }
        // A new rank brings tasks and achievements of its own.
        Tasks.GetPlayerTaskInfo();
        TaskWatch.CheckPlayerAchieveInformation();
        ShowUpdateRank(reply.Updates, () => CheckRegularkBattle(Finish));
    }

    /// <summary>More experience may have come in the meantime.</summary>
    private void Finish()
    {
        Action? waiting = _waiting;
        (_isRising, _waiting) = (false, null);
        CheckUpdateRank(waiting);
    }

    private void GiveUp(object? error, object? text)
    {
        Log.Default.ErrorFormat("error {0}: {1}", error, text);
        (_isRising, _waiting) = (false, null);
    }
}
