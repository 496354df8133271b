using System.Numerics;
using Keel;

namespace Ostrel.Client.Ui;

/// <summary>A dot for each page, and a mark in place of the one that shows. A single page has no dots.</summary>
public sealed class UIDragSlider : Component
{
    private readonly List<Node> _dots = [];
    private Node? _mark;

    /// <summary>From one dot's middle to the next.</summary>
    public int Spacing = 5;
    public Template PrefabBaseDot = null!;
    public Template PrefabMaskDot = null!;

    /// <summary>How many pages there are.</summary>
    public int Size
    {
        get => _dots.Count;
        set
        {
            Node.Active = value > 1;
            if (value == _dots.Count)
                return;
            foreach (Node dot in _dots)
                dot.Destroy();
            _dots.Clear();
            for (int i = 0; i < value; i++)
            {
                _dots.Add(PrefabBaseDot.Spawn(Node));
                _dots[i].LocalPosition = new Vector3((Spacing * i) - (Spacing * (value - 1) / 2), 0, 0);
            }
        }
    }

    /// <summary>Marks a page; one that is not there changes nothing.</summary>
    public void UpdateSlider(int index)
    {
        if (index < 0 || index >= _dots.Count)
            return;
        (_mark ??= PrefabMaskDot.Spawn(Node)).LocalPosition = _dots[index].LocalPosition;
        for (int i = 0; i < _dots.Count; i++)
            _dots[i].Active = i != index;
    }
}
