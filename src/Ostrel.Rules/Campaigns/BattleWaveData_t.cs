using Ostrel.Rules.Catalogue;

namespace Ostrel.Rules.Campaigns;

/// <summary>Computer ships that enter a battle together.</summary>
public sealed record BattleWaveData_t(long WaveIndex, List<BattleWaveShipData_t> BattleWaveShips);

/// <param name="ShipId">Identifies the ship in scripts, star conditions and drops.</param>
/// <param name="Name">A text key.</param>
/// <param name="Model">The key name of what she looks like, if that is another ship; else empty.</param>
public sealed record BattleWaveShipData_t(
    long ShipId,
    long RobotShipId,
    string Name,
    string Role,
    string Model,
    long NationId,
    long LocationX,
    long LocationY,
    long LocationZ,
    long Radius,
    long Angle
)
{
    public bool IsBoss => Role == "boss";

    public bool IsEnemy => IsBoss || Role == "enemy";

    internal static BattleWaveShipData_t Read(IRow row) =>
        new(
            row.GetInt("ShipId"),
            row.GetInt("RobotShipId"),
            row.Text("Name"),
            row.Text("Role"),
            row.Text("Model"),
            row.GetInt("NationId"),
            row.GetInt("LocationX"),
            row.GetInt("LocationY"),
            row.GetInt("LocationZ"),
            row.GetInt("Radius"),
            row.GetInt("Angle")
        );
}
