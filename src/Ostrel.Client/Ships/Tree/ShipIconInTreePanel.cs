using Keel;
using Ostrel.Rules.Catalogue;

namespace Ostrel.Client.Ships;

/// <summary>Makes a card of the nation's tree lead to the refit screen, and explain itself under the mouse.</summary>
public sealed class ShipIconInTreePanel : Component
{
    private ShipProto ShipProto => Node.Need<ResearchCard>().ShipProto;

    private void OnHovered(bool isOver) => Node.GetAbove<TreePanel>()!.Explain(isOver ? ShipProto : null);

    private void OnButtonClick()
    {
        if (ShipProto.Status == "not_ready")
            GameUtil.Alarm("comming soon!");
        else
            RefitPanel.Open(ShipProto);
    }
}
