using Keel;

namespace Ostrel.Client.Crew;

/// <summary>One skill: its name, the property that it changes, and by how much.</summary>
public sealed class PropertyItem : Component
{
    public Label Name = null!,
        Value = null!,
        Effect = null!,
        Note = null!;

    /// <param name="note">Stands below the value.</param>
    public void SetData(SkillValue skill, string note = "", string color = "good")
    {
        Name.Text = skill.IsBorn ? $"{skill.Name}  {CrewTexts.Soft(Localized.Text("crew_born"))}" : skill.Name;
        Effect.Text = skill.Effect;
        Value.Text = CrewTexts.Percent(skill.Share);
        Value.Color = CrewTexts.Style(color);
        Note.Text = note;
    }
}
