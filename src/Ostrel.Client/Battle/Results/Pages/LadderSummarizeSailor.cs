/*
 * Builds a card for each sailor of a battle and fills it with his level, gains and progress.
 * LadderSummarizeSailor.SetData hands each sailor to the PvpEndSailorItem on his card. The card
 * works from the totals after the battle and the changes, and reads the level steps and names from
 * the game's tables.
 */
using Keel;
using Orvanta.Common.Battle;
using Orvanta.Common.proto;
using Ostrel.Rules.Catalogue;

namespace Ostrel.Client.Battle;

/// <summary>The page of the result that has a card for each sailor who served.</summary>
public sealed class LadderSummarizeSailor : Component
{
    public Node Cards = null!,
        NoCrew = null!;
    public Template Card = null!;

    public void SetData(IEnumerable<BattleSailorSummarize> crew) =>
        Cards.FillRows(Card, crew, static (card, sailor) => card.Need<PvpEndSailorItem>().SetData(sailor), NoCrew);
}

/// <summary>What a battle did for one sailor.</summary>
public sealed class PvpEndSailorItem : Component
{
    public Label Name = null!,
        SailorName = null!,
        Cost = null!,
        Level = null!,
        Experience = null!,
        AddedExperience = null!,
        Proficiency = null!,
        AddedProficiency = null!;
    public ProgressBar ExperienceBar = null!,
        ProgressBar = null!;
    public Sprite Icon = null!,
        Job = null!,
        TypeIcon = null!,
        Nation = null!;
    public Node Promotion = null!;

    private static SailorSkillManager Rules => GameTables.Rules.Sailors;

    /// <summary>
    /// The level before the battle is found by taking the gain off the new total. If a level starts
    /// at 1000, a total of 1050 with a gain of 100 has risen from 950.
    /// </summary>
    public static bool HasRisen(BattleSailorSummarize sailor) =>
        Rules.GetSailorLevel(sailor.NewExperience) > Rules.GetSailorLevel(sailor.NewExperience - sailor.ChgExperience);

    public void SetData(BattleSailorSummarize sailor)
    {
        int level = Rules.GetSailorLevel(sailor.NewExperience);
        // The bar covers only the current level. With steps at 1000 and 1500, a total of 1200
        // shows "200/500". At the highest level next is 0, so the difference is not positive and
        // ShowProgress takes its other branch.
        long reached = RequiredExperience(level),
            next = RequiredExperience(level + 1);
        // He may have been dismissed since.
        PlayerSailor? record = UserData.Instance.PlayerSailors.GetValueOrDefault(sailor.PlayerSailorId);
        ShowPerson(sailor);
        Level.Text = Localized.Text("result_sailor_level", level);
        Promotion.Active = HasRisen(sailor);
        AddedExperience.Text = Summaries.Signed(sailor.ChgExperience);
        AddedProficiency.Text = Summaries.Signed(sailor.ChgProficiency);
        Cost.Text = sailor.ChgFormation > 0 ? Localized.Text("ChgFormationCountTips") + sailor.ChgFormation : "";
        ShowProgress(ExperienceBar, Experience, sailor.NewExperience - reached, next - reached);
        // Without a record the maximum is unknown. The 0 makes ShowProgress fill the bar and write
        // the bare proficiency.
        ShowProgress(ProgressBar, Proficiency, sailor.NewProficiency, record is null ? 0 : Rules.GetMaxProficiency(record));
    }

    /// <summary>0 above the highest level.</summary>
    private static long RequiredExperience(int level) =>
        Rules.Upgrades.FirstOrDefault(step => step.SailorLevel == level)?.RequiredExperience ?? 0;

    private static void ShowProgress(ProgressBar bar, Label numbers, long value, long needed)
    {
        // The check also keeps a needed amount of 0 out of the division. The cast makes 200 of 500
        // come out as 0.4 instead of 0.
        bar.Value = needed > 0 ? (float)value / needed : 1;
        numbers.Text = needed > 0 ? $"{value}/{needed}" : value.ToString();
    }

    private void ShowPerson(BattleSailorSummarize sailor)
    {
        // Title and type icon are looked up by SailorId, but the portrait and its frame below by
        // SailorTemplateId, moved by FirstSailor into the range of item ids.
        SailorTemplate? title = Rules.Templates.GetValueOrDefault(sailor.SailorId);
        Name.Key = sailor.WorkStation.ToString();
        SailorName.Key = title?.I18NTitle;
        TypeIcon.Name = title?.Icoin ?? "";
        Nation.Name = ItemManager.ShipNationDictionary.GetValueOrDefault(sailor.Nation) is { } nation ? nation.KeyName + "_flag" : "";
        if (ItemManager.GetItemProto(sailor.SailorTemplateId + FixedItemIds.FirstSailor) is { } person)
            (Icon.Name, Job.Name) = (person.Icon, QualityStyle.FrameOf(person));
    }
}
