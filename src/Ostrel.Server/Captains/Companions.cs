using Orvanta.Common.proto;
using Ostrel.Rules.Catalogue;
using Ostrel.Server.Battles;
using Ostrel.Server.World;

namespace Ostrel.Server.Captains;

/// <summary>Lets computer captains fight beside players, as robots under their own names.</summary>
public sealed class Companions(GameWorld world, BattleShips ships)
{
    /// <summary>What a captain brings: of the class that he likes best, as long as the mode takes two of it, and as good as the other's.</summary>
    public Entrant Beside(Player captain, MatchMode mode, ShipProto other)
    {
        string favourite = world.Tables.Catalogue.ShipsById[captain.Info.PiShipId].ShipType;
        List<ShipProto> choices =
        [
            .. world
                .Tables.Catalogue.ShipsById.Values.Where(type =>
                    type is { IsEnabled: true, CanShow: true, SeasonPassExclusive: false }
                    && type.Stars == other.Stars
                    && mode.ClassLimits[type.ShipType] > (type.ShipType == other.ShipType ? 1 : 0)
                )
                .OrderBy(type => type.ShipType != favourite)
                .ThenBy(type => type.ShipProtoId),
        ];
        string shipClass = choices.Count > 0 ? choices[0].ShipType : other.ShipType;
        ShipProto[] ofClass = [.. choices.Where(type => type.ShipType == shipClass)];
        return new Entrant(captain.Id, 0, ofClass.Length == 0 ? other : ofClass[captain.Id % ofClass.Length]);
    }

    /// <summary>His id says that a client has to steer him.</summary>
    public BattlePlayer Robot(Player captain, long robotId, ShipProto type, int team) =>
        new()
        {
            Id = robotId,
            Name = captain.Info.Name,
            Nation = captain.Info.Nation,
            Experience = captain.Items["experience"],
            TeamNumber = team,
            BattlePlayerShip = ships.OfRobot(robotId, type, handicap: null),
        };
}
