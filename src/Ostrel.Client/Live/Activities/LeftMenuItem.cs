/*
 * Shows an event's title, picture and news dot in a menu row, and reports the entry when its
 * toggle is switched on.
 */
using Keel;

namespace Ostrel.Client.Live;

/// <summary>A line in the menu of the event window.</summary>
public sealed class LeftMenuItem : Component
{
    public Label Title = null!;
    public EventPicture Picture = null!;
    public Node Dot = null!;

    private ActivityEntry? _entry;

    public Toggle Toggle => Node.Need<Toggle>();

    public void Show(ActivityEntry entry, Action<ActivityEntry> chosen)
    {
        _entry = entry;
        Node.Name = $"{entry.Id}";
        Title.Text = entry.Title;
        Picture.Show(entry.Picture);
        // Each call adds a handler and removes none, so call Show once per row.
        Toggle.SwitchedOn.Add(() => chosen(entry));
        RefreshDot();
    }

    public void RefreshDot() => Dot.Active = _entry?.HasNews() == true;
}
