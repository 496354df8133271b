using Keel;

namespace Ostrel.Client.Battle;

/// <summary>A capture circle on the mini-map, at its true size.</summary>
public sealed class MapCaptureUI : CaptureMark
{
    public override void InitCapture(CaptureCircleView circle)
    {
        base.InitCapture(circle);
        MapIcon icon = Node.Need<MapIcon>();
        (icon.Place, icon.Radius) = (circle.Area.Position, circle.Area.Radius);
    }

    protected override void ShowOwner(bool? isAlly, bool isNews) => Face.Color = Label.Color = Flag.Color = ColorOf(isAlly);
}
