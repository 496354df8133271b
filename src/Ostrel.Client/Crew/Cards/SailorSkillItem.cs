using System.Globalization;
using Keel;
using Orvanta.Common.Battle;
using Orvanta.Common.proto;

namespace Ostrel.Client.Crew;

/// <summary>A talent at one level: its sign, its name and what it does.</summary>
public sealed class SailorSkillItem : Component
{
    public Sprite Icon = null!;
    public Label Name = null!,
        Detail = null!,
        Note = null!;

    /// <param name="note">Stands at the right, such as a chance.</param>
    public void SetData(SailorTalentLevel level, string note = "")
    {
        SailorTalentTemplate talent = SailorManager.Rules.Talents[level.TalentId];
        Icon.Name = talent.Icon;
        Name.Text = level.Name();
        Name.Color = CrewTexts.ColorOf(talent.Quality);
        Detail.Text = level.Describe();
        Note.Text = note;
    }

    /// <summary>Lists the talents that waking or a reset can give a sailor.</summary>
    /// <returns>How many there are.</returns>
    public static int ShowOdds(Node list, Template row, PlayerSailor sailor) =>
        list.FillRows(
            row,
            SailorManager.Careers.TalentOdds(sailor),
            static (node, odds) =>
                node.Need<SailorSkillItem>().SetData(odds.Talent.Levels[0], odds.Chance.ToString("0.#%", CultureInfo.InvariantCulture))
        ).Count;
}
