using Keel;

namespace Ostrel.Client.Ui;

/// <summary>Lists that are filled from a row template. Hundreds of rows belong in a <see cref="RecyclingList"/>.</summary>
public static class Rows
{
    /// <summary>Replaces the children of a node with one copy of the template for each item.</summary>
    /// <param name="empty">Shown only when there are no items. It must not be a child of the list.</param>
    /// <returns>The new rows, in the order of the items.</returns>
    public static List<Node> FillRows<T>(this Node list, Template row, IEnumerable<T> items, Action<Node, T> fill, Node? empty = null)
    {
        list.DestroyChildren();
        var rows = new List<Node>();
        foreach (T item in items)
        {
            rows.Add(row.Spawn(list));
            fill(rows[^1], item);
        }
        empty?.Active = rows.Count == 0;
        return rows;
    }

    /// <summary>The component of a named node at any depth of a row, for rows too simple for a component of their own.</summary>
    public static T Part<T>(this Node row, string name)
        where T : Component => (row.Descendant(name) ?? throw new InvalidOperationException($"{row.Path} has no '{name}'")).Need<T>();
}
