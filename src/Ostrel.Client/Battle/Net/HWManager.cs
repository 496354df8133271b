using Keel;
using Orvanta.Common.Net;

namespace Ostrel.Client.Battle;

/// <summary>
/// The game's entry point to the battle network: the registry of networked objects and the relay connection. Without a connection
/// everything runs locally, so the same ships and weapons serve online and local battles.
/// </summary>
[Single]
public sealed partial class HWManager : Component
{
    private const uint FirstLocalId = 10_000;

    /// <summary>The relay counts up from 2 and never gets this far, so ids made up during a lost link collide with none.</summary>
    private const uint OutsideRelayRange = 0x800000;
    private const long NoCreator = -1;

    private readonly RateLimit<int> _peerErrors = new(burst: 5, TimeSpan.FromSeconds(10), TimeProvider.System);

    private readonly Dictionary<uint, HWObject> _objects = [];
    private uint _nextLocalId = FirstLocalId;
    private long _creator = NoCreator;
    private long _playerId;

    public static HWManager Instance => Engine.Current.Singles.Get<HWManager>() ?? new Node("Network Manager").Add<HWManager>();

    public static long playerID
    {
        get => Instance._playerId;
        set => Instance._playerId = value;
    }

    public static bool isConnected => Link is not null;

    public static bool isInChannel => Link?.IsInChannel == true;

    /// <summary>Without a connection the local player is the host.</summary>
    public static long hostID => Link?.HostId ?? playerID;

    public static bool isHosting => hostID == playerID;

    /// <summary>Who asked for the object that is being created; the host at any other time.</summary>
    public static long objectOwnerID => Instance._creator == NoCreator ? hostID : Instance._creator;

    public static bool isThisMyObject => objectOwnerID == playerID;

    /// <summary>Creates an object on every client, or at once where there is no connection.</summary>
    public static void CreateEx(byte creationId, bool persistent, string template, params object?[] arguments)
    {
        if (Link is { } link)
            link.RequestCreate(creationId, persistent, template, arguments);
        else
            Instance.RunCreation(playerID, NextLocalId(), creationId, template, arguments);
    }

    /// <summary>Destroys an object on every client.</summary>
    public static void Destroy(Node node)
    {
        if (node.Get<HWObject>() is { } identity)
            identity.DestroySelf();
        else
            node.Destroy();
    }

    /// <summary>An id for an object that no relay knows of.</summary>
    public static uint NextLocalId()
    {
        HWManager manager = Instance;
        uint id = manager._nextLocalId;
        manager._nextLocalId = id + 1 == OutsideRelayRange ? FirstLocalId : id + 1;
        return BattleManager.Mode == BattleManager.BattleMode.PVP ? id | OutsideRelayRange : id;
    }

    /// <summary>Logs what another client sent wrong, now and then: a broken one would fill the log within seconds.</summary>
    internal void LogPeerError(string error)
    {
        if (_peerErrors.TryTake(0))
            Log.Default.Error(error);
    }

    internal HWObject? Find(uint id) => _objects.GetValueOrDefault(id) is { IsDestroyed: false } found ? found : null;

    internal void Register(HWObject identity) => _objects[identity.uid] = identity;

    internal void Unregister(HWObject identity)
    {
        if (_objects.GetValueOrDefault(identity.uid) == identity)
            _objects.Remove(identity.uid);
    }

    protected override void OnCreated()
    {
        Node.KeepAcrossScenes();
        Engine.Assets.AddMaker(path => ShipPrefab.Make(Engine, path));
    }

    internal void RunCreation(long creator, uint objectId, byte creationId, string template, object?[] arguments)
    {
        _creator = creator;
        try
        {
            if (HWCreater.Run(creationId, template, arguments)?.Get<HWObject>() is not { } identity)
                return;
            if (identity.ownerID == HWObject.NoOwner)
                identity.ownerID = creator;
            identity.Assign(objectId);
        }
        finally
        {
            _creator = NoCreator;
        }
    }
}
