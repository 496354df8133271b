/*
 * Draws the line from a squadron to its target, with the flight time beside the target. Create
 * ties the line to its squadron and deck, which OnLateFrame needs, so new lines have to come from
 * there. Each late frame starts from an empty sketch, and nothing is drawn once the squadron is
 * gone.
 */
using System.Numerics;
using Keel;
using Orvanta.Common.Battle;

namespace Ostrel.Client.Battle;

/// <summary>In the top view, the way of one of the player's squadrons and the time that it still takes.</summary>
public sealed class PlaneGuideLine : Component
{
    private const float RowHeight = 50;

    public Sketch Line = null!;
    public PlaneDistanceTimeWidget DistanceAndTime = null!;
    public Color NormalColor,
        ReturnColor;

    private GamePlane _plane = null!;
    private CarrierPlaneController _deck = null!;

    public static PlaneGuideLine Create(GamePlane plane, Node parent)
    {
        Node node = parent.Engine.Assets.Template("UIPrefabs/PlaneGuideLine")!.Spawn(parent);
        node.Index = 0;
        PlaneGuideLine line = node.Need<PlaneGuideLine>();
        (line._plane, line._deck) = (plane, plane.Carrier.Node.Need<CarrierPlaneController>());
        line.DistanceAndTime.SetPlaneType(plane.PlaneType);
        line.DistanceAndTime.HideDistance();
        return line;
    }

    protected override void OnLateFrame()
    {
        Line.Clear();
        if (!_plane.Exists())
            return;
        Vector3 from = _plane.Node.Position,
            to = _plane.GetTargetPositionForUIDraw();
        // Refresh reads Visible and Offset, so both are set before it. Two squadrons ahead give an
        // offset of -100.
        DistanceAndTime.Visible = _plane.IsOutbound;
        DistanceAndTime.Offset.Y = -RowHeight * SquadronsAhead();
        DistanceAndTime.Refresh(from, to, _plane.Speed);
        if (_plane.IsAirborne && GameCameraController.Instance is { IsCarrierView: true })
            Line.Stroke(from, to with { Y = SeaSketch.Surface }, 4, _plane.State == PlaneState.Returning ? ReturnColor : NormalColor);
    }

    /// <summary>Squadrons that fly to the same place list their times below each other.</summary>
    private int SquadronsAhead()
    {
        int count = 0;
        Vector3 own = _plane.GetTargetPositionForUIDraw();
        foreach (GamePlane other in _deck.Planes)
        {
            // Only squadrons earlier in the deck's list count. Three that fly out to one place get
            // 0, 1 and 2, so their times do not overlap.
            if (other == _plane)
                break;
            if (other.IsOutbound && Vector3.Distance(other.GetTargetPositionForUIDraw(), own) < CarrierAimPoint.PickRadius)
                count++;
        }
        return count;
    }
}
