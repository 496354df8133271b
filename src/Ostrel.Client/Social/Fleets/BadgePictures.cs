using Keel;

namespace Ostrel.Client.Social;

/// <summary>The pictures of a badge. The server stores their places in the atlas as one number: front x 10,000 + middle x 100 + ground.</summary>
public readonly record struct BadgePictures(string Ground, string Middle, string Front)
{
    private const string Atlas = "FleetBadges";
    private const int PlacesOfLayer = 100;

    /// <summary>What the names of the layers begin with, from the lowest up.</summary>
    private static readonly string[] s_layers = ["FleetBadgeBg", "FleetBadgeMg", "FleetBadgeFg"];

    /// <summary>A place that a layer lacks shows its nearest picture.</summary>
    public static BadgePictures Of(long badgeId)
    {
        int[] places = PlacesOf(badgeId);
        return new BadgePictures(Picture(0, places[0]), Picture(1, places[1]), Picture(2, places[2]));
    }

    /// <summary>The places in ground, middle and front.</summary>
    public static int[] PlacesOf(long badgeId) =>
        [
            (int)Math.Clamp(badgeId % PlacesOfLayer, 0, CountOf(0) - 1),
            (int)Math.Clamp(badgeId / PlacesOfLayer % PlacesOfLayer, 0, CountOf(1) - 1),
            (int)Math.Clamp(badgeId / PlacesOfLayer / PlacesOfLayer, 0, CountOf(2) - 1),
        ];

    public static long IdOf(int[] places) => (((places[2] * (long)PlacesOfLayer) + places[1]) * PlacesOfLayer) + places[0];

    public static int CountOf(int layer) => Layer(layer).Count();

    private static string Picture(int layer, int place) => Layer(layer).ElementAtOrDefault(place)?.Name ?? "";

    private static IEnumerable<AtlasSprite> Layer(int layer) =>
        (Engine.Current.Ui.Sprites.Atlas(Atlas)?.Sprites ?? []).Where(sprite =>
            sprite.Name.StartsWith(s_layers[layer], StringComparison.Ordinal)
        );
}
