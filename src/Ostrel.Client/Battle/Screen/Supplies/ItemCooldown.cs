using Keel;
using Orvanta.Common.Battle;

namespace Ostrel.Client.Battle;

/// <summary>
/// Shows the state of a consumable or a talent on its icon. It reads the rules' own record, so it is never ready earlier than they are.
/// </summary>
public sealed class ItemCooldown : Component
{
    private const float SpentAlpha = 0.3f;

    public Sprite Icon = null!,
        Shade = null!;
    public Numerals Seconds = null!;

    /// <summary>The uses that are left; empty for an unlimited item.</summary>
    public Label Count = null!;

    private long? _usesShown;

    public PlayerItemInfo? Item { get; set; }

    protected override void OnLateFrame()
    {
        if (Item is not { Item: var rules } state)
            return;
        long uses = rules.UsageTimes < 0 ? -1 : Math.Max(rules.UsageTimes - state.UsedTimes, 0);
        if (_usesShown != uses)
            (_usesShown, Count.Text, Icon.Alpha) = (uses, uses > 0 ? uses.ToString() : "", uses == 0 ? SpentAlpha : 1);
        double left = uses == 0 ? 0 : state.ReadyIn(BattleManager.Current.Rules.Now);
        if (left <= 0 && Seconds.Enabled && uses != 0)
            CircleChange.Play(Node);
        Seconds.Enabled = left > 0;
        Shade.Fill = left > 0 ? (float)(left / rules.CdTime) : 0;
        if (left > 0)
            Seconds.Show((long)Math.Ceiling(left));
    }
}
