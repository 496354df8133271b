/*
 * Shows progress as two bars, one for where the sailor stands and one for where a gain would take
 * him. Both public methods work out their own numbers and leave the drawing to ShowBar.
 */
using Keel;
using Orvanta.Common.proto;

namespace Ostrel.Client.Crew;

/// <summary>A sailor's way to his next level or talent, and how far a lesson would take him.</summary>
public sealed class SailorProperty : Component
{
    public Label Name = null!,
        Progress = null!;
    public ProgressBar ProgressBar = null!,
        Gain = null!;

    public void ShowLevel(PlayerSailor sailor, long gain = 0)
    {
        long total = sailor.Experience + gain;
        // The bar covers the level reached after the gain. If that level starts at 100 and the
        // next at 250, experience 80 with a gain of 70 shows 50 / 150, and the first bar starts at
        // 0. With no next level the span is 0.
        int now = PlayerSailorExtension.Level(sailor),
            then = SailorManager.Rules.GetSailorLevel(total),
            from = SailorManager.Careers.LevelRow(then)?.RequiredExperience ?? 0,
            span = (SailorManager.Careers.LevelRow(then + 1)?.RequiredExperience ?? from) - from;
        Name.Text = Localized.Text("crew_level", now) + (then > now ? CrewTexts.Good($" → {then}") : "");
        ShowBar(then > now ? 0 : sailor.Experience - from, total - from, span);
        // Has to follow ShowBar, which would overwrite the text and the full bar.
        if (gain == 0 && SailorManager.Careers.RoomToLearn(sailor) == 0)
            (Progress.Text, ProgressBar.Value) = (Localized.Text("ui_max"), 1);
    }

    public void ShowProficiency(PlayerSailor sailor, long gain = 0)
    {
        Name.Text = Localized.Text("crew_proficiency") + (gain > 0 ? CrewTexts.Good($" +{CrewTexts.Number(gain)}") : "");
        ShowBar(sailor.Proficiency, sailor.Proficiency + gain, SailorManager.Instance.GetSailorProficiency(sailor));
    }

    private void ShowBar(long before, long after, long full)
    {
        // A full of 0 would divide by zero and counts as complete instead. Values beyond full are
        // capped: 120 of 100 fills the bar and reads 100 / 100.
        ProgressBar.Value = full > 0 ? Math.Min(1, (float)before / full) : 1;
        Gain.Value = full > 0 ? Math.Min(1, (float)after / full) : 1;
        Progress.Text = $"{CrewTexts.Number(Math.Min(after, full))} / {CrewTexts.Number(full)}";
    }
}
