using System.Numerics;
using System.Text.Json.Nodes;
using Keel;
using Orvanta.Common.Net.Service;
using Orvanta.Common.proto;
using Ostrel.Client.Live;
using Ostrel.Rules.Shop;

namespace Ostrel.Client.Boxes;

/// <summary>The page of a rebate machine: it draws a percentage, and pays back that share of the day's payments.</summary>
public sealed class OneArmBanditTemplate : ActivityPage
{
    /// <summary>Numbers that run through the window before the drawn one.</summary>
    private const int Numbers = 16;

    public ActivityHead Head = null!;
    public Label DrawResultText = null!,
        CanDrawTimes = null!,
        CurLockedNumText = null!;
    public Button ArmButton = null!,
        LockRebateButton = null!,
        AwardButton = null!;

    /// <summary>Springs back after it was pulled down.</summary>
    public TweenScale Lever = null!;

    /// <summary>What the player has paid for today, and what he would get back, both in crystals.</summary>
    public Label Paid = null!,
        Due = null!;

    /// <summary>The goals that bring further draws.</summary>
    public Node Tasks = null!;
    public Template Task = null!;
    public Node History = null!;
    public Template AwardItemPrefab = null!;
    public Node NoHistory = null!;

    /// <summary>What other players got back, the latest first.</summary>
    public Label News = null!;

    /// <summary>The server has not answered, or the numbers still run.</summary>
    private bool _isDrawing;

    /// <summary>
    /// Today's payments bring something that waits, or that a draw can still raise. Draws alone call nobody: he would have to waste them.
    /// </summary>
    public static bool IsCalling => Today is { IsReceived: false, Paid: > 0 } today && (today.Due > 0 || Player.GetItem("draw_times") > 0);

    private static UserData Player => UserData.Instance;

    private static RechargeRebate Rebate => Player.RechargeRebateData ??= new RechargeRebate();

    private static RebateDay Today => RebateDay.Of(Rebate, OnlineManager.ServerNow);

    protected override void OnCreated()
    {
        this.Observe(PlayerTopics.ItemChanged, OnItemChangedEvent);
        this.Observe(PlayerTopics.RebateMessageChanged, ShowNews);
    }

    protected override void Fill()
    {
        Head.Show(Activity);
        Tasks.FillRows(Task, ActivityGoals.Of(Activity), static (row, goal) => row.Need<GoalRow>().Show(goal));
        ShowNews();
        Refresh();
    }

    private void ShowNews() =>
        News.Text =
            Player.RechargeRebateRecord.Count == 0
                ? Localized.Text("rebate_no_history")
                : string.Join('\n', Player.RechargeRebateRecord.TakeLast(RebateRules.NewsShown).Reverse());

    private void OnItemChangedEvent()
    {
        if (Activities.Count > 0)
            Refresh();
    }

    private void Refresh()
    {
        RebateDay today = Today;
        bool isOpen = !_isDrawing && !today.IsReceived;
        if (!_isDrawing)
            DrawResultText.Text = $"{today.Drawn}%";
        CanDrawTimes.Text = Localized.Text("rebate_draws", Player.GetItem("draw_times"));
        CurLockedNumText.Text = today.Kept > 0 ? Localized.Text("rebate_locked", today.Kept) : Localized.Text("rebate_none_locked");
        ArmButton.CanPress = isOpen;
        LockRebateButton.CanPress = isOpen && today.Drawn > today.Kept;
        AwardButton.CanPress = isOpen && today.Due > 0;
        Paid.Text = GameUtil.ConvertToString(today.Paid);
        if (!_isDrawing)
            Due.Text = GameUtil.ConvertToString(today.Due);
        History.FillRows(
            AwardItemPrefab,
            (Json.TryParse(Rebate.history) as JsonArray ?? []).Reverse(),
            static (row, day) =>
            {
                int percentage = Math.Max((int)day!["lock_rebate"]!, (int)day["draw_rebate"]!);
                row.Part<Label>("Day").Text = $"{day["receive_time"]}".Split(' ')[0];
                row.Part<Label>("Rebate").Text = $"{percentage}%";
                row.Part<Label>("Amount").Text = GameUtil.ConvertToString(RebateRules.RebateOn((long)day["recharge_diamond"]!, percentage));
            },
            NoHistory
        );
    }

    private void OnClickArm()
    {
        _isDrawing = true;
        Request(Commands.Player.DrawRechargeRebate, new DrawRechargeRebateRequest { PlayerId = Player.Info!.Id }, Spin, Stop);
        Refresh();
    }

    private void OnClickLockRebate() =>
        Request(Commands.Player.LockRechargeRebate, new LockRechargeRebateRequest { PlayerId = Player.Info!.Id }, Refresh);

    private void OnClickAward()
    {
        long crystals = Today.Due;
        GameUtil.Alert(
            Localized.Text("rebate_ask", crystals),
            () =>
                Request(
                    Commands.Player.ReceiveRechargeRebate,
                    new ReceiveRechargeRebateRequest { PlayerId = Player.Info!.Id },
                    Refresh,
                    rewards: [new PlayerItem { Id = ItemId.Get("crystal"), Value = crystals }]
                )
        );
    }

    /// <param name="done">Runs if the page is still there.</param>
    private void Request<TRequest>(
        ServiceCall<TRequest, RechargeRebateResponse> command,
        TRequest request,
        Action done,
        Action? failed = null,
        IReadOnlyList<PlayerItem>? rewards = null
    )
        where TRequest : notnull =>
        command.Ask(
            request,
            reply =>
            {
                Player.RechargeRebateData = reply.Data;
                TipsManager.Instance.RefreshActivityTips();
                GameUtil.ShowItemsPanel(rewards ?? [], "充值返利领取");
                if (this.Exists())
                    done();
            },
            () =>
            {
                if (this.Exists())
                    failed?.Invoke();
            }
        );

    private void Spin()
    {
        if (IsShown)
            Run(DrawProgress());
        else
            Stop();
    }

    /// <summary>A page that is closed on the way loses nothing: the server has drawn already.</summary>
    private IEnumerable<Wait> DrawProgress()
    {
        Lever.Go(new Vector3(1, -0.8f, 1), Vector3.One, seconds: 1);
        IReadOnlyList<int> percentages = RebateRules.PercentagesOf(Activity.ShowTemplate);
        for (int i = 0; i < Numbers; i++)
        {
            DrawResultText.Text = $"{percentages[Engine.Random.Next(percentages.Count)]}%";
            Engine.Sound.Play("Roll2");
            float part = (float)i / Numbers;
            yield return Wait.Seconds(0.03f + (0.25f * part * part));
        }
        Engine.Sound.Play("RewardReceived");
        Stop();
    }

    private void Stop()
    {
        _isDrawing = false;
        Refresh();
    }
}
