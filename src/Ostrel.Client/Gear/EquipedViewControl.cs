/*
 * Draws the current ship's consumables and accessories as two strips of icons and lets the player
 * fold them. OnHubReady restores the fold, subscribes Draw to the topics that change what is
 * shown, and draws once; Draw runs again when the hub is shown again or the ship changes. Nothing
 * about the ship is kept here, as each Draw reads it from MainSceneData. A click on a strip leads
 * to its menu through MainScene.
 */
using Keel;
using Orvanta.Common.proto;
using Ostrel.Client.Hub;
using Ostrel.Client.Ships;
using Ostrel.Rules.Catalogue;

namespace Ostrel.Client.Gear;

/// <summary>The hub's strips of the current ship's consumables and accessories, which the player can fold away.</summary>
public sealed class EquipedViewControl : HubPart
{
    /// <summary>Up to so many battles the view opens every time, so that a beginner does not lose it.</summary>
    private const int BeginnerBattles = 4;

    public Node MoveContent = null!,
        Supplies = null!,
        Accessories = null!;
    public Sprite Mark = null!;
    public Template Slot = null!;

    /// <summary>
    /// Holds the player's id, so that each account keeps its own fold.
    /// </summary>
    private static string StateKey => $"EquipedViewState{UserData.Instance.Info?.Id}";

    public override void OnHubReady()
    {
        // Only a stored "0" folds the view; a missing value opens it.
        Move(isOpen: Engine.Preferences.GetText(StateKey) != "0");
        this.Observe(ShipTopics.SuppliesChanged, Draw);
        this.Observe(ShipTopics.AccessoryChanged, Draw);
        this.Observe(PlayerTopics.AccessoriesChanged, Draw);
        Draw();
    }

    public override void OnHubShownAgain() => Draw();

    private void OnShipChange() => Draw();

    private void OnSuppliesClick() => MainScene.OpenForShipInPort(MainUIMenu.SupplyPanel);

    private void OnAccessoriesClick() => MainScene.OpenForShipInPort(MainUIMenu.AccessoryPanel);

    private void OnFold()
    {
        Move(!MoveContent.Active);
        // MoveContent.Active already has the new state here. With 4 battles nothing is stored,
        // with 5 it is.
        if (UserData.Instance.GetItem("regular_battle") > BeginnerBattles)
            Engine.Preferences.Set(StateKey, MoveContent.Active ? "1" : "0");
    }

    private void Move(bool isOpen) => (MoveContent.Active, Mark.Name) = (isOpen, isOpen ? "icon-left" : "icon-right");

    private void Draw()
    {
        if (MainSceneData.Instance is not { CurrentPlayerShip: { } ship, CurrentShip: { } type })
            return;
        int slots = SupplyManager.GetShipSupplyItems(ship.PiShipId).Count;
        // One pass serves both strips: the accessory type's number is also the index of the
        // consumable slot. For a ship with 3 consumable slots, indexes 0 to 2 show and higher ones
        // are hidden.
        foreach (AccessoryType slot in Enum.GetValues<AccessoryType>())
        {
            int index = (int)slot;
            SlotIcon supply = IconAt(Supplies, index);
            supply.Node.Active = index < slots;
            supply.ShowItem(SupplyManager.GetPlayerConsumeSlot(ship, index).ConsumeItemId);
            PlayerAccessory? fitted = ship.Fitted(slot);
            IconAt(Accessories, index).ShowAccessory(fitted, !type.HasSlot(slot), AccessoryManager.HasBetterAccessory(fitted, slot, type));
        }
    }

    /// <summary>
    /// Reuses the icon at the index and spawns one only where the strip is too short.
    /// </summary>
    private SlotIcon IconAt(Node strip, int index) => (strip.Children.ElementAtOrDefault(index) ?? Slot.Spawn(strip)).Need<SlotIcon>();
}
