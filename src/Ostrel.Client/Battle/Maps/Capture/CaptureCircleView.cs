using System.Numerics;
using Keel;

namespace Ostrel.Client.Battle;

/// <summary>
/// A capture area on the water: a line for the view from above, and a low curtain of light for the view from a deck. It has the colour
/// of its owner, and that of whoever is taking it creeps around clockwise from the north.
/// </summary>
public sealed class CaptureCircleView : Component
{
    /// <summary>Of the line on the water, whatever the radius: a scaled ring would be a hairline when small.</summary>
    private const float LineWidth = 3.5f;

    private const int Segments = 96;

    public float CurtainHeight = 1,
        NearbyStrength = 0.25f;
    public Color NeutralColor = Color.White,
        AllyColor,
        EnemyColor;

    private readonly Material _material = new("circle")
    {
        Transparent = true,
        TwoSided = true,
        CastsShadow = false,
        IsMirrored = false,
    };
    private float _pointsPerSecond,
        _points;

    public CaptureArea Area { get; private set; } = new();

    /// <summary>How far the capture has come, 0 to 1. Between the server's notices it goes on at the last rate.</summary>
    public float Progress => Math.Clamp(_points / Math.Max(Area.TotalPoint, 1), 0, 1);

    public void Show(CaptureArea area)
    {
        Area = area;
        Node.Position = area.Position with { Y = 0.15f };
        MeshView view = Node.GetOrAdd<MeshView>();
        _material.Set("nearbyStrength", NearbyStrength);
        (view.Mesh, view.Material) = (Ring(area.Radius, CurtainHeight), _material);
    }

    public void SetProgress(float points, float perSecond) => (_points, _pointsPerSecond) = (points, perSecond);

    protected override void OnFrame()
    {
        _points += _pointsPerSecond * Engine.Time.Delta;
        _material.Color = ColorOf(Area.OwnerAlliance);
        _material.Set("taker", ColorOf(Area.CapturingAlliance).WithAlpha(Area.CapturingAlliance == 0 ? 0 : Progress));
    }

    private Color ColorOf(long alliance) =>
        alliance == 0 ? NeutralColor
        : alliance == BattleManager.Instance?.GetMyAlliance() ? AllyColor
        : EnemyColor;

    private static Mesh Ring(float radius, float curtain)
    {
        // Radius, height and strength, from the inner edge over the line to the top of the curtain.
        Vector3[] profile = [new(radius - LineWidth, 0.1f, 0), new(radius, 0.1f, 1), new(radius, 0.1f + curtain, 0)];
        List<Vector3> positions = [];
        List<Vector2> uvs = [];
        List<int> triangles = [];
        for (int segment = 0; segment <= Segments; segment++)
        for (int i = 0; i < profile.Length; i++)
        {
            (float sin, float cos) = MathF.SinCos(MathF.Tau * segment / Segments);
            int here = positions.Count,
                before = here - profile.Length;
            positions.Add(new Vector3(sin * profile[i].X, profile[i].Y, cos * profile[i].X));
            uvs.Add(new Vector2((float)segment / Segments, profile[i].Z));
            if (segment > 0 && i > 0)
                triangles.AddRange([before - 1, before, here, before - 1, here, here - 1]);
        }
        return new Mesh
        {
            Name = "Capture circle",
            Positions = [.. positions],
            Uvs = [.. uvs],
            Triangles = [.. triangles],
        }.Changed();
    }
}
