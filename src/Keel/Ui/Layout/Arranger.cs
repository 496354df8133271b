namespace Keel;

/// <summary>Decides where the children of its node stand.</summary>
public abstract class Arranger : Component
{
    /// <summary>What all children take up, in the node's space.</summary>
    public Rect Extent { get; protected set; }

    /// <summary>Asked before each drawing, so it must be quick when nothing has changed.</summary>
    internal abstract void ArrangeIfOld();

    protected override void OnCreated() => Node.Arranger = this;

    protected override void OnDestroyed()
    {
        if (Node.Arranger == this)
            Node.Arranger = null;
    }
}
