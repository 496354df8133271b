using Keel;

namespace Ostrel.Client.Battle;

/// <summary>Counts the player's shells that pierce armour while they keep coming. The number steps through every value.</summary>
public sealed class BreakdownAnimation : Component
{
    private const double StepSeconds = 0.12;

    public Numerals Count = null!;

    private int _counted,
        _shown;
    private double _nextAt;

    public void Play(int count)
    {
        if (Node.Active)
            _counted += count;
        else
            Step(_counted = count);
        Node.Need<Flash>().Show();
    }

    protected override void OnFrame()
    {
        if (_shown < _counted && Engine.Time.Now >= _nextAt)
            Step(_shown + 1);
    }

    private void Step(int number)
    {
        (_shown, _nextAt) = (number, Engine.Time.Now + StepSeconds);
        Count.Show(number, "×");
    }
}
