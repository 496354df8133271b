/*
 * Opens a panel with one tile per recruited sailor; Show gives null if the panel did not open, so
 * callers check that before they pass the sailors to SetData.
 */
using Keel;
using Orvanta.Common.proto;

namespace Ostrel.Client.Crew;

/// <summary>Welcomes new sailors.</summary>
public sealed class GetSailorInfoTips : Component
{
    public Node Grid = null!;
    public Template Recruit = null!;

    public static GetSailorInfoTips? Show() => UiRoot.Open<GetSailorInfoTips>("GetSailorInfoTips");

    public void SetData(IEnumerable<PlayerSailor> sailors) =>
        Grid.FillRows(Recruit, sailors, static (tile, sailor) => tile.Need<SailorTile>().Show(sailor));

    private void OnConfirm() => Node.Destroy();
}
