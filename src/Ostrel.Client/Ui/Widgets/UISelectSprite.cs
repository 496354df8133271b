using Keel;

namespace Ostrel.Client.Ui;

/// <summary>Gives the sprite beside it one picture while it is chosen, and another while it can't be.</summary>
public sealed class UISelectSprite : Component
{
    public string normalSprite = "",
        selectedSprite = "",
        disabledSprite = "";

    /// <summary>Each picture comes in its own size.</summary>
    public bool pixelSnap;

    /// <summary>A state without a picture shows nothing, not the normal one.</summary>
    public bool hideOnSpriteNotValid;

    public void Selected() => Show(selectedSprite);

    public void Disabled() => Show(disabledSprite);

    public void UnSelected() => Show(normalSprite);

    private void Show(string picture)
    {
        Sprite sprite = Node.Need<Sprite>();
        sprite.Name = picture.Length > 0 || hideOnSpriteNotValid ? picture : normalSprite;
        if (pixelSnap)
            sprite.UseNaturalSize();
    }
}
