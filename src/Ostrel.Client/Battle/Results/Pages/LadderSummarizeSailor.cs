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
    public Label labName = null!,
        labSailorName = null!,
        labSailorItemCost = null!,
        labLevel = null!,
        labExp = null!,
        labAddExp = null!,
        labProficiency = null!,
        labAddProficiency = null!;
    public ProgressBar ExperienceBar = null!,
        progressBar = null!;
    public Sprite sprIcon = null!,
        sprType = null!,
        iconType = null!,
        SprNation = null!;
    public Node labUpgrade = null!;

    private static SailorSkillManager Rules => GameTables.Rules.Sailors;

    public static bool HasRisen(BattleSailorSummarize sailor) =>
        Rules.GetSailorLevel(sailor.NewExperience) > Rules.GetSailorLevel(sailor.NewExperience - sailor.ChgExperience);

    public void SetData(BattleSailorSummarize sailor)
    {
        int level = Rules.GetSailorLevel(sailor.NewExperience);
        long reached = RequiredExperience(level),
            next = RequiredExperience(level + 1);
        // He may have been dismissed since.
        PlayerSailor? record = UserData.Instance.PlayerSailors.GetValueOrDefault(sailor.PlayerSailorId);
        ShowPerson(sailor);
        labLevel.Text = Localized.Text("result_sailor_level", level);
        labUpgrade.Active = HasRisen(sailor);
        labAddExp.Text = Summaries.Signed(sailor.ChgExperience);
        labAddProficiency.Text = Summaries.Signed(sailor.ChgProficiency);
        labSailorItemCost.Text = sailor.ChgFormation > 0 ? Localized.Text("ChgFormationCountTips") + sailor.ChgFormation : "";
        ShowProgress(ExperienceBar, labExp, sailor.NewExperience - reached, next - reached);
        ShowProgress(progressBar, labProficiency, sailor.NewProficiency, record is null ? 0 : Rules.GetMaxProficiency(record));
    }

    /// <summary>0 above the highest level.</summary>
    private static long RequiredExperience(int level) =>
        Rules.Upgrades.FirstOrDefault(step => step.SailorLevel == level)?.RequiredExperience ?? 0;

    private static void ShowProgress(ProgressBar bar, Label numbers, long value, long needed)
    {
        bar.Value = needed > 0 ? (float)value / needed : 1;
        numbers.Text = needed > 0 ? $"{value}/{needed}" : value.ToString();
    }

    private void ShowPerson(BattleSailorSummarize sailor)
    {
        SailorTemplate? title = Rules.Templates.GetValueOrDefault(sailor.SailorId);
        labName.Key = sailor.WorkStation.ToString();
        labSailorName.Key = title?.I18NTitle;
        iconType.Name = title?.Icoin ?? "";
        SprNation.Name = ItemManager.ShipNationDictionary.GetValueOrDefault(sailor.Nation) is { } nation ? nation.KeyName + "_flag" : "";
        if (ItemManager.GetItemProto(sailor.SailorTemplateId + ItemIds.FirstSailor) is { } person)
            (sprIcon.Name, sprType.Name) = (person.Icon, QualityStyle.FrameOf(person));
    }
}
