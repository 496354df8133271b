using Keel;

namespace Ostrel.Client.Battle;

/// <summary>A lasting effect on a ship. Its nodes are made at first use, and it runs only while the ship can be seen.</summary>
internal sealed class ShipEffect(Func<Node?> make)
{
    private Node? _node;
    private double _until;

    public bool IsOn { get; private set; }

    public void Set(bool on) => (IsOn, _until) = (on, double.MaxValue);

    /// <param name="time">In game time.</param>
    public void RunUntil(double time) => (IsOn, _until) = (true, time);

    /// <param name="isPossible">False for a fire under water: it stops, and its smoke drifts away.</param>
    /// <param name="isSeen">False takes the smoke away too, which would betray a hidden ship or fill the telescope.</param>
    public void Update(double now, bool isPossible, bool isSeen)
    {
        IsOn &= now < _until;
        bool runs = IsOn && isPossible && isSeen;
        if (runs)
            _node ??= make();
        if (_node is null || _node.Active == runs)
            return;
        _node.Active = runs;
        if (!isSeen)
            _node.ClearEffects();
    }
}
