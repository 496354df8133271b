/*
 * Keeps one button for each squadron in step with the carrier's announcements. ObserveSquadrons
 * subscribes, CreateUIButtons rebuilds planeButtons, and the handlers for state, team count and
 * cooldown then look their buttons up in that list. A press only announces the wish to change
 * squadrons; the selection moves when OnCurrentControlPlaneChanged runs.
 */
using Keel;
using Orvanta.Common.Battle;
using Orvanta.Common.proto;

namespace Ostrel.Client.Battle;

/// <remarks>The squadrons' buttons, grouped by type, and what each type has left in the garage.</remarks>
public sealed partial class CarrierControlPanel
{
    public Template PlaneButton = null!;

    /// <summary>Has a child for each plane type, named after it, with the children "Grid" and "Capacity".</summary>
    public Node PlaneButtonRow = null!;

    /// <summary>In the order of the squadrons' keys.</summary>
    public List<GamePlaneButton> planeButtons { get; } = [];

    public Node GroupOf(PlaneType type) => PlaneButtonRow.Child(type.ToString())!;

    public void OnPlaneButtonsClicked()
    {
        if (Button.Current?.Node.Get<GamePlaneButton>() is not { IsEnabled: true } button)
            return;
        Notifications.Announce(CarrierTopics.ChangeControlPlane, (long)button.Plane.PlaneId);
        if (button.Type != PlaneType.Fighter)
            On_ChoosePlaneButtonClicked.Raise();
    }

    private void ObserveSquadrons()
    {
        this.Observe(CarrierTopics.CreateUIPlaneButtons, args => CreateUIButtons((List<GamePlane>)args[1]!));
        this.Observe(CarrierTopics.OnPlaneStateChanged, args => OnPlaneStateChanged((GamePlane)args[0]!));
        this.Observe(CarrierTopics.RefreshTeamPlaneCount, args => ButtonOf((GamePlane)args[0]!)?.Refresh());
        this.Observe(CarrierTopics.RefreshPlaneButtonCDTime, args => RefreshPlaneButtonCDTime((int)args[0]!, (float)args[1]!));
        this.Observe(PVPBattleController.OnPlanesInGarageCountChanged, args => RefreshPlanesCount((PlaneType)args[0]!, (int)args[1]!));
    }

    private GamePlaneButton? ButtonOf(GamePlane plane)
    {
        // Null until CreateUIButtons has made a button for the squadron, so callers must allow for
        // that.
        foreach (GamePlaneButton button in planeButtons)
            if (button.Plane == plane)
                return button;
        return null;
    }

    private void CreateUIButtons(List<GamePlane> planes)
    {
        planeButtons.ForEach(static button => button.Node.Destroy());
        planeButtons.Clear();
        AimPoint.SetPlanes(planes);
        foreach (GamePlane plane in planes)
        {
            Node group = GroupOf(plane.PlaneType);
            group.Active = true;
            GamePlaneButton button = PlaneButton.Spawn(group.Child("Grid")).Need<GamePlaneButton>();
            button.Node.Name = $"Squadron{planeButtons.Count + 1}";
            // The count so far picks the key: the first button gets Squadron1, the sixth Squadron6
            // and a seventh none. This needs the six key values to be consecutive.
            KeyAction key = KeyAction.Squadron1 + planeButtons.Count;
            button.Bind(plane, key <= KeyAction.Squadron6 ? key : KeyAction.None);
            button.IsSelect = plane == _current;
            planeButtons.Add(button);
            RefreshPlanesCount(plane.PlaneType, plane.Data.Ship.GetPlanesFromGarage(plane.PlaneType));
        }
        // Waits until all buttons exist, because one squadron's take-off or landing also cools
        // down the buttons of others on the deck.
        planes.ForEach(OnPlaneStateChanged);
    }

    private void OnPlaneStateChanged(GamePlane plane)
    {
        ButtonOf(plane)?.Refresh();
        // A take-off or a landing keeps the deck busy for all that are on it.
        bool blocksDeck = plane.State is PlaneState.TakeOff or PlaneState.Landing;
        // A wait is only ever lengthened here. If the plane's state has 10 seconds left, a button
        // with 3 left restarts at 10, and one with 12 left keeps its own.
        foreach (GamePlaneButton button in planeButtons)
            if ((blocksDeck && button.Plane.OnCarrier || button.Plane == plane) && button.TimeLeft < plane.StateTimeLeft)
                button.CoolDown(plane.StateDuration, plane.StateTimeLeft);
    }

    private void RefreshPlanesCount(PlaneType type, int count) => GroupOf(type).Child("Capacity/Count")!.Need<Label>().Text = $"{count}";

    private void RefreshPlaneButtonCDTime(int planeId, float timeLeft)
    {
        // Corrects the time left but keeps the full duration, so the animation goes on in the same
        // proportion.
        if (planeButtons.Find(button => button.Plane.PlaneId == planeId) is { } button)
            button.CoolDown(button.Duration, timeLeft);
    }
}
