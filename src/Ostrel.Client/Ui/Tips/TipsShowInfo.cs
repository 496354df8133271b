using System.Numerics;
using Keel;
using Orvanta.Common.proto;
using Ostrel.Rules.Catalogue;

namespace Ostrel.Client.Ui;

/// <summary>Lets a widget tell what it shows while it is held down, or once the mouse has rested on it.</summary>
public sealed class TipsShowInfo : Component
{
    private const double RestSeconds = 0.45;

    /// <summary>Counts the times that the mouse came or left, so that only the latest wait shows the tip.</summary>
    private int _visit;
    private bool _isTelling;
    private TouchArea _touch = null!;

    /// <summary>
    /// Where the mouse lay when the widget came to light under it, as a reward does after a battle: it asks nothing until it moves.
    /// </summary>
    private Vector2 _idleAt;

    public Item? item { get; set; }

    /// <summary>What an accessory rolled.</summary>
    public IReadOnlyList<PropertyValue>? values { get; set; }

    /// <summary>The player's own accessory, told in place of the item.</summary>
    public PlayerAccessory? Owned { get; set; }

    /// <summary>For a widget that does something else when it is pressed.</summary>
    public bool NeedsRest { get; set; }

    protected override void OnCreated()
    {
        _touch = Node.GetOrAdd<TouchArea>();
        _touch.Pressed.Add(OnPressed);
        _touch.Released.Add(Stop);
        _touch.DraggedOut.Add(Stop);
        _touch.Hovered.Add(OnHovered);
    }

    protected override void OnShown() => _idleAt = Engine.Ui.Pointers.Last;

    protected override void OnFrame()
    {
        if (!_touch.IsHovered)
            _idleAt = Engine.Ui.Pointers.Last;
    }

    protected override void OnHidden() => Stop();

    private void OnPressed()
    {
        if (NeedsRest)
            Stop();
        else
            Tell();
    }

    private void OnHovered(bool isOver)
    {
        Stop();
        if (isOver && IsShown)
            Run(TellAfterRest(_visit));
    }

    private IEnumerable<Wait> TellAfterRest(int visit)
    {
        yield return Wait.Until(() => Engine.Ui.Pointers.Last != _idleAt);
        yield return Wait.Seconds(RestSeconds);
        if (visit == _visit)
            Tell();
    }

    private void Tell()
    {
        _isTelling = true;
        if (Owned is { } accessory)
            TipsManmager.ShowPlayerAccessoryTips(accessory);
        else
            TipsManmager.ShowItemTips(item, values);
    }

    private void Stop()
    {
        _visit++;
        if (_isTelling)
            TipsManmager.HideTips();
        _isTelling = false;
    }
}
