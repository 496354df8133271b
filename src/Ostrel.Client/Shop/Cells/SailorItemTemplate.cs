/*
 * Fills a shop card from the SailorGood found by the good's item id, after ItemTemplateProto has
 * filled the frame. A sailor shows his job and talent; a book shows no job, and its detail text
 * takes the talent's place.
 */
using Keel;
using Ostrel.Client.Crew;

namespace Ostrel.Client.Shop;

/// <summary>A sailor for hire, or a book that sailors learn from.</summary>
public sealed class SailorItemTemplate : ItemTemplateProto
{
    public Sprite Icon = null!,
        NationIcon = null!,
        JobIcon = null!;
    public Widget Quality = null!;
    public Label JobName = null!,
        TalentName = null!;

    protected override void Draw(GoodData good)
    {
        if (SailorGood.Find(good.ItemId) is not { } sailor)
        {
            Log.Default.ErrorFormat("sailorInfo == null goodData.GoodId {0} goodData.ItemId {1}", good.GoodId, good.ItemId);
            return;
        }
        // His skills are shown while the mouse rests on him.
        TipsShowInfo tips = Node.GetOrAdd<TipsShowInfo>();
        (tips.item, tips.NeedsRest) = (ItemManager.GetItemProto(good.ItemId), true);
        Icon.Name = sailor.Icon;
        Quality.Color = QualityStyle.ColorOf(good.ItemId).WithAlpha(0.5f);
        NationIcon.Name = CrewTexts.Flag(sailor.Nation);
        NationIcon.Node.Active = NationIcon.Name.Length > 0;

        // Null for a book and also for a job without a template; either way the icon is hidden and
        // the name left empty.
        Orvanta.Common.Battle.SailorTemplate? job = sailor.IsBook ? null : SailorManager.Rules.Templates.GetValueOrDefault(sailor.Job);
        JobIcon.Node.Active = job is not null;
        JobIcon.Name = job?.Icoin ?? "";
        JobName.Text = job?.Name() ?? "";
        TalentName.Text = sailor.IsBook
            ? Localized.Text(good.I18nDetai)
            : Localized.Text(SailorManager.Rules.Talents.GetValueOrDefault(sailor.Talent)?.I18NName ?? "");
    }

    /// <summary>
    /// HotSale is ignored here, so a good with both marks reads shop_new, where the base class
    /// would choose shop_hot.
    /// </summary>
    protected override string BadgeOf(GoodData good) => good.NewSale != 0 ? "shop_new" : "";
}
