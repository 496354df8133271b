using System.Numerics;

namespace Keel;

/// <summary>
/// Mouse capture. A captured mouse has no cursor and reaches neither widgets nor gestures: its motion is <see cref="Look"/>, and
/// its left button is <see cref="Key.MouseLeft"/>.
/// </summary>
public sealed class Mouse
{
    private readonly PointerState[] _fingers = new PointerState[16];
    private bool _wasDown,
        _wasPressedCaptured;

    internal Mouse() { }

    /// <summary>Set by the game; takes effect with the next frame's input.</summary>
    public bool IsCaptured { get; set; }

    /// <summary>Pixels that the captured mouse moved in this frame, y up. Not clamped; zero while it is free.</summary>
    public Vector2 Look { get; private set; }

    internal bool IsTriggerDown => IsCaptured && _wasDown && _wasPressedCaptured;

    /// <summary>Returns the pointers that widgets get. A press stays with the side on which it began.</summary>
    internal ReadOnlySpan<PointerState> Update(ReadOnlySpan<PointerState> pointers, Vector2 motion)
    {
        Look = IsCaptured ? new Vector2(motion.X, -motion.Y) : default;
        bool isDown = false;
        int fingers = 0;
        foreach (PointerState pointer in pointers)
            if (pointer.Id == PointerState.Mouse)
                isDown = pointer.IsDown;
            else if (fingers < _fingers.Length)
                _fingers[fingers++] = pointer;
        if (isDown && !_wasDown)
            _wasPressedCaptured = IsCaptured;
        _wasDown = isDown;
        return IsCaptured || isDown && _wasPressedCaptured ? _fingers.AsSpan(0, fingers) : pointers;
    }
}
