/*
 * Turns one BattleSummarize into the labels for the player's deeds, earnings, costs and day. Show
 * writes or counts up the main numbers, hands over to ShowDeeds, ShowCosts, ShowStanding and
 * ShowDay, and then fills the detailed list with the lines of RewardLine.Of. Call Show once for a
 * page, since ShowStanding takes its room out of the current height of Rewards. Afterwards the
 * number of battles left follows the topic observed in OnCreated.
 */
using System.Globalization;
using Keel;
using Orvanta.Common.proto;
using Ostrel.Client.Modes;

namespace Ostrel.Client.Battle;

/// <summary>The first page of the result: what the player did, and what it earned and cost him.</summary>
public sealed class EarningsPage : Component
{
    /// <summary>With this many battles left today, the number is not shown.</summary>
    private const long PlentyOfEnergy = 6;

    /// <summary>Seconds between the starts of two counting numbers.</summary>
    private const float Pace = 0.25f;

    public Sprite ShipPicture = null!;
    public Label DamageCount = null!,
        SinkCount = null!,
        Place = null!,
        GoldCount = null!,
        ShipExpCount = null!,
        ExpCount = null!,
        PlayerExpCount = null!,
        Costs = null!,
        NetGold = null!,
        GoldFine = null!,
        ShipExperienceFine = null!,
        BattleEvent = null!,
        WinningRate = null!,
        RemainingBattles = null!;
    public MedalShelf PerformanceGrid = null!;
    public MeritChange MeritBlock = null!;
    public SprintRankItem Sprint = null!;

    /// <summary>Holds the rewards or their details. It gives room to the league or the sprint rank.</summary>
    public Widget Rewards = null!;
    public Node NormalReward = null!,
        CombatDeplete = null!,
        TKPunish = null!,
        BemainderBattle = null!,
        DetailedReward = null!;
    public Template DetailedRewardProto = null!;

    /// <summary>
    /// Costs are shown while this switch is open. It governs both the CombatDeplete block and the
    /// cost lines of the detailed list, so the two agree.
    /// </summary>
    private static bool ShowsCosts => SwitchManager.Instance.IsSwitchOpen(SystemSwitchKey.HideKRCustomized);

    public void Show(BattleSummarize summary, bool isAnimated)
    {
        BattlePlayerSummarize own = summary.Own;
        PlayerSummarizeRewards rewards = summary.OwnRewards;
        (Label Label, long Value)[] numbers =
        [
            (DamageCount, own.BattleStatistics?.Damage ?? 0),
            (GoldCount, rewards.GoldBeforeCosts),
            (ShipExpCount, rewards.ShipExperience),
            (ExpCount, rewards.Amount("battle_experience")),
            (PlayerExpCount, rewards.Amount("experience")),
        ];
        // The order of the array is the order of the counting: the damage gets 0.25, the gold 0.5
        // and the last number 1.25 seconds.
        foreach ((int index, (Label label, long value)) in numbers.Index())
        {
            if (isAnimated)
                label.CountUp(value, Pace * (index + 1));
            else
                label.Text = GameUtil.ConvertToString(value);
        }
        ShowDeeds(summary);
        ShowCosts(rewards);
        ShowStanding(summary, isAnimated);
        ShowDay(own);
        DetailedReward.FillRows(DetailedRewardProto, RewardLine.Of(summary, ShowsCosts), ShowLine);
    }

    protected override void OnCreated() => this.Observe(PlayerTopics.PvpEnergyChanged, ShowEnergy);

    private static void ShowLine(Node row, RewardLine line)
    {
        row.Part<Sprite>("Sprite").Name = line.Icon;
        row.Part<Label>("Name").Key = line.Key;
        row.Part<Label>("Add").Text = line.Bonuses;
        row.Part<Label>("Value").Text = Summaries.Signed(line.Amount);
    }

    private void ShowDeeds(BattleSummarize summary)
    {
        if (GameDataManager.ShareManager.GetShipProto(summary.Own.PiShipId) is { } type)
            GameUtil.SetShipIcon(ShipPicture, type.KeyName);
        SinkCount.Text = (summary.Own.BattleStatistics?.Sinks ?? 0).ToString();
        // Score counts from 0, so a score of 2 among 14 players reads "3/14". Without a line of
        // his own the player gets a dash.
        Place.Text = summary.OwnLine is { } line ? $"{line.Score + 1}/{summary.BriefSummrizes.Count}" : "-";
        PerformanceGrid.Show(summary.Own.DamageEffects, Pace);
    }

    private void ShowCosts(PlayerSummarizeRewards rewards)
    {
        CombatDeplete.Active = ShowsCosts;
        // Costs and fines arrive as positive amounts and are negated for display. With 900 gold
        // left after costs of 300, GoldCount has 1200, Costs "-300" and NetGold "+900".
        Costs.Text = Summaries.Signed(-rewards.Costs);
        Costs.Color = Engine.Assets.Style.Color(rewards.Costs > 0 ? "danger" : "soft");
        NetGold.Text = Summaries.Signed(rewards.Amount("gold"));
        TKPunish.Active = rewards.GoldPunish != 0 || rewards.ShipExperiencePunish != 0;
        GoldFine.Text = Summaries.Signed(-rewards.GoldPunish);
        ShipExperienceFine.Text = Summaries.Signed(-rewards.ShipExperiencePunish);
    }

    private void ShowStanding(BattleSummarize summary, bool isAnimated)
    {
        Component? standing = summary.Mode switch
        {
            BattleModes.Ranking => MeritBlock,
            BattleModes.SprintRace => Sprint,
            _ => null,
        };
        if (standing is null)
            return;
        standing.Node.Active = true;
        // The block that appears needs its own height plus one gap of the table around it. Rewards
        // gives up exactly that much, so the parent must have a Table.
        Rewards.Height -= standing.Node.Need<Widget>().Height + standing.Node.Parent!.Need<Table>().Gap.Y;
        // Merit is passed as the total after the battle, from the player's line if there is one
        // and else from his own result. MeritChange works back from it to the start.
        if (standing == Sprint)
            Sprint.Init(summary);
        else
            MeritBlock.Show(summary.OwnLine?.PlayerMerit ?? summary.Own.Merit, summary.OwnRewards.Amount("merit"), isAnimated);
    }

    private void ShowDay(BattlePlayerSummarize own)
    {
        BattleEvent.Text = own.DayPvpSummarizeCnt.ToString();
        // The cast keeps the fraction: 7 wins in 12 battles give "58%". With no battles today the
        // label keeps its text, as there is nothing to divide by.
        if (own.DayPvpSummarizeCnt != 0)
            WinningRate.Text = ((double)own.DayPvpWinCnt / own.DayPvpSummarizeCnt).ToString("0%", CultureInfo.InvariantCulture);
        // Five battles left show the block and six hide it. This is decided here, while ShowEnergy
        // renews only the number.
        BemainderBattle.Active = UserData.Instance.GetDayRemainPvpEnergy() < PlentyOfEnergy;
        ShowEnergy();
    }

    private void ShowEnergy() => RemainingBattles.Text = UserData.Instance.GetDayRemainPvpEnergy().ToString();

    private void OnDetailedRewardButtonClick(bool isOpen) => (DetailedReward.Active, NormalReward.Active) = (isOpen, !isOpen);

    private void OnAddPVPCountButtonClick() => GameUtil.BuyResourceComfirmPanel(0);
}
