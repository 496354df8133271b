/*
 * Fills the page on which a sailor moves to another job. Show picks the target job and draws the
 * rows, the skill changes, the level need and the price around it. A click on a row goes to
 * Choose, which stores the target and runs Show again for the same sailor. The change button asks
 * first, and works out the price anew once the player agrees, before the transfer is sent.
 */
using Keel;
using Orvanta.Common.Battle;
using Orvanta.Common.proto;
using Ostrel.Client.Shop;

namespace Ostrel.Client.Crew;

/// <summary>The job page: the jobs that a sailor can rise to, and the skills that each one adds and takes.</summary>
public sealed class SailorChangeJob : Component
{
    /// <summary>
    /// Show compares this with its argument to tell a redraw from a new sailor.
    /// </summary>
    private PlayerSailor _sailor = null!;

    /// <summary>Null while no job of the list suits the sailor's station.</summary>
    private SailorTemplate? curSailorTemplate;

    public Node Grid = null!,
        Changes = null!,
        Offer = null!;
    public Template Choice = null!,
        Property = null!;
    public Label Tips = null!;
    public NeedRow Level = null!;
    public PriceLabel Price = null!;
    public Button Change = null!,
        RaiseQuality = null!;

    public void Show(PlayerSailor sailor)
    {
        SailorTemplate job = sailor.Job();
        List<SailorTemplate> targets = sailor.SeasonPassExclusive
            ? []
            : [.. job.TransferSailorIds.Select(id => SailorManager.Rules.Templates[id])];
        // A choice outlives only a redraw for the same sailor, so this comparison has to run
        // before _sailor is overwritten.
        SailorTemplate? kept = sailor == _sailor ? curSailorTemplate : null;
        _sailor = sailor;
        // Suits reads _sailor, which must be set by now. The kept choice wins while it is still a
        // target and suits; otherwise the first suitable target is taken, or null.
        curSailorTemplate = targets.Find(target => target == kept && Suits(target)) ?? targets.Find(Suits);
        Offer.Active = Change.Node.Active = Price.Node.Parent!.Active = targets.Count > 0;
        Tips.Node.Active = targets.Count == 0;
        Tips.Key = sailor.SeasonPassExclusive ? "RentSailor" : "MaxChangeJobTips";
        RaiseQuality.Node.Active = !sailor.SeasonPassExclusive && SailorManager.Careers.FirstJobOf(sailor) is not null;
        if (targets.Count == 0)
            return;
        int level = PlayerSailorExtension.Level(sailor);
        Grid.FillRows(Choice, targets, ShowChoice);
        ShowChanges(job, level);
        // The level needed belongs to the present job, so it is the same whichever target is
        // chosen.
        Level.Show(Localized.Text("crew_need_level", job.TransferLevel, level), level >= job.TransferLevel);
        Price.Show(offers => SailorManager.Prices.ChangeJob(sailor, offers));
        Change.CanPress = curSailorTemplate is not null && level >= job.TransferLevel;
    }

    /// <summary>A stationed sailor must be able to keep his station.</summary>
    private bool Suits(SailorTemplate job) =>
        !_sailor.HasStation || job.EffectivePositions.Contains(SailorManager.Instance.GetStationByIndex(_sailor.EquippedPos));

    private void ShowChoice(Node row, SailorTemplate job)
    {
        bool suits = Suits(job);
        row.Name = $"Job{job.Id}";
        row.Part<Sprite>("Icon").Name = job.Icoin;
        row.Part<Label>("Title").Text = job.Name();
        row.Part<Label>("Detail").Text = suits ? job.Stations() : Localized.Text("crew_job_relieve", job.Stations());
        row.Child("Selected")!.Active = job == curSailorTemplate;
        // An unsuitable row is dimmed but still takes clicks, so that Choose can tell why it is
        // refused.
        row.Need<Widget>().Alpha = suits ? 1 : 0.5f;
        row.Need<Button>().Clicked.Add(() => Choose(job));
    }

    private void Choose(SailorTemplate job)
    {
        if (!Suits(job))
        {
            GameUtil.Infor("SailorStateionIsContainTips");
            return;
        }
        curSailorTemplate = job;
        Show(_sailor);
    }

    private void ShowChanges(SailorTemplate job, int level)
    {
        // Without a target the job is compared with itself, which leaves no changes to list.
        IReadOnlyList<Orvanta.Common.Battle.SailorSkill> after = (curSailorTemplate ?? job).Skills;
        // Gained skills come first, then lost ones, and shared ones are left out: going from A and
        // B to B and C lists C as gained and A as lost.
        Changes.FillRows(
            Property,
            after.Except(job.Skills).Concat(job.Skills.Except(after)),
            (row, skill) =>
            {
                bool isGained = after.Contains(skill);
                row.Need<PropertyItem>()
                    .SetData(
                        SkillValue.Of(skill, level),
                        Localized.Text(isGained ? "crew_gained" : "crew_lost"),
                        isGained ? "good" : "danger"
                    );
            }
        );
    }

    private void OnBtnClassChange()
    {
        // Sailor and job are held in locals, because the page may show another choice by the time
        // the question is answered.
        PlayerSailor sailor = _sailor;
        if (curSailorTemplate is not { } job || !Price.CheckPurse())
            return;
        PlayerItem price = SailorManager.Prices.ChangeJob(sailor, SailorManager.Offers);
        GameUtil.Alert(Localized.Text("SailorClassChangTips", price.Describe(), job.Name()), Confirm);

        void Confirm()
        {
            // The price can move while the question is open, so it is worked out again: 450
            // against an agreed 500 passes true, 600 passes false. The transfer carries the agreed
            // value, not the new one.
            if (AgreedPrice.Holds(SailorManager.Prices.ChangeJob(sailor, SailorManager.Offers).Value <= price.Value))
                SailorManager.Instance.Transfer(sailor, job.Id, price.Value);
        }
    }

    private void OnBtnQuality() => SailorTitleChangePanel.Show(_sailor);
}
