using System.Numerics;

namespace Keel;

/// <summary>Makes a node smaller as a whole, but none of its texts smaller than can be read.</summary>
public sealed class Shrink : Component
{
    /// <summary>1 is the node's own size.</summary>
    public float Scale
    {
        get;
        set
        {
            if (field == value)
                return;
            field = value;
            Node.LocalScale = new Vector3(value, value, 1);
            Node.SendDown("OnScreenScaled");
        }
    } = 1;
}
