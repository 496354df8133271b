/*
 * Holds a new player's choice in _nation until he confirms his name, then sends both together
 * through Naming.Register. The start fills _nations from the game tables, and that map must be
 * ready before a nation is chosen or the rows are built. ShowNations shows one of the two pages at
 * a time, and a marked row counts only once it is confirmed, when Choose takes over its code.
 */
using Keel;

namespace Ostrel.Client.Tutorials;

/// <summary>A new player chooses his name and, on a second page, his flag.</summary>
public sealed class NameAndNationPickUpBox : Component
{
    public Node NameInputBox = null!;
    public NameField NameField = null!;
    public Sprite NationSprite = null!;
    public Label NationName = null!;
    public Node NationSelectBox = null!;
    public Template NationRowItem = null!;
    public Node NationGrid = null!;

    /// <summary>Runs when the server has taken name and flag. The box is gone by then.</summary>
    public Action? Callback { private get; set; }

    /// <summary>The keys of the nations' names, by their codes.</summary>
    private readonly OrderedDictionary<string, string> _nations = [];
    private string _nation = "";

    protected override void OnStarted()
    {
        foreach (IRow row in GameTables.Rows("SelectAllNations"))
            _nations[row.GetString("code2b")!] = row.GetString("name")!;
        // For "de_AT.UTF-8" this picks "AT" if the table has it. The last resort, "KR" for "ko"
        // and otherwise "US", must be in the table, as First throws without a match.
        Choose(Naming.UsualNation(Engine.Texts.SystemLocale, Engine.Texts.Tag, _nations.Keys));
    }

    private void OnNationButtonClicked()
    {
        ShowNations(true);
        if (NationGrid.Children.Count == 0)
            CreateNationsScrollItems();
        NationGrid.Child(_nation)?.Need<Toggle>().IsOn = true;
    }

    private void OnNationBoxBackClicked() => ShowNations(false);

    private void OnNationBoxConfirmClicked()
    {
        // Without a marked row the earlier choice stands.
        if (NationGrid.Children.FirstOrDefault(static row => row.Need<Toggle>().IsOn) is { } marked)
            Choose(marked.Name);
        ShowNations(false);
    }

    private void OnNameBoxConfirmClicked()
    {
        if (NameField.Take() is not { } name)
            return;
        Naming.Register(
            name,
            _nation,
            () =>
            {
                // Not reached on a refusal, so the box stays open for another try.
                Node.Destroy();
                Callback?.Invoke();
            }
        );
    }

    private void CreateNationsScrollItems()
    {
        foreach ((string code, string name) in _nations)
        {
            Node row = NationRowItem.Spawn(NationGrid);
            row.Name = code;
            row.Part<Label>("Text").Key = name;
            GameUtil.SetNationIconTexture(row.Part<Sprite>("Flag"), code, makePixelPerfect: false);
        }
    }

    private void Choose(string code)
    {
        (_nation, NationName.Key) = (code, _nations.GetValueOrDefault(code, code));
        GameUtil.SetNationIconTexture(NationSprite, code, makePixelPerfect: false);
    }

    private void ShowNations(bool show) => (NameInputBox.Active, NationSelectBox.Active) = (!show, show);
}
