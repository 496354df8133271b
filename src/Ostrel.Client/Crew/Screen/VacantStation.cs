/*
 * Describes an empty station by the jobs that can fill it and the number of fitting sailors
 * ashore, and uses that number to choose which of its two buttons stands out.
 */
using Keel;
using Orvanta.Common.proto;

namespace Ostrel.Client.Crew;

/// <summary>Tells who may take an empty station.</summary>
public sealed class VacantStation : Component
{
    public Label Station = null!,
        Jobs = null!,
        Candidates = null!;
    public Button Appoint = null!,
        Hire = null!;

    public void Show(int position)
    {
        SailorManager crew = SailorManager.Instance;
        SailorStationId station = crew.GetStationByIndex(position);
        Station.Text = station.Name();
        Jobs.Text = Localized.Text(
            "crew_vacant_jobs",
            CrewTexts.Nation(crew.ShipType.NationId),
            CrewTexts.List(
                SailorManager.Rules.Templates.Values.Where(job => job.EffectivePositions.Contains(station)).Select(CrewTexts.Name)
            )
        );
        // This is the test that SailorPanel.Appoint uses, so whoever is counted here is also
        // accepted there.
        int fitting = crew.Ashore.Count(sailor => crew.Fits(sailor, position));
        Candidates.Text = Localized.Text("crew_vacant_fitting", fitting);
        // Who waits in the barracks costs nothing.
        Stress(Appoint, fitting > 0);
        // The two conditions are opposites, so exactly one button is primary and the default.
        Stress(Hire, fitting == 0);
    }

    private static void Stress(Button button, bool isPrimary)
    {
        button.NormalSprite = isPrimary ? "ButtonPrimary" : "ButtonSecondary";
        button.IsDefault = isPrimary;
        button.Node.Part<Label>("Text").Color = CrewTexts.Style(isPrimary ? "onAccent" : "text");
    }
}
