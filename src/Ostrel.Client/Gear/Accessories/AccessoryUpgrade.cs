/*
 * Lets the player aim at a level, shows growth and cost up to it, and asks AccessoryManager for
 * the whole raise at once. SetUI stores the accessory and aims one level up; the buttons and the
 * toggle then go through Aim, which alone sets _target. The parts box is drawn separately, so a
 * change to it leaves the aim untouched.
 */
using Keel;
using Orvanta.Common.proto;

namespace Ostrel.Client.Gear;

/// <summary>Raises an accessory to a chosen level in one go, and shows the box that its precision parts come from.</summary>
public sealed class AccessoryUpgrade : Component
{
    public ItemHead Head = null!;
    public Label Properties = null!,
        Growth = null!,
        TargetLevelLabel = null!,
        ConfirmLabel = null!,
        BoxLevel = null!,
        BoxFill = null!;
    public ProgressBar BoxBar = null!;
    public Toggle UpgradeToMaxToggle = null!;
    public Node Target = null!,
        Warning = null!;
    public Button Confirm = null!;
    public CostList Cost = null!;

    private PlayerAccessory _accessory = null!;
    private long _target;

    /// <param name="comp">The values before the upgrade that was just made.</param>
    public void SetUI(PlayerAccessory data, List<PropertyValue>? comp = null)
    {
        _accessory = data;
        Head.Show(data);
        Properties.Text = data.Kind.Describe(data.Values, comp);
        Warning.Active = data.Level == 0;
        // At the top level the button, the target and the growth all go off together.
        Confirm.CanPress = Target.Active = Growth.Node.Parent!.Active = data.Level < data.MaxLevel;
        ConfirmLabel.Key = Confirm.CanPress ? "强化" : "已满级";
        Aim(data.Level + 1);
        DrawBox();
    }

    protected override void OnCreated() => this.Observe(PrecisionPartsBoxUpgradePanel.Changed, DrawBox);

    /// <summary>The player keeps his aim.</summary>
    private void OnServiceConnect()
    {
        long target = _target;
        SetUI(_accessory);
        Aim(target);
    }

    private void Aim(long level)
    {
        // The upper bound is applied last, so it wins at the top level. With level 3 of 10, aiming
        // at 0 or 3 gives 4 and aiming at 12 gives 10; with level 10 of 10 the result is 10.
        // OnLess, OnMore and the toggle rely on this and pass unchecked numbers.
        _target = Math.Min(Math.Max(level, _accessory.Level + 1), _accessory.MaxLevel);
        TargetLevelLabel.Text = $"{_accessory.Level} → {_target}";
        Growth.Text = AccessoryTexts.GrowthOf(_accessory, _target);
        UpgradeToMaxToggle.SetSilently(_target == _accessory.MaxLevel);
        Cost.Show(GameTables.Accessories.GetAccessoryUpgradeCosts(_accessory, _target));
    }

    private void DrawBox()
    {
        long level = UserData.Instance.Info!.PrecisionPartsBoxLevel,
            held = UserData.Instance.GetPrecisionPartItemValue(),
            capacity = GameTables.Accessories.PartsBox.GetValueOrDefault(level)?.MaximumCapacity ?? 0;
        (BoxLevel.Text, BoxFill.Text) = (Localized.Text("gear_box_level", level), $"{held}/{capacity}");
        // The cast keeps the fraction: 30 of 120 gives 0.25, where whole numbers would give 0. A
        // level without a table row has capacity 0 and must not be divided by.
        BoxBar.Value = capacity > 0 ? (float)held / capacity : 0;
    }

    private void OnMore() => Aim(_target + 1);

    private void OnLess() => Aim(_target - 1);

    private void OnUpgradeToMaxToggleChanged(bool isOn) => Aim(isOn ? _accessory.MaxLevel : 0);

    private void OnClickPartsBoxUpgrade() => UiRoot.Open<PrecisionPartsBoxUpgradePanel>("PrecisionPartsBoxUpgradePanel");

    private void OnClickUpgradeAccessory()
    {
        if (!Cost.CheckPurse())
            return;
        // A list of its own, because the accessory may hold the new values by the time the
        // callback compares the two.
        List<PropertyValue> before = [.. _accessory.Values];
        AccessoryManager.UpgradeAccessory(
            _accessory,
            (int)_target,
            () =>
            {
                if (!IsDestroyed)
                    SetUI(_accessory, before);
            }
        );
    }
}
