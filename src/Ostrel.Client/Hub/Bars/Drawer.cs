using Keel;

namespace Ostrel.Client.Hub;

/// <summary>More buttons that slide out behind one of a row. The drawer's panel grows, and the row makes room for it.</summary>
public sealed class Drawer : Component
{
    private const float Strength = 8;

    /// <summary>As wide as the buttons in it.</summary>
    public Widget Content = null!;

    /// <summary>Points the way that the drawer moves next.</summary>
    public Sprite Arrow = null!;

    private Widget _opening = null!;

    public bool IsOpen
    {
        get;
        set
        {
            field = Arrow.FlipX = value;
            if (value)
                Node.Active = true;
        }
    }

    protected override void OnCreated() => _opening = Node.Need<Widget>();

    protected override void OnFrame()
    {
        float wanted = IsOpen ? Content.Width : 0,
            missing = (wanted - _opening.Width) * MathF.Exp(-Strength * Engine.Time.RealDelta);
        _opening.Width = MathF.Abs(missing) < 1 ? wanted : wanted - missing;
        if (!IsOpen && _opening.Width == 0)
            Node.Active = false;
    }
}
