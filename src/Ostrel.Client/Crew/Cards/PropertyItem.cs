using Keel;

namespace Ostrel.Client.Crew;

/// <summary>One skill: its name, the property that it changes, and by how much.</summary>
public sealed class PropertyItem : Component
{
    public Label labName = null!,
        labValue = null!,
        Effect = null!,
        Note = null!;

    /// <param name="note">Stands below the value.</param>
    public void SetData(SkillValue skill, string note = "", string color = "good")
    {
        labName.Text = skill.IsBorn ? $"{skill.Name}  {CrewTexts.Soft(Localized.Text("crew_born"))}" : skill.Name;
        Effect.Text = skill.Effect;
        labValue.Text = CrewTexts.Percent(skill.Share);
        labValue.Color = CrewTexts.Style(color);
        Note.Text = note;
    }
}
