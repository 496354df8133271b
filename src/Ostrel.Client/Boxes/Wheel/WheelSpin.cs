using Keel;

namespace Ostrel.Client.Boxes;

/// <summary>
/// A light runs round the wheel, ever slower, and stops at what was drawn. This is only a show, and over when its node goes:
/// the player already owns the prize, and may click the light away.
/// </summary>
public sealed class WheelSpin : Component
{
    private const int FewestSteps = 24;
    private const float SlowestStep = 0.34f,
        GlowSeconds = 0.7f;

    private List<WheelSlot> _slots = [];

    /// <param name="slots">All places that could be drawn, in their order on the wheel.</param>
    public static WheelSpin Start(Node wheel, List<WheelSlot> slots, WheelSlot stop)
    {
        WheelSpin spin = new Node("Spin", wheel).Add<WheelSpin>(made => made._slots = slots);
        spin.Run(spin.Steps(slots.IndexOf(stop)));
        return spin;
    }

    protected override void OnHidden()
    {
        foreach (WheelSlot slot in _slots.Where(slot => slot.Exists()))
            slot.Flash.Active = false;
        Node.Destroy();
    }

    private IEnumerable<Wait> Steps(int stop)
    {
        int rounds = (FewestSteps + _slots.Count - 1) / _slots.Count,
            total = (rounds * _slots.Count) + stop;
        for (int step = 0; step <= total; step++)
        {
            WheelSlot slot = _slots[step % _slots.Count];
            slot.Flash.Active = true;
            Engine.Sound.Play("Roll2");
            float part = (float)step / total;
            yield return Wait.Seconds(step < total ? 0.015f + (SlowestStep * part * part * part) : GlowSeconds);
            slot.Flash.Active = false;
        }
        Node.Destroy();
    }
}
