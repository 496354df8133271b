namespace Keel;

/// <summary>Widgets that are drawn together, over or under other panels as a whole, and cut off at the panel's sides.</summary>
public class Panel : Widget
{
    /// <summary>
    /// 0: the panel lies where it stands in the tree. Other numbers lift it over all that is lower, wherever it stands.
    /// </summary>
    public int PanelDepth { get; set; }

    /// <summary>Nothing below shows or takes touches outside the panel.</summary>
    public bool Clips { get; set; }

    /// <summary>A label fades out as the panel's left or right side begins to cut it, so that no half word shows.</summary>
    public bool FadesCutLabels { get; set; }
}
