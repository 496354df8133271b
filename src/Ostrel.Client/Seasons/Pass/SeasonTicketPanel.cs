/*
 * Shows one season pass at a time and lets the player buy it, follow its tasks and collect its
 * levels. Open reads the passes anew, restores the tab from s_selected, then calls Fill for the
 * contents and ShowOwnLevel to scroll. Changes in the player's data and a collected reward call
 * only Fill, so the tab and the list of passes stay as they are. _passes and the tabs have to
 * change together, because a tab's index is also the index of its pass.
 */
using Keel;
using Orvanta.Common.proto;
using Ostrel.Client.Hub;
using Ostrel.Client.Live;
using Ostrel.Client.Shop;
using Ostrel.Rules.Catalogue;

namespace Ostrel.Client.Seasons;

/// <summary>The season passes that the player has or can buy: levels, tasks, and what comes with the pass at once.</summary>
public sealed class SeasonTicketPanel : Component
{
    /// <summary>
    /// These are the indices of the tabs in TaskTypes. FillTasks loops from the first to the last
    /// and takes what lies below SeasonTasks as renewing, so their order matters.
    /// </summary>
    private const int DayTasks = 0,
        WeekTasks = 1,
        SeasonTasks = 2;

    /// <summary>
    /// Static, so the choice outlives the panel. It holds an item id and not a tab index, since the
    /// list of passes can differ the next time.
    /// </summary>
    private static readonly LoginValue<long> s_selected = new();

    private List<SeasonPassProto> _passes = [];

    public TabRow Passes = null!,
        TaskTypes = null!;
    public Sprite Emblem = null!;
    public Label Name = null!,
        CurrentTicketLevel = null!,
        CurrentTicketLevelDetail = null!,
        TaskHint = null!;
    public ProgressBar Progress = null!;
    public CountDownLabel EndTime = null!;

    /// <summary>When the daily or weekly tasks begin anew.</summary>
    public CountDownLabel Renewal = null!;
    public PriceLabel Price = null!;
    public Node BuyTicketButton = null!,
        CollectButton = null!,
        Levels = null!,
        Tasks = null!;
    public ScrollView LevelStrip = null!,
        TaskListScrollView = null!;
    public Template Level = null!,
        Task = null!;
    public RewardShelf DisplayItems = null!;
    public MainSceneCarouselBanner Banner = null!;

    /// <summary>
    /// Throws while _passes is empty. Open leaves before it gets here, and Fill checks the count
    /// first.
    /// </summary>
    private SeasonPassProto Current => _passes[Passes.Current];

    /// <param name="seasonPassItemID">The pass to show, if the caller names one.</param>
    public void RefreshUI(object? seasonPassItemID)
    {
        // Only a boxed long matches. Null or another type keeps the pass that was chosen before.
        if (seasonPassItemID is long id)
            s_selected.Value = id;
        Open();
    }

    protected override void OnCreated()
    {
        this.Observe(PlayerTopics.InfoChanged, Fill);
        this.Observe(PlayerTopics.TasksChanged, Fill);
    }

    protected override void OnShown() => Open();

    private void OnLanguageChanged() => Open();

    private void Open()
    {
        _passes = SeasonPassStatus.Shown;
        if (_passes.Count == 0)
        {
            GameUtil.Infor("season_pass_none");
            MainUISwitchContrller.Instance.Back();
            return;
        }
        Passes.Node.Active = _passes.Count > 1;
        Passes.SetTabs(_passes.Select(static pass => pass.Name));
        // FindIndex gives -1 when no pass was chosen yet or the chosen one is no longer listed;
        // the first tab is taken then.
        Passes.Current = Math.Max(0, _passes.FindIndex(static pass => pass.SeasonPassItemID == s_selected.Value));
        Fill();
        ShowOwnLevel();
    }

    /// <summary>
    /// The index is not used: the pass is read through Passes.Current, which has to hold the new
    /// tab by now.
    /// </summary>
    private void OnPass(int index)
    {
        s_selected.Value = Current.SeasonPassItemID;
        Fill();
        ShowOwnLevel();
    }

    private void Fill()
    {
        if (!IsShown || _passes.Count == 0)
            return;
        SeasonPassProto pass = Current;
        foreach ((int index, SeasonPassProto other) in _passes.Index())
            Passes.SetDot(index, other.HasNews);
        Emblem.Name = pass.Picture;
        Name.Key = pass.Name;
        EndTime.Format = pass.NextEndText;
        EndTime.CountTo(pass.NextEnd);
        long experience = pass.Held?.SeasonPassExp ?? 0;
        (SeasonPassRewardProto? level, long next) = pass.LevelAt(experience);
        CurrentTicketLevel.Text = Localized.Text("season_pass_level", level?.Level ?? 0);
        CurrentTicketLevelDetail.Text = next > 0 ? $"{experience} / {next}" : GameUtil.ConvertToString(experience);
        // The bar counts within the level, the label above from the start. If the level was
        // reached at 100, the next is at 250 and the experience is 160, the bar stands at 60 / 150
        // = 0.4 while the label says 160 / 250. Without a next level the bar is full; before the
        // first level the count starts at 0.
        Progress.Value = next > 0 ? (float)(experience - (level?.LevelUp ?? 0)) / (next - (level?.LevelUp ?? 0)) : 1;

        BuyTicketButton.Active = pass.Buyable;
        // Without a good the label keeps its old price, but Buyable is false then and the button
        // is hidden.
        if (pass.Good is { } good)
            Price.SetPrice(good);
        CollectButton.Active = pass.HasReward;
        Levels.FillRows(Level, pass.Levels, (node, row) => node.Need<SeasonTicketRewardItem>().SetData(row, pass.StateOf(row), OnCollect));
        DisplayItems.Show(pass.Gifts);
        Banner.WorkForSeasonPassID = pass.SeasonPassItemID;
        FillTasks();
    }

    /// <summary>The pass that is shown has ended, or can no longer be collected from or bought.</summary>
    private void OnTimeOver()
    {
        // A pass that has only moved from running to its days of collecting is still listed, so
        // Fill is enough for the new countdown. Open is for a changed list, as it builds the tabs
        // anew. When the panel is hidden, Fill returns at once.
        if (IsShown && !_passes.SequenceEqual(SeasonPassStatus.Shown))
            Open();
        else
            Fill();
    }

    private static List<Goal> GoalsOf(SeasonPassProto pass, int taskType)
    {
        // IsActive is false without a held pass, and so Held cannot be null below.
        if (!pass.IsActive)
            return [];
        var lists = new Attributes(pass.Held!.Attributes);
        List<long> ids = taskType switch
        {
            DayTasks => lists.SeasonPass_DayTasks,
            WeekTasks => lists.SeasonPass_WeekTasks,
            _ => lists.SeasonPass_SeasonTasks,
        };
        return [.. TaskGoals.Of(type => ids.Contains(type.Id))];
    }

    private void FillTasks()
    {
        SeasonPassProto pass = Current;
        // Dots are set for all three types, not just the open one, so a reached goal shows on a
        // tab that is not chosen.
        for (int type = DayTasks; type <= SeasonTasks; type++)
            TaskTypes.SetDot(type, GoalsOf(pass, type).Exists(goal => goal.State == GoalState.Reached));
        Tasks.FillRows(Task, GoalsOf(pass, TaskTypes.Current), static (row, goal) => row.Need<GoalRow>().Show(goal), TaskHint.Node);
        // Season tasks do not renew, and neither do those of a pass that is not active.
        Renewal.Node.Active = pass.IsActive && TaskTypes.Current < SeasonTasks;
        if (Renewal.Node.Active)
            Renewal.CountTo(DayRollOver.Next(isWeek: TaskTypes.Current == WeekTasks));
        TaskHint.Key = pass.Held is null ? "season_pass_tasks_locked" : "season_pass_tasks_over";
    }

    private void OnTaskType(int type)
    {
        FillTasks();
        TaskListScrollView.Reset();
    }

    private void ShowOwnLevel()
    {
        SeasonPassProto pass = Current;
        // Counts the collected levels from the start, which gives the index of the first that is
        // not. With four collected, index 4 is the fifth level; with all 30 collected, 30 is cut
        // to 29, the last. Without the pass it is 0. Levels.Children comes from Fill, so that has
        // to run first.
        int next = pass.Levels.TakeWhile(level => pass.StateOf(level) == PassLevelState.Collected).Count();
        LevelStrip.Show(Levels.Children[Math.Min(next, pass.Levels.Count - 1)]);
    }

    private void OnClickBuySeasonPass() => Current.Buy();

    /// <summary>The shop of the pass's points.</summary>
    private void OnClickOpenShopStore() =>
        ShopGoodManager.SwitchToShopPrefab(
            ShopGoodManager.Instance.GetOpenShopCategoryInfoList().Find(tab => tab.Group == Current.ShopCategoryGroup)?.KeyName ?? ""
        );

    /// <summary>The server pays for all levels that are reached.</summary>
    private void OnCollect()
    {
        var request = new ReceiveSeasonPassRewardsRequest { SeasonPassId = Current.SeasonPassItemID };
        Commands.Player.ReceiveSeasonPassRewards.Ask(
            request,
            reply =>
            {
                List<PlayerItem> items = UserData.Instance.PlayerItems?.Items ?? [];
                // Puts the answered pass in place of the player's item with the same id, so that
                // StateOf sees the collected levels when Fill runs. This is done even if the panel
                // has gone meanwhile; only Fill needs it to exist.
                if (reply.SeasonPass is { } pass && items.FindIndex(item => item.Id == pass.Id) is >= 0 and var index)
                    items[index] = pass;
                GameUtil.ShowItemsPanel(reply.ShowItems, "领取季票等级奖励");
                if (this.Exists())
                    Fill();
            }
        );
    }
}
