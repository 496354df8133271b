/*
 * Presents a chosen expedition and rates the squadron that the player puts together for it.
 * InitExpeditionPrepare fills in the fixed facts and hands the expedition to Bottom, which owns
 * the seats; RefreshCondition reads Bottom's squadron back to mark conditions and show the chance
 * of a big success. While shown, the page borrows the top bar's left button. Both that button and
 * a newly arrived record of this expedition end in Closed, which leaves the actual leaving to
 * whoever listens.
 */
using Keel;
using Ostrel.Client.Campaigns;
using Ostrel.Client.Hub;
using Ostrel.Rules.Expeditions;

namespace Ostrel.Client.Expeditions;

/// <summary>One expedition before its start: what it pays, and how well the chosen ships meet its conditions.</summary>
public sealed class ExpeditionPrepare : Component
{
    private ExpeditionData _expedition = null!;
    private Action? _formerWayBack;

    public Picture Chart = null!;
    public Label ExpeditionName = null!,
        Time = null!,
        GoldReward = null!,
        ExperienceReward = null!,
        BigSuccess = null!;
    public RewardShelf PrepareExpeditionGrid = null!,
        SpecialAwards = null!;
    public Node BaseCondition = null!,
        MoreCondition = null!,
        Special = null!;
    public Template ConditionProto = null!;
    public ProgressBar BigSuccessBar = null!;
    public ExpeditionPrepareBottom Bottom = null!;

    /// <summary>The player has gone back, or the expedition has started.</summary>
    public Signal Closed { get; } = new();

    public void InitExpeditionPrepare(ExpeditionData expedition)
    {
        // Set before Bottom is refreshed below, since that call raises Bottom.Changed before it
        // returns and RefreshCondition depends on this field.
        _expedition = expedition;
        Chart.Texture = CampaignLook.ChartOf(PVEManager.Tables.Campaign(expedition.CampaignId)!);
        ExpeditionName.Key = expedition.Name;
        Time.Text = Durations.Format(TimeSpan.FromMilliseconds(expedition.Duration), DurationStyle.Clock);
        GoldReward.Text = expedition.BaseAward.Gold().ToString("N0");
        ExperienceReward.Text = expedition.BaseAward.Experience().ToString("N0");
        PrepareExpeditionGrid.Show(expedition.RandomAward);
        SpecialAwards.Show(expedition.SpecialAward);
        Special.Active = expedition.SpecialConditions.Count > 0;
        Bottom.RefreshShipsContainer(expedition);
    }

    /// <summary>After a refusal the expedition may be under way already, or a chosen ship elsewhere.</summary>
    protected override void OnCreated() =>
        this.Observe(
            ExpeditionManager.Changed,
            () =>
            {
                if (!Node.ActiveInTree)
                    return;
                // No record means that the expedition can still be started, so just the seats of
                // ships no longer available are emptied. With a record there is nothing left to
                // prepare.
                if (ExpeditionManager.Instance.RecordOf(_expedition) is null)
                    Bottom.EmptySeatsOfAbsentShips();
                else
                    Close();
            }
        );

    /// <summary>
    /// The right side is evaluated first, so the former handler is saved before Close takes its
    /// place.
    /// </summary>
    protected override void OnShown() => (_formerWayBack, GameTopBar.On_LeftButtonClicked) = (GameTopBar.On_LeftButtonClicked, Close);

    protected override void OnHidden()
    {
        // Gives the handler back only if it is still this page's own, so that one set by another
        // page meanwhile survives. Delegates compare by target and method, hence the test works
        // with a fresh Close.
        if (GameTopBar.On_LeftButtonClicked == Close)
            GameTopBar.On_LeftButtonClicked = _formerWayBack;
    }

    private void Close() => Closed.Raise();

    private void RefreshCondition()
    {
        Squadron squadron = Bottom.Squadron;
        List(BaseCondition, _expedition.BaseConditions, squadron);
        List(MoreCondition, _expedition.SpecialConditions, squadron);
        SpecialAwards.Node.Need<Widget>().Alpha = ExpeditionRules.EarnsSpecialAward(_expedition, squadron) ? 1 : 0.35f;

        bool isMet = ExpeditionRules.MeetsConditions(_expedition, squadron);
        // Without the conditions met the chance is not computed: a dash and an empty bar appear.
        // Otherwise it is in percent, so 42.6 reads "43%" and sets the bar to 0.426.
        float chance = isMet ? ExpeditionManager.Rules.BigSuccessChance(_expedition, squadron) : 0;
        (BigSuccess.Text, BigSuccessBar.Value) = (isMet ? $"{MathF.Round(chance)}%" : "–", chance / 100);
    }

    private void List(Node list, List<ExpeditionConditionData> conditions, Squadron squadron) =>
        list.FillRows(
            ConditionProto,
            conditions,
            (line, condition) =>
            {
                line.Part<Label>("Label").Key = condition.Detail;
                // Each line is judged by itself, so the player sees which condition fails even
                // though the start depends on all of MeetsConditions.
                line.Child("RightIcon")!.Active = condition.IsMetBy(squadron);
            }
        );
}
