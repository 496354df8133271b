/*
 * Holds a carrier's squadrons and links them to the player's panel through notification topics.
 * AddPlane collects them by id; OnPlanesCreateFinished then sorts them into the list that most
 * other methods read, and selects the first. On the local player's ship, observed topics bring in
 * orders and changes of the current squadron, and state changes are announced back. Changes of
 * driver, sinking and destruction are passed on to the squadrons.
 */
using System.Numerics;
using Keel;
using Orvanta.Common.Battle;
using Orvanta.Common.proto;

namespace Ostrel.Client.Battle;

/// <summary>A carrier's squadrons: routes the player's orders to the current one, and lets them share her owner and her end.</summary>
public sealed class CarrierPlaneController : ShipComponent
{
    public Dictionary<long, GamePlane> PlanesDictionary { get; } = [];

    /// <summary>In the order of their buttons: by type, then by id.</summary>
    public List<GamePlane> Planes { get; } = [];

    /// <summary>The squadron that the player's orders go to.</summary>
    public GamePlane? CurrentPlane { get; private set; }

    /// <summary>A squadron is taking off or landing.</summary>
    public bool IsDeckBusy => Planes.Exists(static plane => plane.State is PlaneState.TakeOff or PlaneState.Landing);

    public Node GetPlaneBornPosition(PlaneType type)
    {
        Node deck = Ship.View.Node.Child("[carrier plane]") ?? Node;
        // The mark is a bracket and the first letter of the type's name, so a type starting with T
        // matches points containing "[T". Of several matches the first by name wins; with none,
        // the deck node itself serves.
        string mark = "[" + type.ToString()[0];
        if (deck.Children.Where(point => point.Name.Contains(mark)).MinBy(static point => point.Name) is { } first)
            return first;
        Log.Default.Error("need configure plane axis");
        return deck;
    }

    /// <summary>
    /// The squadron joins the ordered list only when OnPlanesCreateFinished runs.
    /// </summary>
    public void AddPlane(GamePlane plane)
    {
        PlanesDictionary[plane.PlaneId] = plane;
        plane.StateChanged.Add(OnPlaneStateChanged);
    }

    public void OnPlanesCreateFinished()
    {
        // Cleared first, so a second call rebuilds the list without duplicates, though it selects
        // the first squadron again.
        Planes.Clear();
        Planes.AddRange(PlanesDictionary.Values.OrderBy(static plane => (plane.PlaneType, plane.PlaneId)));
        if (Planes.Count == 0)
            return;
        Select(Planes[0]);
        Announce(CarrierTopics.CreateUIPlaneButtons, Ship, Planes);
    }

    public void TurnBackCurrentPlane() => CurrentPlane?.GoBack();

    /// <summary>Shows or hides the planes that are parked on deck.</summary>
    public void ShowModelPlanes(bool flag) => Ship.View.Node.Child("DeckPlanes")?.Active = flag;

    public void Reorganize(long ownerId)
    {
        foreach (GamePlane plane in Planes)
            plane.identity.ownerID = ownerId;
    }

    protected override void OnCreated()
    {
        // Subscribed before the check below, so squadrons follow their carrier's owner on other
        // players' ships too.
        Ship.DriverChanged.Add(() => Reorganize(identity.ownerID));
        if (!Ship.IsLocalPlayer)
            return;
        this.Observe(CarrierTopics.GoToAttack, GoToAttack);
        this.Observe(CarrierTopics.TurnBackCurrentPlane, TurnBackCurrentPlane);
        this.Observe(CarrierTopics.ChangeControlPlane, OnChangeControlPlaneNotify);
    }

    protected override void OnDestroyed()
    {
        // A squadron may be gone before its carrier, hence the check.
        foreach (GamePlane plane in Planes)
            if (plane.Exists())
                plane.Node.Destroy();
    }

    private void GoToAttack(object?[] args)
    {
        if (CurrentPlane is not { CanControl: true } plane)
            return;
        // The direction is set before the attack order, so the torpedo squadron has it when
        // GoToAttack runs.
        if (args is [_, Vector3 direction] && plane is GameTorpedoPlane torpedoes)
            torpedoes.FireDirection = direction;
        if (args[0] is GameShip ship)
            plane.GoToAttack(ship);
        else
            plane.GoToAttack((Vector3)args[0]!);
    }

    private void OnChangeControlPlaneNotify(object?[] args)
    {
        // The id must be a boxed long, since unboxing an int this way throws. An unknown id
        // changes nothing.
        if (PlanesDictionary.TryGetValue((long)args[0]!, out GamePlane? plane))
            Select(plane);
    }

    private void Select(GamePlane plane) => Announce(CarrierTopics.OnCurrentControlPlaneChanged, CurrentPlane = plane);

    private void OnPlaneStateChanged(GamePlane plane)
    {
        // Parked planes stay visible while at least one listed squadron is on the carrier.
        ShowModelPlanes(Planes.Exists(static each => each.OnCarrier));
        Announce(CarrierTopics.OnPlaneStateChanged, plane);
    }

    private void OnShipSink()
    {
        Announce(CarrierTopics.OnCarrierSink);
        foreach (GamePlane plane in Planes)
            plane.PlaneDestoryed();
    }

    private void Announce([Topic] string topic, params object?[] args)
    {
        // Other carriers stay silent, so their squadrons do not alter the player's panel.
        if (Ship.IsLocalPlayer)
            NotificationCenter.DefaultCenter.Announce(topic, args);
    }
}
