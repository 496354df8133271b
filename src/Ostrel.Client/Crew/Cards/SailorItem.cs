/*
 * Draws one sailor's card, or an empty station when given null. SetData switches between the add
 * mark and the sailor's details, and can be called again on the same card, as it sets both sides
 * each time.
 */
using Keel;
using Orvanta.Common.proto;

namespace Ostrel.Client.Crew;

/// <summary>A sailor's portrait in the frame of his quality, with nation, job, level and talent; or an empty station.</summary>
public sealed class SailorItem : Component
{
    public Sprite Icon = null!,
        Nation = null!,
        TypeIcon = null!,
        Talent = null!;
    public Label Level = null!,
        SeasonTimeLimit = null!;
    public Node AddMark = null!,
        Info = null!,
        BlackMask = null!;

    public enum ChangeState
    {
        none,
        LoadSailor,
        DismissSailor,
    }

    public void SetData(PlayerSailor? sailor)
    {
        AddMark.Active = sailor is null;
        Info.Active = sailor is not null;
        // The frame number is one above the quality: quality 2 takes Grade3Frame.
        Node.Need<Sprite>().Name = sailor is null ? "Field" : $"Grade{sailor.Quality() + 1}Frame";
        // The details keep their old content here, which does not show because Info is already
        // off.
        if (sailor is null)
            return;
        Icon.Name = sailor.Avatar ?? "";
        Nation.Name = CrewTexts.Flag(sailor.Nation);
        TypeIcon.Name = sailor.Job().Icoin;
        Talent.Name = sailor.TalentKind()?.Icon ?? "";
        Level.Text = $"{PlayerSailorExtension.Level(sailor)}";
        // A sailor on offer has no running lease, so he gets neither the time limit nor the expiry
        // mask.
        bool isRented = sailor is { SeasonPassExclusive: true, IsOffered: false };
        SeasonTimeLimit.Node.Parent!.Active = isRented;
        SeasonTimeLimit.Text = isRented ? CrewTexts.Lease(sailor, hardMode: false) : "";
        BlackMask.Active = isRented && SailorManager.HasExpired(sailor);
    }
}
