using System.Numerics;
using Keel;

namespace Ostrel.Client.Battle;

/// <summary>A square of land. It shows the coarsest of its meshes whose error is too small to notice, and its trees when they are near.</summary>
internal sealed class LandTile
{
    public const int Cells = 64;

    private const int Levels = 5;

    private readonly Relief _relief;
    private readonly int _column,
        _row;
    private readonly Mesh?[] _meshes = new Mesh?[Levels];
    private readonly float[] _errors = new float[Levels];
    private readonly Bounds _bounds;
    private MeshView _ground = null!,
        _trees = null!;
    private Mesh? _treeMesh;

    public LandTile(Relief relief, int column, int row)
    {
        (_relief, _column, _row) = (relief, column, row);
        float top = Relief.SeaFloor;
        for (int y = 0; y <= Cells; y++)
        for (int x = 0; x <= Cells; x++)
            top = MathF.Max(top, relief[column + x, row + y]);
        (Vector2 min, Vector2 max) = (relief.PointAt(column, row), relief.PointAt(column + Cells, row + Cells));
        _bounds = new Bounds(new Vector3(min.X, 0, min.Y), new Vector3(max.X, top, max.Y));
        for (int level = 1; level < Levels && HasLand; level++)
            _errors[level] = MathF.Max(Error(1 << level), _errors[level - 1]);
    }

    public bool HasLand => _bounds.Max.Y > GridMesh.Shelf;

    public void AddTo(Node parent, Material ground, Material trees)
    {
        var node = new Node("Land", parent);
        (_ground, _trees) = (node.Add<MeshView>(), node.Add<MeshView>());
        (_ground.Material, _trees.Material) = (ground, trees);
    }

    /// <param name="tolerance">The error that may be seen, for each unit of distance.</param>
    /// <param name="treeRange">Trees are drawn up to this distance.</param>
    public void Update(Vector3 eye, float tolerance, float treeRange, Forest forest)
    {
        float distance = Vector3.Distance(eye, Vector3.Clamp(eye, _bounds.Min, _bounds.Max));
        // What was out of sight needs no detail yet: a telescope would otherwise have the whole map built at its finest.
        bool isSeen = _ground.IsVisible || distance < 300;
        // From above it is the coastline that shows a coarse mesh, however level the land is.
        float coastError = _relief.Cell * 0.4f * MathF.Min(eye.Y / MathF.Max(distance, 1), 1);
        int level = Levels - 1;
        while (level > (isSeen ? 0 : 2) && MathF.Max(_errors[level], coastError * (1 << level)) > distance * tolerance)
            level--;
        _ground.Mesh = _meshes[level] ??= Build(1 << level);
        _trees.Mesh = isSeen && distance < treeRange ? _treeMesh ??= forest.Build(_column, _row, Cells) : null;
    }

    private Mesh Build(int stride)
    {
        var grid = new GridMesh(_relief, _column, _row, Cells, Cells, stride);
        grid.AddGround(GridMesh.Shelf);
        grid.AddSkirt();
        return grid.ToMesh("Land");
    }

    /// <summary>The most that a mesh of this stride is off, measured across the slope: on a cliff a wrong height hardly shows.</summary>
    private float Error(int stride)
    {
        float most = 0;
        for (int y = 0; y < Cells; y++)
        for (int x = 0; x < Cells; x++)
        {
            int left = _column + x / stride * stride,
                low = _row + y / stride * stride;
            float u = (float)(x % stride) / stride,
                south = float.Lerp(_relief[left, low], _relief[left + stride, low], u),
                north = float.Lerp(_relief[left, low + stride], _relief[left + stride, low + stride], u),
                coarse = MathF.Max(float.Lerp(south, north, (float)(y % stride) / stride), 0),
                off = MathF.Abs(coarse - MathF.Max(_relief[_column + x, _row + y], 0));
            if (off > most)
                most = MathF.Max(most, off * _relief.NormalAt(_column + x, _row + y).Y);
        }
        // Seen from the side, even a sheer wall is never out of place by more than half a cell.
        return MathF.Min(most, stride * _relief.Cell * 0.4f);
    }
}
