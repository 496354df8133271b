using System.Numerics;
using Keel;

namespace Ostrel.Client.Battle;

/// <summary>All of a map that is only looked at: the detailed land, its trees and landmarks, and the shallows and surf of the sea.</summary>
public sealed class MapScenery : Component
{
    private const float Cell = 2;

    /// <summary>Land goes on this far beyond the map, as a backdrop.</summary>
    private const float Margin = 384;

    private Task<Relief> _relief = null!;
    private MapSheet _sheet = null!;
    private LandTile[] _tiles = [];
    private MeshView[] _landmarks = [];
    private Forest _forest = null!;

    private bool IsLow => Engine.Graphics.Quality == QualityLevel.Low;

    public void Show(BattleField field, MapSheet sheet)
    {
        _sheet = sheet;
        _relief = Task.Run(() => new Relief(sheet.Land, field.Size, Cell, Margin));
    }

    // The sky and the sea of the scene are there only now.
    protected override void OnStarted()
    {
        var climate = Climate.Of(_sheet, Engine.Assets.Files);
        Vector3 toSun = Engine.Graphics.Sky?.Light.Source ?? Vector3.UnitY;
        Relief relief = _relief.Result;
        var shadows = new LandShadows(relief, toSun);
        var ground = new GroundCover(relief, _sheet, climate);
        var pictures = new LandPictures(relief, climate, ground, shadows);
        Engine.Graphics.Sea?.Shore = pictures.Shore();
        _forest = new Forest(relief, climate, ground, shadows, density: IsLow ? 0.45f : 1);
        _tiles = Tiles(relief);
        foreach (LandTile tile in _tiles)
            tile.AddTo(Node, pictures.Terrain, _forest.Material);
        Material buildings = new Material("town") { CastsShadow = false }.Set("reflected", 0.06f);
        _landmarks = [.. _sheet.Landmarks.Select(landmark => Place(new LandmarkShape(landmark, relief, climate, shadows), buildings))];
    }

    protected override void OnFrameEnd()
    {
        if (Engine.Graphics.MainCamera is not { } camera)
            return;
        // The height of the picture at a distance of 1; a telescope makes it small and so brings everything nearer.
        float view = 2 * MathF.Tan(camera.FieldOfView / 2 * Angles.ToRadians),
            tolerance = view * (IsLow ? 0.012f : 0.004f),
            treeRange = (IsLow ? 260 : 620) / view;
        _forest.Material.Set("range", treeRange);
        foreach (LandTile tile in _tiles)
            tile.Update(camera.Node.Position, tolerance, treeRange, _forest);
        foreach (MeshView landmark in _landmarks)
            landmark.Enabled = Vector3.Distance(camera.Node.Position, landmark.Node.Position) < treeRange * 2.2f;
    }

    private MeshView Place(LandmarkShape shape, Material material)
    {
        Mesh mesh = shape.Build();
        MeshView view = new Node(mesh.Name, Node) { Position = shape.Foot }.Add<MeshView>();
        (view.Mesh, view.Material) = (mesh, material);
        return view;
    }

    private static LandTile[] Tiles(Relief relief)
    {
        int across = (relief.Columns - 1) / LandTile.Cells,
            up = (relief.Rows - 1) / LandTile.Cells;
        return
        [
            .. ParallelEnumerable
                .Range(0, across * up)
                .Select(i => new LandTile(relief, i % across * LandTile.Cells, i / across * LandTile.Cells))
                .Where(tile => tile.HasLand),
        ];
    }
}
