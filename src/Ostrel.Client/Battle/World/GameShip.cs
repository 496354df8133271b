using System.Numerics;
using Keel;
using Orvanta.Common.Battle;
using Orvanta.Common.proto;
using Ostrel.Client.Models;
using Ostrel.Client.Ships;
using Ostrel.Rules.Catalogue;

namespace Ostrel.Client.Battle;

/// <summary>
/// A ship in battle, whoever drives her: ties the scene object to the player's live data. Everything else about a ship is a
/// <see cref="ShipComponent"/> beside it, listed in <c>content/battle/BattleShip.tree</c>.
/// </summary>
public sealed partial class GameShip : HWBehaviour
{
    private Action? _whenLoaded;

    public enum GameShipType : byte
    {
        Destroyer = 0,
        Submarine = 1,
        Battleship = 2,
        Cruiser = 3,
        Carrier = 4,
    }

    /// <summary>The local player's own ship, from when its data has loaded until the wreck is gone.</summary>
    public static GameShip? playerShip => BattleManager.Instance?.PlayerShip is { IsDestroyed: false } ship ? ship : null;

    public BattleManager Battle { get; private set; } = null!;

    /// <summary>Below 1 for a robot.</summary>
    public long playerId { get; private set; }

    public bool IsLocalPlayer { get; private set; }

    public long Alliance { get; private set; }

    /// <summary>On the local player's side.</summary>
    public bool isAlliance { get; private set; }

    public GameShipType ShipType { get; private set; }

    public ShipProto? shipProto { get; private set; }

    public long shipProtoId => ShipData?.PiShipId ?? 0;

    public PlayerShipData? ShipData { get; private set; }

    public ShipView View { get; internal set; } = null!;

    public ShipModel Model => View.Model!;

    public Body Body => field ??= Node.Need<Body>();

    /// <summary>Player and robot drive alike: by setting its <c>Steer</c>, <c>Stall</c> and <c>Depth</c>.</summary>
    public ShipPhysics Physics => field ??= Node.Need<ShipPhysics>();

    public ShipHull Hull => field ??= Node.Need<ShipHull>();

    public ShipRadar Radar => field ??= Node.Need<ShipRadar>();

    public ShipDriver Driver { get; private set; }

    /// <summary>The behaviour of the robot at the helm.</summary>
    public BattleManager.AIType AIType { get; private set; }

    public bool isSunk { get; private set; }

    /// <summary>A submarine more than 0.2 below the surface.</summary>
    public bool isUnderWater { get; internal set; }

    /// <summary>Too deep for radar, shells and capture circles.</summary>
    public bool IsDeep => Node.Position.Y < -1;

    /// <summary>Where the ship was spawned.</summary>
    public Vector3 locationPos { get; internal set; }

    public Quaternion locationRot { get; internal set; }

    public bool IsLoaded { get; private set; }

    /// <summary>How far her main weapon reaches, in scene units: the guns, or a submarine's torpedoes.</summary>
    public float WeaponRange => GameUtil.GetGameLengthByWorldLength(ShipType == GameShipType.Submarine ? torpedoRange : gunMaxRange);

    public float ShipLength => Model.Box.Size.Z;

    public Vector3 HeadPosition => Node.Position + Node.Forward * (ShipLength / 2);

    public Vector3 TailPosition => Node.Position - Node.Forward * (ShipLength / 2);

    public Vector3 MastPosition => Node.Position + Node.Up * GameUtil.GetShipPivotHeight(this);

    public Signal<DamagePacket> Damaged { get; } = new();

    /// <summary>A fire, a leak or a ramming took its toll.</summary>
    public Signal<StatusDamage> StatusDamaged { get; } = new();

    /// <summary>With the id of who sank her: her own for suffocation.</summary>
    public Signal<long> Sunk { get; } = new();

    public Signal<AddedBuff> BuffAdded { get; } = new();

    /// <summary>An effect without duration.</summary>
    public Signal<BuffStatusInfo> BuffStruck { get; } = new();

    public Signal<BuffStatusInfo> BuffRemoved { get; } = new();

    /// <summary>Also raised when a robot gets another behaviour.</summary>
    public Signal DriverChanged { get; } = new();

    public bool IsOnFire => HasStatus(BuffStatus.debuff_fire);
    public bool IsMotorDamaged => HasStatus(BuffStatus.debuff_motor_breakdown);
    public bool IsRudderDamaged => HasStatus(BuffStatus.debuff_rudder_breakdown);
    public bool IsGunDamaged => HasStatus(BuffStatus.debuff_gun_breakdown);
    public bool IsTorpedoDamaged => HasStatus(BuffStatus.debuff_torpedo_breakdown);
    public bool IsDepthChargeDamaged => HasStatus(BuffStatus.debuff_depth_charge_breakdown);
    public bool IsViceGunDamaged => HasStatus(BuffStatus.debuff_vice_gun_breakdown);
    public bool IsAntiaircraftDamaged => HasStatus(BuffStatus.debuff_antiaircraft_gun_breakdown);

    /// <summary>The class that the catalogue's type text names.</summary>
    public static GameShipType TypeOf(string? text) =>
        text switch
        {
            "submarine" => GameShipType.Submarine,
            "carrier" => GameShipType.Carrier,
            "battleship" => GameShipType.Battleship,
            "cruiser" => GameShipType.Cruiser,
            _ => GameShipType.Destroyer,
        };

    public bool IsAlive() => IsLoaded && !isSunk;

    public bool IsEnemyOf(GameShip other) => Alliance != other.Alliance;

    /// <summary>The oldest entry of that kind has not expired.</summary>
    public bool HasStatus(BuffStatus status) =>
        ShipData is not null
        && ShipData.HitShipBuffDict.TryGetValue(status, out List<BuffStatusInfo>? entries)
        && entries.Count > 0
        && entries[0].ExpiredAt >= OnlineManager.ServerNowTimestamp;

    /// <summary>How many entries of that kind still run, as one for each fire.</summary>
    public int CountStatus(BuffStatus status)
    {
        int count = 0;
        if (ShipData is not null && ShipData.HitShipBuffDict.TryGetValue(status, out List<BuffStatusInfo>? entries))
            foreach (BuffStatusInfo entry in entries)
                if (entry.ExpiredAt > OnlineManager.ServerNowTimestamp)
                    count++;
        return count;
    }

    public bool IsDamageUp()
    {
        if (ShipData is null)
            return false;
        foreach (BuffStatus status in ShipData.HitShipBuffDict.Keys)
            if (GameDataManager.ShareManager.GetBuffType((long)status) == "damage_up" && HasStatus(status))
                return true;
        return false;
    }

    /// <summary>The material number of the ship's paint, which colours her shells; 0 without paint.</summary>
    public int GetPatternMaterial() =>
        (int)(ItemManager.PatternDictionary.GetValueOrDefault(ShipData?.ShipData.DecorationItemId ?? -1)?.Material ?? 0);

    /// <summary>Runs at once if the data has loaded, else when it does.</summary>
    public void WhenLoaded(Action action)
    {
        if (IsLoaded)
            action();
        else
            _whenLoaded += action;
    }

    /// <summary>Called by the spawner before the ship's components are created, so that they can rely on the data.</summary>
    public void SetPlayerId(long id)
    {
        (Battle, playerId) = (BattleManager.Current, id);
        IsLocalPlayer = id == Battle.LocalPlayerId;
        if (!Battle.PlayerBattleDatas.TryGetValue(id, out PlayerBattleData? player))
        {
            Log.Default.ErrorFormat("Could not found player: {0}", id);
            return;
        }
        (ShipData, Alliance) = (player.ShipData, player.Alliance);
        isAlliance = Alliance == Battle.GetMyAlliance();
        shipProto = GameDataManager.ShareManager.GetShipProto(shipProtoId);
        ShipType = TypeOf(shipProto?.ShipType);
        Node.Tag = "Alliance" + Alliance;
        Node.Layer = Engine.Layers.Number(isAlliance ? "Ship" : "EnemyShip");
    }

    /// <summary>Only the battle manager sinks ships: it also raises the battle's signals.</summary>
    internal void SunkByEnemy(long otherPlayerId)
    {
        if (isSunk)
            return;
        isSunk = true;
        if (IsLocalPlayer)
            Node.Send("SendDrivePacketsToServer");
        EnableControls();
        Node.SendDown("OnShipSink");
        Sunk.Raise(otherPlayerId);
    }

    internal void SetDriver(ShipDriver driver, BattleManager.AIType behaviour)
    {
        (Driver, AIType) = (driver, behaviour);
        EnableControls();
        DriverChanged.Raise();
    }

    protected override void OnCreated()
    {
        ListenForConcealment();
        Damaged.Add(NoteAttacker);
    }

    protected override void OnStarted()
    {
        if (ShipData is null)
            return;
        IsLoaded = true;
        Node.SendDown("OnShipPropertyChanged");
        Node.SendDown("SetPatternOnShip", new ShipPattern { ShipData = ShipData.ShipData, PatternId = ShipData.ShipData.DecorationItemId });
        Lighten = isAlliance;
        RefreshVisibility();
        View.IsAlwaysNear = IsLocalPlayer;
        if (IsLocalPlayer)
            Battle.OnPlayerShipLoaded(this);
        _whenLoaded?.Invoke();
        _whenLoaded = null;
    }

    protected override void OnDestroyed() => Battle.RemoveGameShip(this);

    private void EnableControls()
    {
        foreach (Component component in Node.Components.ToArray())
            if (component is ShipControl control)
                control.Enabled = control.Driver == Driver && !isSunk;
    }

    /// <summary>Each client removes its own copy: the relay lets nobody destroy a ship for others.</summary>
    private void OnSinkEnd() => identity.DestroyLocally();
}
