/*
 * Shows an accessory's main property, the ranges it may roll and the price, and has it rolled
 * again. SetUI must come first, as the other steps work on the accessory it stores. A confirmed
 * click passes the checks, then the question unless it is silenced for today, then goes to
 * AccessoryManager, whose callback draws the panel afresh.
 */
using Keel;
using Orvanta.Common.proto;

namespace Ostrel.Client.Gear;

/// <summary>Rolls the main property of an accessory anew, as long as it has not been upgraded.</summary>
public sealed class AccessoryReset : Component
{
    /// <summary>
    /// One key for all accessories: silencing the question for one silences it for the rest.
    /// </summary>
    private const string SkipsQuestion = "AccessoryResetTips";

    public ItemHead Head = null!;
    public Label CurMainPropLabel = null!,
        RandomPoolLabel = null!;
    public CostList Cost = null!;
    public Toggle DontAskToday = null!;
    public TweenAlpha ResetSucceedFx = null!;

    private PlayerAccessory _accessory = null!;

    public void SetUI(PlayerAccessory playerAccessory)
    {
        _accessory = playerAccessory;
        Head.Show(_accessory);
        CurMainPropLabel.Text = _accessory.Kind.GetAccessoryInfo(_accessory.Values.FindAll(static value => value.IsMain));
        // One line for each pool that can be rolled; the weights are not shown.
        List<(long Value, double Weight)> pools = GameTables.Accessories.Rolls[_accessory.PiAccessoryId].MajorPool;
        RandomPoolLabel.Text = string.Join(
            '\n',
            pools.Select(static pool => AccessoryTexts.RangeOf(GameTables.Accessories.Pools[pool.Value]))
        );
        Cost.Show(GameTables.Accessories.GetAccessoryResetCosts(_accessory));
        DontAskToday.SetSilently(OwnPreferences.WasSeenToday(SkipsQuestion));
    }

    /// <summary>Nobody pays for another roll before he has seen the last.</summary>
    private void OnServiceConnect() => SetUI(_accessory);

    private void OnToggleDontDiaplayToday(bool isOn)
    {
        if (isOn)
            OwnPreferences.NoteSeenToday(SkipsQuestion);
        else
            Engine.Preferences.Set(OwnPreferences.Key(SkipsQuestion), "");
    }

    private void OnClickConfirmReset()
    {
        if (_accessory.IsFitted)
        {
            GameUtil.Alarm("已装备的配件无法重置主属性，请卸载后重试", noCloseBg: true);
            return;
        }
        if (!Cost.CheckPurse())
            return;
        // Either way Reset is reached after the checks above; with the question, it runs from the
        // alert's callback.
        if (OwnPreferences.WasSeenToday(SkipsQuestion))
            Reset();
        else
            GameUtil.Alert(Localized.Text("gear_reset_ask"), Reset);
    }

    private void Reset() =>
        AccessoryManager.ResetAccessory(
            _accessory,
            () =>
            {
                // The reply can arrive after the panel has been destroyed, when there is nothing
                // left to draw on.
                if (IsDestroyed)
                    return;
                SetUI(_accessory);
                ResetSucceedFx.Node.Active = ResetSucceedFx.Enabled = true;
                ResetSucceedFx.Rewind();
            }
        );
}
