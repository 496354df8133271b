using System.Numerics;
using Keel;
using Ostrel.Client.Tutorials;

namespace Ostrel.Client.Hub;

/// <summary>Lets the hub's panels fly in from the edges of the screen when it shows, and be seen flying out when a menu opens.</summary>
public sealed class MainScenePanelMove : Component
{
    private const float FlyStrength = 8;

    /// <summary>The part of its way in that a panel is seen going back.</summary>
    private const float Leaving = 0.3f;

    public List<Widget> LeftContents = [],
        RightContents = [],
        TopContents = [],
        BottomContents = [];

    private IEnumerable<(Widget Panel, Vector2 From)> Flights =>
        [
            .. LeftContents.Select(panel => (panel, new Vector2(-1200, 0))),
            .. RightContents.Select(panel => (panel, new Vector2(700, 0))),
            .. TopContents.Select(panel => (panel, new Vector2(0, 200))),
            .. BottomContents.Select(panel => (panel, new Vector2(0, -400))),
        ];

    public void MoveMainScneUI()
    {
        if (GameGuideManager.IsInGuide)
            return;
        foreach ((Widget panel, Vector2 from) in Flights)
        {
            panel.Shift = from;
            SpringPosition spring = panel.Node.GetOrAdd<SpringPosition>();
            spring.Shifts = true;
            spring.Go(Vector3.Zero, FlyStrength);
        }
    }

    protected override void OnCreated()
    {
        this.Observe(HubTopics.SlideIn, MoveMainScneUI);
        foreach ((Widget panel, Vector2 from) in Flights)
            panel.Node.GetOrAdd<Afterimage>().By = from * Leaving;
    }
}
