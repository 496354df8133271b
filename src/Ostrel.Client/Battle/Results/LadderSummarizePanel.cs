/*
 * Shows one battle summary, either right after the match or from the history in the hub. SetData
 * must run first, because it stores the summary that the header, the buttons and the automatic-run
 * check all read. It fills the pages, then decides which buttons and which countdown appear. The
 * ways out depend on the loaded scene: in the hub they switch menus, elsewhere they return to the
 * port.
 */
using System.Text.Json.Nodes;
using Keel;
using Orvanta.Common.proto;
using Ostrel.Client.Hub;
using Ostrel.Client.Live;
using Ostrel.Client.Modes;
using Ostrel.Client.Seasons;
using Ostrel.Client.Ships;

namespace Ostrel.Client.Battle;

/// <summary>The result screen: the header, the tabs and the ways on. Each page fills itself.</summary>
[Single(NewestWins = true)]
public sealed class LadderSummarizePanel : Component
{
    /// <summary>A beginner goes through the port after his first battles.</summary>
    private const long BattlesBeforeGoOn = 2;

    public Label BattleResultText = null!,
        Mode = null!,
        Time = null!;
    public NamePlate Player = null!;
    public ShipTitle Ship = null!;

    /// <summary>The lights behind the result, which take its colour.</summary>
    public List<Widget> Lights = [];
    public Button PortButton = null!;
    public TabRow Tabs = null!;
    public EarningsPage Earnings = null!;
    public LadderSummarizeSailor Sailors = null!;
    public StatisticsPage Personal = null!;
    public TeamPage Team = null!;
    public AutoCombatCountdownView AutoCombatCountdown = null!;
    public Node VictoryBg = null!,
        Mvp = null!,
        SailorTab = null!,
        DropBox = null!,
        GoOnBattleButton = null!,
        ReportsButton = null!,
        FeedbackButton = null!;

    /// <summary>
    /// The numeric values double as tab indexes, as in SetDot and OnTabButtonsClicked, so the order
    /// here has to match the order of the tabs: Sailor is tab 1.
    /// </summary>
    public enum PanelType
    {
        Earnings,
        Sailor,
        Personal,
        Team,
    }

    public BattleSummarize mSummarize { get; private set; } = null!;

    private static bool IsInHub => SceneLoader.loadedSceneName == SceneLoader.Main;

    /// <summary>
    /// Reads mSummarize, so it is usable only after SetData has stored the summary. Without a
    /// battle manager the answer is false, even for the summary of a simulation.
    /// </summary>
    private bool IsInAutomaticRun => BattleManager.Instance is not null && SimulationGameManager.IsSimulation(mSummarize);

    public static LadderSummarizePanel? Open() => UiRoot.Open<LadderSummarizePanel>("LadderSummarizePanel");

    /// <summary>Shows an earlier battle in the hub, in place of the bars and the open menu.</summary>
    public static void ShowHistory(BattleSummarize summary)
    {
        NotificationCenter.DefaultCenter.Announce(HubTopics.Hide);
        MainScene.Instance?.ShowGameTopBar(false);
        MainUISwitchContrller.Instance.CurrentMenuGo?.Active = false;
        // With delay set, the earnings don't animate and the merit check is skipped; isBrieBattle
        // keeps the button to the next battle hidden.
        Open()?.SetData(summary, delay: true, isBrieBattle: true);
    }

    /// <param name="delay">The battle is seen some time after its end: nothing counts up.</param>
    /// <param name="isBrieBattle">A view of the history, which does not lead to the next battle.</param>
    public void SetData(BattleSummarize summarize, bool delay, bool isBrieBattle)
    {
        // Stored before anything else, since ShowHeader, InitDropBox and the countdown check read
        // the property rather than the parameter.
        mSummarize = summarize;
        ShowHeader();
        Earnings.Show(summarize, isAnimated: !delay);
        Sailors.SetData(summarize.Own.SailorSummarizes);
        Personal.Show(summarize);
        Team.Show(summarize);
        SailorTab.Active = SystemConfigManager.Instance.OpenSailorSystem;
        // The dot marks the sailor tab if at least one sailor has risen; opening that tab clears
        // it.
        Tabs.SetDot((int)PanelType.Sailor, summarize.Own.SailorSummarizes.Exists(PvpEndSailorItem.HasRisen));
        InitDropBox();

        UserData player = UserData.Instance;
        // The comparison is strict: with 2 battles fought the button stays hidden, with 3 it
        // appears.
        GoOnBattleButton.Active = !isBrieBattle && player.BattlesFought > BattlesBeforeGoOn;
        ReportsButton.Active = IsInHub;
        FeedbackButton.Active = !SwitchManager.Instance.IsSwitchOpen(SystemSwitchKey.HideENCustomized);
        // Has to run before the next check, because it may hide GoOnBattleButton, and the port
        // button is stressed only once that button is known to be hidden.
        CheckShowAutoCombatCountdown();
        if (!GoOnBattleButton.Active && !IsInHub)
            StressPortButton();
        if (!delay)
            RankManager.Instance.CheckMeritUpgrade();
    }

    /// <summary>
    /// The first match decides. Fleet races and team battles come before the repair gold test, so a
    /// shortage stops only a solo player here: he gets a tip and stays on the panel.
    /// </summary>
    public void OnGoToButtonClicked()
    {
        if (mSummarize.Mode == BattleModes.FleetRace)
            MainUISwitchContrller.Instance.ChangeMenu(MainUIMenu.FleetMatchPanel);
        else if (mSummarize.Own.HasTeam)
            TeamManager.JumpTeamBattle(mSummarize.Mode ?? "");
        else if (mSummarize.Own.LackRepairGold != 0)
            GameUtil.Infor("PVPBattleLackGoldTips");
        else
            SceneLoader.LoadScene(BattleEntry.QueueScene);
    }

    /// <summary>Reports a player who cheated, with what is needed to find the battle.</summary>
    public void OnFeedButtonClick() =>
        ProblemFeedbackPanel.Open(
            ProblemFeedbackPanel.ProblemType.ReportCheating,
            new JsonObject
            {
                ["BattleId"] = $"{mSummarize.BattleInstanceId}",
                ["StartAt"] = $"{mSummarize.StartAt}",
                ["EndAt"] = $"{mSummarize.EndAt}",
            }.ToJsonString()
        );

    /// <summary>To the port.</summary>
    public void OnBackButtonClicked() => Leave(MainUIMenu.Main);

    /// <summary>To the list of reports; from a battle, to the port.</summary>
    public void GoBack() => Leave(MainUIMenu.BattleReportPanel);

    /// <summary>In the hub it gives way to any menu, also to the shop that a purchase leads to.</summary>
    protected override void OnCreated() => this.Observe(HubTopics.RefreshTopBar, Node.Destroy);

    /// <summary>
    /// The requested menu counts only in the hub; elsewhere each caller ends up in the port.
    /// Nothing here destroys the panel: in the hub that happens when RefreshTopBar is announced.
    /// </summary>
    private void Leave(MainUIMenu next)
    {
        if (IsInHub)
        {
            MainUISwitchContrller menus = MainUISwitchContrller.Instance;
            // Counts as a step back unless the main menu is the current one.
            menus.ChangeMenu(next, isBack: menus.CurrentMenu != MainUIMenu.Main);
            return;
        }
        if (IsInAutomaticRun)
            SimulationGameManager.Instance.SimulationMatchFinished = true;
        // Stops a running countdown, which would otherwise still load the queue scene while the
        // player is on his way to the port.
        AutoCombatCountdown.OnCancelButtonClicked();
        GameManager.ShareManager().ReturnToPort();
    }

    private void ShowHeader()
    {
        UserData player = UserData.Instance;
        BattlePlayerSummarize own = mSummarize.Own;
        BattleResultText.ShowResult(own.Result);
        BattleResultText.BottomColor = own.Result.Color;
        BattleResultText.Color = Color.Mix(own.Result.Color, Color.White, 0.7f);
        // Each light takes the hue of the result but keeps its own alpha, so differences in
        // strength between the lights survive.
        foreach (Widget light in Lights)
            light.Color = own.Result.Color.WithAlpha(light.Alpha);
        VictoryBg.Active = own.Result.IsWin;
        // A result that is neither win nor loss falls through to dogfall.
        BattleFeedbackMgr.Instance.Feedback(
            own.Result.IsWin ? BattleFeedbackMgr.Trigger.victory
            : own.Result.IsLoss ? BattleFeedbackMgr.Trigger.defeat
            : BattleFeedbackMgr.Trigger.dogfall
        );
        Mode.Text = Summaries.ModeAndMapOf(mSummarize.BattleId);
        Time.Text = Dates.Minute(mSummarize.EndAt);
        Player.Show(
            player.Info?.Name ?? "",
            player.GetCurrentPlayerVipLevel(),
            GameDataManager.ShareManager.GetMeritLevel(own.Merit).level
        );
        // The ship of an earlier battle may be sold by now.
        if (GameDataManager.ShareManager.GetShipProto(own.PiShipId) is { } type)
            Ship.Show(type, player.GetShip(own.PlayerShipId));
        // A summary without a line for the player compares as null and hides the mark.
        Mvp.Active = mSummarize.OwnLine?.IsMvp == true;
    }

    /// <summary>
    /// Three outcomes in an automatic run. With no runs left, the button to the next battle
    /// disappears and nothing counts down. With runs left and no repair gold lacking, the countdown
    /// starts. With gold lacking, neither happens and the button stays as SetData set it.
    /// </summary>
    private void CheckShowAutoCombatCountdown()
    {
        if (!IsInAutomaticRun)
            return;
        if (BattleManager.AutoCombatCount < 1)
            GoOnBattleButton.Active = false;
        else if (mSummarize.Own.LackRepairGold == 0)
            AutoCombatCountdown.Show();
    }

    /// <summary>The only way on takes the primary look.</summary>
    private void StressPortButton()
    {
        // Sets both the sprite shown now and the button's normal sprite, so the look holds when
        // the button returns to its normal state.
        PortButton.Node.Need<Sprite>().Name = PortButton.NormalSprite = "ButtonPrimary";
        foreach (Node sign in PortButton.Node.Children)
            sign.Need<Widget>().Color = Engine.Assets.Style.Color("onAccent");
    }

    /// <summary>
    /// Without a box, or with an item that has no prototype, DropBox keeps the state it already
    /// had.
    /// </summary>
    private void InitDropBox()
    {
        if (mSummarize.Own.DropBox is not { } box || ItemManager.GetItemProto(box.DropBoxId) is not { } item)
            return;
        DropBox.Active = true;
        DropBox.Part<Sprite>("BoxIcon").Name = item.Icon;
    }

    /// <summary>
    /// Relies on InitDropBox having activated the node only for a summary with a box; the
    /// null-forgiving access depends on that. Hiding the node first means the box can be opened
    /// once per showing.
    /// </summary>
    private void OnDropBoxClick()
    {
        DropBox.Active = false;
        GameUtil.ShowItemsPanel(mSummarize.Own.DropBox!.Items, "战斗结束掉落的礼包");
    }

    private void OnTabButtonsClicked(int page)
    {
        if (page == (int)PanelType.Sailor)
            Tabs.SetDot(page, false);
    }
}
