namespace Ostrel.Client.Menus;

/// <summary>The way back through the menus. No menu stands in it twice when it is left again.</summary>
internal sealed class MenuHistory
{
    /// <summary>The latest last.</summary>
    private readonly List<MainUIMenu> _menus = [];

    public IReadOnlyList<MainUIMenu> Menus => _menus;

    public bool LeadsToMain => _menus.Count > 0 && _menus[^1] == MainUIMenu.Main;

    /// <summary>Notes that a menu is left. A step back takes it out of the history; any other puts it at the end.</summary>
    public void Leave(MainUIMenu menu, bool isBack)
    {
        int last = _menus.LastIndexOf(menu);
        if (last >= 0)
            _menus.RemoveAt(last);
        if (!isBack)
            _menus.Add(menu);
    }

    /// <summary>Takes out the menu to go back to, or null.</summary>
    public MainUIMenu? TakeLast(MainUIMenu current)
    {
        while (_menus.Count > 0)
        {
            MainUIMenu last = _menus[^1];
            _menus.RemoveAt(_menus.Count - 1);
            if (last != current)
                return last;
        }
        return null;
    }

    public void Forget(MainUIMenu menu) => _menus.Remove(menu);

    public void Clear() => _menus.Clear();

    public void StartAtMain()
    {
        _menus.Clear();
        _menus.Add(MainUIMenu.Main);
    }
}
