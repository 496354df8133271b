using System.Numerics;
using Raylib_cs;

namespace Keel.Desktop;

/// <summary>Hides and confines the system's cursor while the mouse is captured.</summary>
internal sealed class WindowCursor
{
    /// <summary>Capturing warps the cursor, and the system reports that jump as motion up to a frame later.</summary>
    private const int FramesToSettle = 2;

    private bool _isCaptured;
    private int _settling;

    /// <summary>Once a frame. Returns how far the mouse moved.</summary>
    public Vector2 Update(bool isCaptured)
    {
        if (_isCaptured != isCaptured)
        {
            (_isCaptured, _settling) = (isCaptured, FramesToSettle);
            if (isCaptured)
                Raylib.DisableCursor();
            else
                Raylib.EnableCursor();
        }
        if (_settling == 0)
            return Raylib.GetMouseDelta();
        _settling--;
        return default;
    }
}
