/*
 * Shows an accessory for one slot of a ship and sets which actions are open. UpdatePanel must run
 * before the handlers, as it stores the accessory and the ship's id they use. Without a bag choice
 * it shows what is fitted, to be unloaded; with one it offers equipping for an empty slot or
 * replacement for a filled one. Equipping and unloading go through AccessoryManager, which changes
 * the ship after the server's reply; upgrade, reset and sharing are left to other screens.
 */
using Keel;
using Orvanta.Common.proto;
using Ostrel.Client.Social;
using Ostrel.Rules.Catalogue;

namespace Ostrel.Client.Gear;

/// <summary>One accessory in detail, measured against the ship and what her slot holds, with what can be done with it.</summary>
public sealed class AccessoryInfoPanel : Component
{
    public Node AccessoryContainer = null!,
        ReplaceContainer = null!,
        UnloadButton = null!,
        UpgradeButton = null!,
        ResetButton = null!;
    public ItemHead Head = null!;
    public Label Nothing = null!,
        StatusLabel = null!,
        DetailLabel = null!,
        UpgradeableLabel = null!,
        LimitType = null!,
        LimitNation = null!,
        ReplacePropertiesLabel = null!;
    public Button EquipButton = null!,
        ReplaceButton = null!;

    private PlayerAccessory _shown = null!;
    private long _shipId;

    /// <param name="selected">Chosen in the bag; without one the slot's own accessory is shown.</param>
    public void UpdatePanel(PlayerShip ship, ShipProto type, AccessoryType slot, PlayerAccessory? selected)
    {
        PlayerAccessory? fitted = ship.Fitted(slot),
            shown = selected ?? fitted;
        AccessoryContainer.Active = shown is not null;
        Nothing.Node.Active = shown is null;
        // An empty slot and one that this ship type lacks need different words.
        Nothing.Key = type.HasSlot(slot) ? "gear_info_none" : "gear_info_locked";
        if (shown is null)
            return;
        (_shown, _shipId) = (shown, ship.Id);
        Accessory kind = shown.Kind;
        // False at the highest level too, so the label then says the accessory cannot be upgraded,
        // although UpgradeButton depends on IsUpgradeable alone.
        bool fits = kind.Fits(type),
            canGrow = shown.IsUpgradeable && shown.Level < shown.MaxLevel;

        Head.Show(shown);
        DetailLabel.Text = kind.Describe(shown.Values);
        // The order matters: what is already fitted comes first, then a choice that fits. If it
        // does not fit, a missing slot is told apart from a ship that merely does not suit the
        // accessory.
        StatusLabel.Key =
            selected is null ? "gear_fitted"
            : fits ? "CanEquip"
            : type.HasSlot(slot) ? "CanNotEquipped"
            : "gear_slot_locked";
        Tint(StatusLabel, fits, "good");
        UpgradeableLabel.Key = canGrow ? "可强化" : "不可强化";
        (LimitType.Text, LimitNation.Text) = (kind.TypeLimit, kind.NationLimit);
        // The two limits are coloured separately, so the player sees whether ship type or nation
        // stands in the way.
        Tint(LimitType, kind.LimitShipTypeList.Contains(type.ShipTypeFamily.Id), "soft");
        Tint(LimitNation, kind.LimitShipNationList.Contains(type.NationId), "soft");

        // A comparison needs both a choice from the bag and something in the slot; this also makes
        // both values non-null for the text below.
        ReplaceContainer.Active = ReplaceButton.Node.Active = selected is not null && fitted is not null;
        if (ReplaceContainer.Active)
            ReplacePropertiesLabel.Text = AccessoryTexts.GetComparedAccessoryPropertiesInfo(selected!, fitted!);
        // With nothing fitted, the accessory shown must be the one from the bag.
        EquipButton.Node.Active = fitted is null;
        EquipButton.CanPress = ReplaceButton.CanPress = fits;
        UnloadButton.Active = selected is null;
        UpgradeButton.Active = shown.IsUpgradeable;
        // Offered at level 0 only; once upgraded, an accessory loses this button.
        ResetButton.Active = shown is { IsUpgradeable: true, Level: 0 };
    }

    private void Tint(Label label, bool isFine, string fine) => label.Color = Engine.Assets.Style.Color(isFine ? fine : "danger");

    private void OnEquipButtonClicked()
    {
        // Fits does not cover expiry, so the button stays usable and an expired accessory is
        // turned down here with a message.
        if (_shown.IsExpired)
            GameUtil.Alarm("RentalItemHasExpired");
        else
            AccessoryManager.SetShipInuseAccessory(_shipId, _shown.Kind.Slot, _shown);
    }

    /// <summary>
    /// A null accessory tells the manager to empty the slot.
    /// </summary>
    private void OnUnloadButtonClicked() => AccessoryManager.SetShipInuseAccessory(_shipId, _shown.Kind.Slot, null);

    private void OnShareAccessorClicked() => ChatScene.Share(_shown);

    private void OnUpdagradeClicked() => UiRoot.Open<AccessoryUpgrade>("AccessoryUpgrade")?.SetUI(_shown);

    private void OnResetAccessorClicked() => UiRoot.Open<AccessoryReset>("AccessoryReset")?.SetUI(_shown);
}
