using Keel;

namespace Ostrel.Client.Shop;

/// <summary>Shows a good's picture: one of ours, or one that has yet to come from the web.</summary>
public sealed class GoodPicture : Component
{
    private Uri? _awaited;

    public Sprite Own = null!;
    public Picture FromWeb = null!;

    /// <param name="icon">The name of a sprite, or a web address.</param>
    public void Show(string icon)
    {
        _awaited = GoodPictures.AddressOf(icon);
        Own.Node.Active = _awaited is null;
        FromWeb.Node.Active = !Own.Node.Active;
        FromWeb.Texture = null;
        if (_awaited is null)
            Own.Name = icon;
    }

    protected override void OnFrame()
    {
        if (_awaited is null || GoodPictures.Instance.Find(_awaited) is not { } picture)
            return;
        (FromWeb.Texture, _awaited) = (picture, null);
    }
}
