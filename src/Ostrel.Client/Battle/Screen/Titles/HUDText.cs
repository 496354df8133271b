/*
 * Shows each number on a pooled widget and animates it purely from its age. Add takes a widget
 * from _unused or spawns one, and enters it in _live with its start time; OnFrame moves the live
 * entries and returns the expired ones to the pool. A widget is in only one of the two collections
 * at a time.
 */
using System.Numerics;
using Keel;
using Orvanta.Common.proto;

namespace Ostrel.Client.Battle;

/// <summary>Numbers that pop up, drift upwards and fade. Their widgets are used again.</summary>
public sealed class HUDText : Component
{
    /// <summary>
    /// The number stands still for StaySeconds, then drifts for LifeSeconds, 3.1 seconds in all.
    /// FadeFrom counts from the start of the drift; the pop counts from birth and overlaps it.
    /// </summary>
    private const float PopSeconds = 0.25f,
        StaySeconds = 0.1f,
        FadeFrom = 1,
        LifeSeconds = 3;

    private static readonly Vector2 s_drift = new(60, 140);

    /// <summary>A <see cref="Numerals"/>.</summary>
    public Template Number = null!;

    /// <summary>
    /// New entries are appended, so the last is the newest; ComboTarget relies on this order.
    /// </summary>
    private readonly List<Entry> _live = [];
    private readonly Stack<Numerals> _unused = [];

    /// <param name="isCombo">Rewrites the newest number of that kind, if one still shows; it keeps its schedule.</param>
    public void Add(float value, Color color, float fontSize, Vector2 pos, bool isCombo, BattleAttackType damageType)
    {
        if (value == 0)
            return;
        Numerals? number = isCombo ? ComboTarget(damageType) : null;
        if (number is null)
        {
            number = _unused.TryPop(out Numerals? parked) ? parked : Number.Spawn(Node).Need<Numerals>();
            (number.Color, number.FontSize, number.Node.Active) = (color, fontSize, true);
            _live.Add(new Entry(number, pos, damageType, Engine.Time.RealNow));
            // A reused widget still has the place and zero alpha of its last run, so it is set to
            // its starting state here.
            Move(_live[^1], age: 0);
        }
        number.Show((long)MathF.Round(value), value > 0 ? "+" : "");
    }

    protected override void OnFrame()
    {
        // Runs backwards so that removing an entry does not make the loop skip its neighbour.
        for (int i = _live.Count - 1; i >= 0; i--)
        {
            float age = (float)(Engine.Time.RealNow - _live[i].Time);
            Move(_live[i], age);
            if (age <= StaySeconds + LifeSeconds)
                continue;
            _live[i].Number.Node.Active = false;
            _unused.Push(_live[i].Number);
            _live.RemoveAt(i);
        }
    }

    private static void Move(in Entry entry, float age)
    {
        float moving = MathF.Max(age - StaySeconds, 0);
        // Numbers drift away from the middle: one at x = -50 moves left by 60 over its life, one
        // at x = 50 moves right.
        Vector2 drift = s_drift with { X = MathF.CopySign(s_drift.X, entry.Pos.X) };
        entry.Number.Node.LocalPosition = new Vector3(entry.Pos + drift * (moving / LifeSeconds), 0);
        entry.Number.Node.LocalScale = new Vector3(Ease.OutBack.At(MathF.Min(age / PopSeconds, 1)));
        // The clamp holds full alpha for the first second of drift. After 2 seconds it is (3 - 2)
        // / (3 - 1) = 0.5, and at 3 it reaches 0.
        entry.Number.Alpha = Math.Clamp((LifeSeconds - moving) / (LifeSeconds - FadeFrom), 0, 1);
    }

    private Numerals? ComboTarget(BattleAttackType damageType)
    {
        for (int i = _live.Count - 1; i >= 0; i--)
            if (_live[i].DamageType == damageType)
                return _live[i].Number;
        return null;
    }

    private readonly record struct Entry(Numerals Number, Vector2 Pos, BattleAttackType DamageType, double Time);
}
