using Keel;
using Orvanta.Common.proto;

namespace Ostrel.Client.Crew;

/// <summary>A sailor's portrait in the frame of his quality, with nation, job, level and talent; or an empty seat.</summary>
public sealed class SailorItem : Component
{
    public Sprite sprIcon = null!,
        sprNation = null!,
        sprIconType = null!,
        Talent = null!;
    public Label labLevel = null!,
        SeasonTimeLimit = null!;
    public Node obj_addIcon = null!,
        obj_Info = null!,
        BlackMask = null!;

    public enum ChangeState
    {
        none,
        LoadSailor,
        DismissSailor,
    }

    public void SetData(PlayerSailor? sailor)
    {
        obj_addIcon.Active = sailor is null;
        obj_Info.Active = sailor is not null;
        Node.Need<Sprite>().Name = sailor is null ? "Field" : $"Grade{sailor.Quality() + 1}Frame";
        if (sailor is null)
            return;
        sprIcon.Name = sailor.Avatar ?? "";
        sprNation.Name = CrewTexts.Flag(sailor.Nation);
        sprIconType.Name = sailor.Job().Icoin;
        Talent.Name = sailor.TalentKind()?.Icon ?? "";
        labLevel.Text = $"{PlayerSailorExtension.Level(sailor)}";
        bool isRented = sailor is { SeasonPassExclusive: true, IsOffered: false };
        SeasonTimeLimit.Node.Parent!.Active = isRented;
        SeasonTimeLimit.Text = isRented ? CrewTexts.Lease(sailor, hardMode: false) : "";
        BlackMask.Active = isRented && SailorManager.HasExpired(sailor);
    }
}
