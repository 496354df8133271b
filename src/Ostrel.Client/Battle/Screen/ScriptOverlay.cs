using Keel;

namespace Ostrel.Client.Battle;

/// <summary>
/// What a campaign battle or a lesson lays over the battle screen. It has the layer for markers of places, and hides the battle's own
/// displays for as long as anybody asks.
/// </summary>
[Single(NewestWins = true)]
public sealed class ScriptOverlay : Component
{
    public Node Markers = null!;

    /// <summary>Parts of the overlay that go with the displays.</summary>
    public List<Widget> AlsoHidden = [];

    private readonly HashSet<object> _hiders = [];

    public void HideDisplays(object holder)
    {
        _hiders.Add(holder);
        Apply();
    }

    public void ShowDisplays(object holder)
    {
        _hiders.Remove(holder);
        Apply();
    }

    /// <summary>Fades rather than deactivates, so that the groups come back as the battle has set them meanwhile. Faded keys are dead.</summary>
    private void Apply()
    {
        float alpha = _hiders.Count > 0 ? 0 : 1;
        foreach (Node group in Node.Parent!.Children)
            if (group != Node)
                group.Get<Widget>()?.Alpha = alpha;
        foreach (Widget part in AlsoHidden)
            part.Alpha = alpha;
        Markers.Need<Widget>().Alpha = alpha;
    }
}
