/*
 * Builds a grid of tiles at the start and reshapes it each frame from one PhillipsWaves
 * simulation. Tiles of the same level share a mesh, so rewriting one mesh per level moves the
 * whole sea. In a frame the grid first follows the camera, then the waves advance, and then Shape
 * copies their points into the meshes. Grid counts, M, N and the tile length size all this in
 * OnStarted, so they must be set before it.
 */
using System.Numerics;
using Keel;

namespace Ostrel.Client.Battle;

/// <summary>A sea of equal tiles around the camera, coarser the farther they lie from the middle one.</summary>
/// <remarks>No scene uses it: the sea that players see is <see cref="Sea"/>.</remarks>
public sealed class OceanPhillips : Component
{
    private const int Levels = 5;

    private readonly Mesh[] m_lodMesh = new Mesh[Levels];
    private readonly List<Node> m_oceanGrid = [];
    private PhillipsWaves? _waves;

    public Material m_mat { get; set; } = new("ocean");

    /// <summary>Gets the same sun.</summary>
    public Material? m_matFar { get; set; }

    public int m_numGridsX { get; set; } = 20;

    public int m_numGridsZ { get; set; } = 20;

    public int N { get; set; } = 128;

    /// <summary>Cells along a side of the finest tile.</summary>
    public int M { get; set; } = 64;

    /// <summary>Side of a tile.</summary>
    public float m_length { get; set; } = 64;

    public float m_waveAmp { get; set; } = 0.0002f;

    public Vector2 m_windSpeed { get; set; } = new(32, 32);

    /// <summary>At how many tiles from the middle each coarser level begins.</summary>
    public Vector4 m_GridLod { get; set; } = new(4, 6, 8, 12);

    public Node? m_sun { get; set; }

    /// <summary>
    /// Expects the limits in m_GridLod to rise: with 4, 6, 8 and 12, a distance of 5 gives level 1,
    /// and 12 or more gives level 4.
    /// </summary>
    public int GetGridLod(float distance)
    {
        for (int level = 0; level < Levels - 1; level++)
            if (distance < m_GridLod[level])
                return level;
        return Levels - 1;
    }

    protected override void OnStarted()
    {
        _waves = new PhillipsWaves(N, m_length, m_waveAmp, m_windSpeed, Engine.Log);
        // M should be a multiple of 16: 64 gives 65, 33, 17, 9 and 5 points a side, while with 40
        // the coarsest tile would end at 32, short of its edge.
        for (int level = 0; level < Levels; level++)
            m_lodMesh[level] = MakeMesh((M >> level) + 1);
        for (int j = 0; j < m_numGridsZ; j++)
        for (int i = 0; i < m_numGridsX; i++)
        {
            // Taking the larger of the two distances makes the levels square rings. In a grid of
            // 20 the farthest tiles are 10 away, which is level 3. Each level also lies one unit
            // lower than the one before.
            int level = GetGridLod(Math.Max(Math.Abs(m_numGridsZ / 2 - j), Math.Abs(m_numGridsX / 2 - i)));
            var tile = new Node($"Ocean grid {i + m_numGridsX * j}", Node)
            {
                Layer = Engine.Layers.Number("Water"),
                LocalPosition = new Vector3(m_length * (i - m_numGridsX / 2), -level, m_length * (j - m_numGridsZ / 2)),
            };
            tile.Add<MeshView>(view => (view.Mesh, view.Material) = (m_lodMesh[level], m_mat));
            m_oceanGrid.Add(tile);
        }
        m_mat.Set("_FresnelLookUp", FresnelLookUp.Texture);
    }

    protected override void OnFrame()
    {
        if (_waves is null)
            return;
        if (m_sun.Exists())
        {
            SunValues.Set(m_mat, m_sun, -m_sun.Forward);
            if (m_matFar is not null)
                SunValues.Set(m_matFar, m_sun, -m_sun.Forward);
        }
        if (Engine.Graphics.MainCamera is { } camera)
        {
            Vector3 eye = camera.Node.Position;
            // Moves by whole tiles only, or the waves would slide along with the camera: with
            // tiles of 64, an eye at 100 puts the grid at 128.
            Node.Position = new Vector3(WholeTiles(eye.X), Node.Position.Y, WholeTiles(eye.Z));
        }
        _waves.Simulate((float)Engine.Time.RealNow);
        for (int level = 0; level < Levels; level++)
            Shape(m_lodMesh[level], 1 << level);
    }

    private float WholeTiles(float place) => MathF.Floor(place / m_length + 0.5f) * m_length;

    /// <summary>Takes every <paramref name="step"/>th point of the waves over into a tile.</summary>
    private void Shape(Mesh mesh, int step)
    {
        int size = _waves!.Size,
            to = 0;
        for (int h = 0; h <= M; h += step)
        for (int l = 0; l <= M; l += step)
        {
            // A row of the waves holds size + 1 points. With a size of 128 and M of 64, l = 1
            // reads column 2 and l = 64 reads the last, 128.
            int from = l * size / M + (size + 1) * (h * size / M);
            Vector3 normal = _waves.Normals[from];
            mesh.Positions[to] = _waves.Positions[from];
            // Raising y before normalising turns the normals of coarse tiles towards the vertical,
            // so distant water is shaded flatter.
            mesh.Normals[to++] = Vector3.Normalize(normal with { Y = normal.Y * step });
        }
        mesh.Changed();
    }

    private static Mesh MakeMesh(int side)
    {
        var mesh = new Mesh
        {
            Name = "Ocean tile",
            Positions = new Vector3[side * side],
            Normals = new Vector3[side * side],
            Uvs = new Vector2[side * side],
            Triangles = new int[(side - 1) * (side - 1) * 6],
        };
        for (int i = 0; i < side * side; i++)
        {
            // Shape replaces these positions and normals in the first simulated frame; triangles
            // and texture coordinates stay, the latter advancing by 1 every 4 cells.
            mesh.Positions[i] = new Vector3(i % side, 0, i / side);
            mesh.Normals[i] = Vector3.UnitY;
            mesh.Uvs[i] = new Vector2(i % side, i / side) * 0.25f;
        }
        int at = 0;
        for (int z = 0; z < side - 1; z++)
        for (int x = 0; x < side - 1; x++)
        {
            int a = x + z * side;
            foreach (int corner in (ReadOnlySpan<int>)[a, a + side, a + 1, a + side, a + side + 1, a + 1])
                mesh.Triangles[at++] = corner;
        }
        return mesh.Changed();
    }
}
