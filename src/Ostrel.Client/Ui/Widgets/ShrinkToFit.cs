using Keel;

namespace Ostrel.Client.Ui;

/// <summary>Makes a row smaller as a whole when it grows wider than the widget above it, as it can in a narrow window.</summary>
public sealed class ShrinkToFit : Component
{
    private Widget _row = null!,
        _room = null!;
    private Shrink _shrink = null!;

    protected override void OnStarted() =>
        (_row, _room, _shrink) = (Node.Need<Widget>(), Node.Parent!.Need<Widget>(), Node.GetOrAdd<Shrink>());

    protected override void OnLateFrame() => _shrink.Scale = _room.Width > 0 && _row.Width > _room.Width ? _room.Width / _row.Width : 1;
}
