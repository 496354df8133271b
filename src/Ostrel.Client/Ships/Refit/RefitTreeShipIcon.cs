using Keel;
using Ostrel.Rules.Catalogue;

namespace Ostrel.Client.Ships;

/// <summary>A successor's card in the refit menu: a click compares the ship with her, a double click goes to her.</summary>
public sealed class RefitTreeShipIcon : Component
{
    private const double DoubleClick = 0.3;

    private double _clickedAt = double.MinValue;

    private void OnClicked()
    {
        RefitPanel menu = Node.GetAbove<RefitPanel>()!;
        ShipProto type = Node.Need<ResearchCard>().ShipProto;
        if (Engine.Time.RealNow - _clickedAt < DoubleClick)
            menu.ChangeFocusShip(type);
        else
            menu.FocuShipInRefitTree = type;
        _clickedAt = Engine.Time.RealNow;
    }
}
