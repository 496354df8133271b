using Keel;

namespace Ostrel.Client.Ships;

/// <summary>A row with the flag of every nation that has ships.</summary>
public sealed class ShipNationSelectPanel : Component
{
    public Template Flag = null!;
    public Node NationsGrid = null!;

    protected override void OnStarted() =>
        NationsGrid.FillRows(
            Flag,
            GameDataManager.ShareManager.AllShipNations,
            static (flag, nation) => flag.Need<Sprite>().Name = nation.KeyName + "_0"
        );
}
