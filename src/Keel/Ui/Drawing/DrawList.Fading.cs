/*
 * Keeps copies of a node's draw items so that they can drift off and fade once the node is hidden.
 * KeepFading takes them from the list as last built, so it has to run before a build that leaves
 * the node out. Fade moves time on; Build then drops what is over and appends the rest after the
 * screen's live widgets.
 */
using System.Numerics;

namespace Keel;

/// <remarks>The pictures that an <see cref="Afterimage"/> leaves.</remarks>
public sealed partial class DrawList
{
    private readonly List<Fading> _fading = [];

    private sealed record Fading(Node Node, Screen Screen, DrawItem[] Items, Vector2 By, float Seconds)
    {
        public float Passed { get; set; }
    }

    internal void KeepFading(Node node, Screen screen, Vector2 by, float seconds)
    {
        var items = new List<DrawItem>();
        // Copies that are already fading are passed over, or they would be kept a second time.
        foreach (ref readonly DrawItem item in Items)
            if (!item.IsFading && item.Widget.Paints && IsBelow(item.Widget.Node, node))
                items.Add(item with { IsFading = true });
        if (items.Count > 0)
            _fading.Add(new Fading(node, screen, [.. items], by, seconds));
    }

    internal void Fade(float seconds)
    {
        foreach (Fading fading in _fading)
            fading.Passed += seconds;
    }

    /// <summary>
    /// Goes before AddFading, so an entry with zero seconds is gone before its time is divided by.
    /// A node that shows again ends its fading, while one that no longer exists doesn't.
    /// </summary>
    private void DropFaded() =>
        _fading.RemoveAll(static f => f.Passed >= f.Seconds || !f.Screen.IsShown || f.Node.Exists() && f.Node.ActiveInTree);

    private void AddFading(Screen screen)
    {
        foreach (Fading fading in _fading)
        {
            if (fading.Screen != screen)
                continue;
            float t = fading.Passed / fading.Seconds;
            // Window pixels run downwards, hence the minus. Squaring t makes the start slow: By
            // (0, 40) at scale 2 has moved 20 pixels up at half time.
            Vector2 away = new Vector2(fading.By.X, -fading.By.Y) * fading.Screen.Scale * t * t;
            foreach (DrawItem item in fading.Items)
            {
                // The clip moves along, so the same part of the picture stays cut off.
                Append(
                    item with
                    {
                        Placement = item.Placement with { Origin = item.Placement.Origin + away },
                        Clip = new Rect(item.Clip.Min + away, item.Clip.Max + away),
                        Alpha = item.Alpha * (1 - t),
                    }
                );
            }
        }
    }

    private static bool IsBelow(Node? node, Node top)
    {
        while (node is not null && node != top)
            node = node.Parent;
        return node is not null;
    }
}
