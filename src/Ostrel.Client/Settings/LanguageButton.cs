using Keel;

namespace Ostrel.Client.Settings;

/// <summary>Lets its button open the choice of languages.</summary>
public sealed class LanguageButton : Component
{
    protected override void OnCreated() => Node.Need<Button>().Clicked.Add(() => UiRoot.Open<LanguageBox>("LanguageBox"));
}
