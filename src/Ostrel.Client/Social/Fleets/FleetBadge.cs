using Keel;

namespace Ostrel.Client.Social;

/// <summary>Shows a fleet's badge: a ground, a field and a sign, one over the other.</summary>
public sealed class FleetBadge : Component
{
    public Sprite Ground = null!,
        Middle = null!,
        Front = null!;

    public void Show(long badgeId)
    {
        var pictures = BadgePictures.Of(badgeId);
        (Ground.Name, Middle.Name, Front.Name) = (pictures.Ground, pictures.Middle, pictures.Front);
    }
}
