/*
 * Turns a row of points into a ribbon whose width and colour run evenly from the start values to
 * the end values. The mesh is built when MeshToDraw is read and kept until Points is assigned or
 * one of the values in _builtFor differs.
 */
using System.Numerics;

namespace Keel;

/// <summary>A line through points of the world, or of its node's space.</summary>
public sealed class Line : Drawable
{
    private readonly Ribbon _ribbon = new();
    private Vector3[] _points = [];
    private (float, float, Color, Color, bool) _builtFor;
    private Mesh? _mesh;

    public Line() => Material = Ribbon.NewMaterial();

    public Vector3[] Points
    {
        get => _points;
        set
        {
            _points = value;
            // Only an assignment drops the mesh: after changing elements of the array in place,
            // assign it again.
            _mesh = null;
        }
    }

    public float StartWidth { get; set; } = 0.2f;

    public float EndWidth { get; set; } = 0.2f;

    public Color StartColor { get; set; } = Color.White;

    public Color EndColor { get; set; } = Color.White;

    /// <summary>The last point is joined to the first.</summary>
    public bool IsClosed { get; set; }

    /// <summary>Points move with the node.</summary>
    public bool FollowsNode { get; set; }

    /// <summary>
    /// Decides whether Drawable.Place applies the node's pose to the points.
    /// </summary>
    internal override bool InWorldSpace => !FollowsNode;

    internal override Mesh? MeshToDraw
    {
        get
        {
            (float, float, Color, Color, bool) wanted = (StartWidth, EndWidth, StartColor, EndColor, IsClosed);
            if (_mesh is not null && _builtFor == wanted)
                return _mesh;
            _builtFor = wanted;
            _ribbon.Begin();
            // Closing needs at least three points. Four points make five steps, and the modulo
            // below leads the fifth back to point 0.
            int count = _points.Length + (IsClosed && _points.Length > 2 ? 1 : 0);
            for (int i = 0; i < count; i++)
            {
                // A single point would divide 0 by 0.
                float part = count < 2 ? 0 : (float)i / (count - 1);
                _ribbon.Add(
                    _points[i % _points.Length],
                    StartWidth + (EndWidth - StartWidth) * part,
                    Color.Mix(StartColor, EndColor, part)
                );
            }
            return _mesh = _ribbon.End();
        }
    }
}
