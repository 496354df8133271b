using Keel;

namespace Ostrel.Client.Settings;

/// <summary>Lets the player choose his language. Each is named in itself, so that he finds his from any other.</summary>
public sealed class LanguageBox : Component
{
    /// <summary>A toggle with a label.</summary>
    public Template LanguageItem = null!;
    public Node Grid = null!;

    private string _selected = "";

    protected override void OnCreated()
    {
        _selected = Engine.Texts.Language;
        foreach (string language in LanguageManager.Instance.Languages)
        {
            Node row = LanguageItem.Spawn(Grid);
            row.Name = language;
            row.GetBelow<Label>()!.Text = LanguageManager.Instance.DisplayName(language);
            row.Need<Toggle>().IsOn = language == _selected;
            row.Need<Toggle>().SwitchedOn.Add(() => _selected = language);
        }
    }

    private void OnConfirmButtonClicked()
    {
        Node.Destroy();
        if (_selected == Engine.Texts.Language)
            return;
        LanguageManager.Instance.SwitchLanguage(_selected);
        // Menus that wait out of sight hold texts as well.
        if (SceneLoader.loadedSceneName == SceneLoader.Main)
            GameManager.ShareManager().ReturnToPort();
    }
}
