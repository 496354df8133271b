namespace Orvanta.Common.Battle;

public enum PlaneState
{
    Ready = 0,
    TakeOff = 1,
    Flying = 2,
    Attacking = 3,
    Returning = 4,
    Landing = 5,
    Supplying = 6,
    ReLoading = 7,
    Destroy = 8,
}

/// <summary>A squadron of a carrier. One plane leads it and takes the damage; when it is down, the next one leads.</summary>
public sealed partial class PlaneData
{
    private const long TorpedoPlaneComponent = 28;
    private const long BomberComponent = 30;

    private PlaneData(int obdectId, PlaneType type, PlayerShipData ship)
    {
        (ObdectId, Type, Ship) = (obdectId, type, ship);
        long componentType = type == PlaneType.Torpedo ? TorpedoPlaneComponent : BomberComponent;
        ItemId = ship.ShipData.Components?.InuseComponents.Find(c => c.ComponentType == componentType)?.InuseComponentId ?? 0;
        FlyableAt = ship.Rules.Now;
        TeamAlivePlanes = TeamPlanes;
        Durability = (int)MaxDurability;
        TeamDurability = MaxTeamDurability = Durability * TeamPlanes;
        ship.Rules.Trace?.DebugFormat(
            "playerId:{0} PlaneId {1}/{6} Type:{2} durability:{3} team:{4}/{5}",
            ship.OwnerPlayerId,
            obdectId,
            type,
            Durability,
            TeamPlanes,
            TeamDurability,
            ItemId
        );
    }

    /// <summary>The id of the squadron's object in the scene.</summary>
    public int ObdectId { get; }

    /// <summary>The component that gives the carrier these planes; 0 when it has none.</summary>
    public long ItemId { get; }

    public PlaneType Type { get; }

    public PlayerShipData Ship { get; }

    /// <summary>What the leading plane has left.</summary>
    public int Durability { get; private set; }

    public DateTime FlyableAt { get; set; }

    public int Consumebullets { get; set; }

    public PlaneState Status { get; set; }

    public int MaxTeamDurability { get; }

    public int TeamDurability { get; private set; }

    public int TeamAlivePlanes { get; private set; }

    /// <summary>No plane is left, neither here nor in the garage.</summary>
    public bool TeamDestoryed { get; private set; }

    public int TeamPlanes => (int)Ship.GetBattlePropertyVal(ShipPropertyId.AirplaneTeamSize);

    public int TeamDestroyedPlanes => TeamPlanes - TeamAlivePlanes;

    /// <returns>Null for fighters, which no rules need.</returns>
    public static PlaneData? Create(int obdectId, PlaneType type, PlayerShipData ship) =>
        type is PlaneType.Torpedo or PlaneType.Bomber ? new PlaneData(obdectId, type, ship) : null;

    public bool OnHandleComand(PlaneCommand command) =>
        command.Command switch
        {
            PlaneCommandId.TakeOff => TakeOff(),
            PlaneCommandId.Land => Land(isLand: true),
            _ => true,
        };

    public bool InSupply() => FlyableAt > Ship.Rules.Now;

    public bool TakeOff()
    {
        if (TeamDestoryed || InSupply())
            return false;
        Status = PlaneState.TakeOff;
        return true;
    }

    /// <param name="isLand">False when the last plane was shot down instead.</param>
    public bool Land(bool isLand)
    {
        if (TeamDestoryed)
            return false;
        Status = PlaneState.Landing;
        double wait = Loading + (isLand ? LaunchTime : 0) + (AutoSupply() ? SupplyTime : 0);
        FlyableAt = Ship.Rules.Now.AddSeconds(wait);
        return true;
    }

    /// <summary>Damages the leading plane; what is more than it can take is lost.</summary>
    /// <returns>The number of planes shot down.</returns>
    public int DecrDurability(int val, out int teamDurability)
    {
        int taken = Math.Clamp(val, 0, Durability);
        Durability -= taken;
        TeamDurability -= taken;
        teamDurability = TeamDurability;
        if (val < 0 || Durability > 0 || TeamAlivePlanes < 1)
            return 0;
        if (--TeamAlivePlanes == 0)
            Land(isLand: false);
        else
            Durability = (int)MaxDurability;
        return 1;
    }

    /// <summary>Takes the squadron's durability from the server.</summary>
    /// <returns>The planes still alive.</returns>
    public int SetTeamDurability(int val)
    {
        TeamDurability = val;
        if (MaxDurability <= 0)
            Log.Default.ErrorFormat("the {0} planes of ship {1} have no durability", Type, Ship.PiShipId);
        TeamAlivePlanes = MaxDurability > 0 ? (int)Math.Ceiling(val / MaxDurability) : 0;
        Durability = val - (Math.Max(TeamAlivePlanes - 1, 0) * (int)MaxDurability);
        if (TeamAlivePlanes == 0 && Ship.GetPlanesFromGarage(Type) == 0)
            TeamDestoryed = true;
        return TeamAlivePlanes;
    }

    /// <summary>Repairs the leading plane and replaces lost ones from the garage.</summary>
    /// <returns>False when no plane was missing or none could be had.</returns>
    public bool AutoSupply()
    {
        int whole = (int)MaxDurability;
        if (TeamDestroyedPlanes <= 0 && whole <= Durability)
            return false;
        if (Durability >= 1 && whole > Durability)
        {
            TeamDurability += whole - Durability;
            Durability = whole;
        }
        if (TeamDestroyedPlanes < 1)
            return false;
        int supplied = Ship.SupplyPlanesFromGarage(Type, TeamDestroyedPlanes);
        if (supplied == 0 && TeamAlivePlanes <= 0)
        {
            TeamDestoryed = true;
            return false;
        }
        TeamAlivePlanes += supplied;
        TeamDurability += supplied * whole;
        Durability = whole;
        return true;
    }
}
