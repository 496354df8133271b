using Keel;

namespace Ostrel.Client.App;

/// <summary>Lets the sprite beside it show the game's logo in the player's language.</summary>
public sealed class GameLogo : Component
{
    private const string Prefix = "loading_logo_";

    protected override void OnShown() => Show();

    private void OnLanguageChanged() => Show();

    private void Show()
    {
        Sprite logo = Node.Need<Sprite>();
        logo.Name = Prefix + Engine.Texts.Language;
        if (logo.Picture is null)
            logo.Name = Prefix + "Chinese";
    }
}
