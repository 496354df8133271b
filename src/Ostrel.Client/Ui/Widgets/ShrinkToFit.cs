using System.Numerics;
using Keel;

namespace Ostrel.Client.Ui;

/// <summary>Makes a row smaller as a whole when it grows wider than the widget above it, as it can in a narrow window.</summary>
public sealed class ShrinkToFit : Component
{
    private Widget _row = null!,
        _room = null!;

    protected override void OnStarted() => (_row, _room) = (Node.Need<Widget>(), Node.Parent!.Need<Widget>());

    protected override void OnLateFrame()
    {
        float scale = _room.Width > 0 && _row.Width > _room.Width ? _room.Width / _row.Width : 1;
        if (Node.LocalScale.X != scale)
            Node.LocalScale = new Vector3(scale, scale, 1);
    }
}
