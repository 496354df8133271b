using Keel;

namespace Ostrel.Client.Social;

/// <summary>Puts a badge together, layer by layer.</summary>
public sealed class BadgePicker : Component
{
    private int[] _places = [0, 0, 0];

    public FleetBadge Badge = null!;

    /// <summary>For ground, middle and front: which picture of how many.</summary>
    public List<Label> Counts = [];

    public long BadgeId
    {
        get => BadgePictures.IdOf(_places);
        set
        {
            _places = BadgePictures.PlacesOf(value);
            Badge.Show(value);
            for (int layer = 0; layer < Counts.Count; layer++)
                Counts[layer].Text = $"{_places[layer] + 1}/{BadgePictures.CountOf(layer)}";
        }
    }

    /// <summary>After the last picture comes the first.</summary>
    public void Step(int layer, int by)
    {
        int count = BadgePictures.CountOf(layer);
        _places[layer] = (_places[layer] + by + count) % count;
        BadgeId = BadgeId;
    }
}
