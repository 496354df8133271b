using Keel;
using Ostrel.Client.Shop;

namespace Ostrel.Client.Live;

/// <summary>The picture of an event: a sprite, a picture that came with the game, or one from the web.</summary>
public sealed class EventPicture : Component
{
    private const string Bundled = "assetbundle://";

    /// <summary>Half a minute.</summary>
    private const int MostTries = 150;

    public Picture Photo = null!;
    public Sprite Sign = null!;

    /// <param name="address">The name of a sprite, "assetbundle://" and a path, or a web address.</param>
    public void Show(string? address)
    {
        Photo.Texture = address?.StartsWith(Bundled, StringComparison.Ordinal) == true ? TextureOf(address) : null;
        bool isAddress = address?.Contains("://", StringComparison.Ordinal) != false;
        (Sign.Node.Active, Sign.Name) = (!isAddress, isAddress ? "" : address!);
        if (isAddress && Photo.Texture is null && address is { Length: > 0 })
            Run(Load(address));
    }

    /// <summary>Null for pictures from the web, and for sprites.</summary>
    public static Texture? TextureOf(string? address) =>
        address?.StartsWith(Bundled, StringComparison.Ordinal) == true
            ? Engine.Current.Assets.Get<Texture>(address[Bundled.Length..])
            : null;

    private IEnumerable<Wait> Load(string address)
    {
        if (GoodPictures.AddressOf(address) is not { } place)
            yield break;
        for (int i = 0; i < MostTries && Photo.Texture is null; i++)
        {
            Photo.Texture = GoodPictures.Instance.Find(place);
            yield return Wait.Seconds(0.2);
        }
    }
}
