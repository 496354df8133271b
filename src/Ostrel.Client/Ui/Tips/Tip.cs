using System.Numerics;
using Keel;

namespace Ostrel.Client.Ui;

/// <summary>A box that tells more about something while that is held down. Its upper left corner lies on its node.</summary>
public abstract class Tip : Component
{
    public Widget BgSprite = null!;

    /// <summary>The size that the content needs.</summary>
    public Vector2 Size
    {
        get
        {
            BgSprite.Node.Get<Table>()?.Arrange();
            return BgSprite.Size;
        }
    }
}
