using Keel;

namespace Ostrel.Client.Ui;

/// <summary>A row of tabs of which exactly one is selected. Its tabs are the toggles among its children.</summary>
public sealed class TabRow : Component
{
    private List<Toggle> _tabs = [];
    private int _current;

    /// <summary>What <see cref="SetTabs"/> makes its tabs from.</summary>
    public Template Tab = null!;

    /// <summary>Optional: a node for each tab, shown while that tab is selected.</summary>
    public List<Node> Pages = [];

    /// <summary>Raised with the index of the new tab. It is not raised for the tab that is selected at first.</summary>
    public Signal<int> Changed { get; } = new();

    public int Current
    {
        get => _current;
        set
        {
            int previous = _current;
            _current = value;
            if (_tabs.Count == 0)
                return;
            Show();
            if (_current != previous)
                Changed.Raise(_current);
        }
    }

    /// <summary>Replaces the tabs, for a screen that takes them from a table, and selects the first without raising a signal.</summary>
    public void SetTabs(IEnumerable<string> textKeys)
    {
        _current = 0;
        Adopt(Node.FillRows(Tab, textKeys, static (tab, key) => tab.Part<Label>("Text").Key = key));
    }

    public void SetDot(int index, bool isShown) => _tabs[index].Node.Child("Dot")!.Active = isShown;

    protected override void OnCreated() => Adopt(Node.Children);

    private void Adopt(IEnumerable<Node> nodes)
    {
        _tabs = [.. nodes.Select(node => node.Get<Toggle>()).OfType<Toggle>()];
        foreach ((int index, Toggle tab) in _tabs.Index())
            tab.Changed.Add(_ => Current = index);
        Show();
    }

    private void Show()
    {
        _current = Math.Clamp(_current, 0, Math.Max(0, _tabs.Count - 1));
        for (int i = 0; i < _tabs.Count; i++)
            _tabs[i].SetSilently(i == _current);
        for (int i = 0; i < Pages.Count; i++)
            Pages[i].Active = i == _current;
    }
}
