/*
 * Puts water over a picture in two steps that must run in order for the same camera. Prepare fills
 * the wave textures and the wake map, which are rendered into targets of their own, and leaves the
 * textures under names in the shared set. Draw then picks a shader variant, binds those shared
 * textures, passes the sea's settings and the wake map's area, and lets the fan draw its
 * triangles. The waves are made once a frame, the wakes once for each call.
 */
using System.Numerics;

namespace Keel.Desktop;

/// <summary>Draws the sea up to the horizon.</summary>
internal sealed unsafe class SeaPass(ShaderLibrary shaders, SharedTextures shared) : IDisposable
{
    /// <summary>
    /// Draw uses three bits as the index: 1 for mirrors, 2 for clear, 4 for shore. Mirrors with a
    /// shore give 1 | 4 = 5, "MIRRORS SHORE", so the order here must keep to those bits.
    /// </summary>
    private static readonly string[] s_variants =
    [
        "",
        "MIRRORS",
        "CLEAR",
        "MIRRORS CLEAR",
        "SHORE",
        "MIRRORS SHORE",
        "CLEAR SHORE",
        "MIRRORS CLEAR SHORE",
    ];

    private readonly WaveTextures _waves = new();
    private readonly SeaFan _fan = new();
    private readonly WakePass _wakes = new(shaders, shared);
    /// <summary>
    /// Starts at -1 so that frame 0 uploads its waves too.
    /// </summary>
    private long _wavesOfFrame = -1;

    /// <summary>Makes what the picture needs, in textures of its own, before the picture is begun.</summary>
    public void Prepare(GraphicsWorld world, Sea sea, Camera camera)
    {
        WaveField field = sea.Field;
        long frame = camera.Engine.Time.FrameCount;
        // Several cameras may prepare in one frame. A second update would turn to the other
        // texture set, which the card may still be reading, and upload the same waves again.
        if (frame != _wavesOfFrame)
            _waves.Update(field, shared);
        _wavesOfFrame = frame;
        _wakes.Draw(world, camera);
    }

    /// <param name="behind">The picture so far: ground and hulls under water shine through.</param>
    /// <param name="mirrorView">The view for which the mirror image was drawn.</param>
    public void Draw(Sea sea, Camera camera, RenderTarget behind, in Matrix4x4 mirrorView)
    {
        WaveField field = sea.Field;
        // From below the surface the mirror image is left out, whatever the sea asks for.
        bool mirrors = sea.Reflection == SeaReflection.Scene && camera.Node.Position.Y > 0;
        // Uploading binds the texture, so it comes before any other is bound.
        uint shoreMap = sea.Shore is null ? 0 : GpuTexture.Of(sea.Shore.Map);
        ShaderProgram program = shaders.Get("sea", s_variants[(mirrors ? 1 : 0) | (sea.IsClear ? 2 : 0) | (sea.Shore is not null ? 4 : 0)]);
        program.Use();
        shared.Bind(program);
        program.SetTexture("behind", behind.Color);
        program.SetTexture("behindDepth", behind.Depth);
        if (sea.Shore is { } shore)
        {
            program.SetTexture("shoreMap", shoreMap);
            // The inverse size turns a distance from the origin into a fraction of the map, 0 to 1
            // across it.
            program.Set("shoreArea", new Vector4(shore.Origin, 1 / shore.Size.X, 1 / shore.Size.Y));
            program.Set("seabedColor", shore.Color.ToVector());
        }
        Span<Vector4> bands = stackalloc Vector4[WaveField.Bands];
        for (int i = 0; i < bands.Length; i++)
        {
            WaveBand band = field.All[i];
            // The third number is band lengths per world unit: at 2 metres per unit and a length
            // of 50, it is 0.04, one repeat every 25 units.
            bands[i] = new Vector4(band.Axis, sea.MetresPerUnit / band.Length, 1 / sea.MetresPerUnit);
        }
        program.Set("mirrorView", mirrorView);
        program.Set("bands", bands);
        program.Set("deepColor", sea.DeepColor.ToVector());
        program.Set("shallowColor", sea.ShallowColor.ToVector());
        program.Set("shaping", sea.ShapingBands);
        program.Set("state", new Vector4(sea.IsFlat ? 0 : 1, sea.HasFoam ? 1 : 0, sea.HasShadows ? 1 : 0, sea.WindSpeed));
        (float east, float north) = MathF.SinCos(sea.WindYaw * Angles.ToRadians);
        program.Set("wind", new Vector2(east, north));
        program.Set("wakeArea", _wakes.Area);
        Gl.Enable(Gl.DepthTest);
        Gl.DepthMask(1);
        Gl.Disable(Gl.CullFaceCap);
        // Low quality takes 5/8 of the cells each way: 256 becomes 160, about 39% of the
        // triangles. The fan rebuilds its buffers whenever this number changes.
        _fan.Draw(program, camera, shaders.Quality == QualityLevel.Low ? sea.GridResolution * 5 / 8 : sea.GridResolution);
        Gl.Enable(Gl.CullFaceCap);
    }

    public void Dispose()
    {
        _waves.Dispose();
        _fan.Dispose();
        _wakes.Dispose();
    }
}
