using Keel;
using Orvanta.Common.proto;

namespace Ostrel.Client.Crew;

/// <summary>Tells who may take an empty station.</summary>
public sealed class VacantStation : Component
{
    public Label Station = null!,
        Jobs = null!,
        Candidates = null!;

    public void Show(int seat)
    {
        SailorManager crew = SailorManager.Instance;
        SailorStationId station = crew.GetStationByIndex(seat);
        Station.Text = station.Name();
        Jobs.Text = Localized.Text(
            "crew_vacant_jobs",
            CrewTexts.Nation(crew.ShipType.NationId),
            CrewTexts.List(
                SailorManager.Rules.Templates.Values.Where(job => job.EffectivePositions.Contains(station)).Select(CrewTexts.Name)
            )
        );
        Candidates.Text = Localized.Text("crew_vacant_fitting", crew.Ashore.Count(sailor => crew.Fits(sailor, seat)));
    }
}
