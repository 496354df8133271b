/*
 * Turns a world's cameras into finished pictures, once a frame. Draw sorts the cameras, has
 * DrawPicture run the passes for each, and resolves and finishes a picture after the last camera
 * that shares it. The passes hand results on through shared textures, the frame's values, the
 * shader library's under-water switch and GL's own state, so their order matters: shadows and
 * light come first, then images with framebuffers of their own, then the target itself.
 */
using System.Numerics;

namespace Keel.Desktop;

/// <summary>
/// Draws the pictures of all cameras. Each pass is a class of its own: shadows, solid models, sky, sea, transparent things,
/// and last what turns light into a screen's colours.
/// </summary>
internal sealed unsafe class Renderer : IDisposable
{
    /// <summary>A little below the water, so that no gap opens between a hull and its image.</summary>
    private const float MirrorHeight = -0.07f;

    /// <summary>Frames a second that are enough without a graphics card.</summary>
    private const float SoftwarePace = 25;

    private readonly ShaderLibrary _shaders;
    private readonly SharedTextures _shared = new();
    private readonly FrameUniforms _frame = new();
    private readonly SkyDome _dome;
    private readonly ShadowPass _shadows;
    private readonly ModelPass _models;
    private readonly ParticlePass _particles;
    private readonly CloudPass _clouds;
    private readonly SkyPass _sky;
    private readonly SeaPass _sea;
    private readonly ReflectionPass _reflection;
    private readonly FinishPass _finish;
    private readonly NarrowBackdrop _backdrop = new();
    private readonly PictureTargets _targets = new();
    private readonly PictureScale _scale = new();
    private readonly List<Camera> _cameras = [];

    public Renderer(EngineLog log)
    {
        _shaders = new ShaderLibrary(log);
        _dome = new SkyDome(_shaders, _shared);
        _shadows = new ShadowPass(_shaders, _shared);
        _models = new ModelPass(_shaders, _shared);
        _particles = new ParticlePass(_shaders, _shared);
        _clouds = new CloudPass(_shaders, _shared);
        _sky = new SkyPass(_shaders, _shared);
        _sea = new SeaPass(_shaders, _shared);
        _reflection = new ReflectionPass(_shared);
        _finish = new FinishPass(_shaders);
        _shared.Set("noise", Noise.NewTexture());
    }

    /// <summary>Frames a second that a graphics card should reach; 0 when frames don't follow the clock.</summary>
    public float Pace { get; set; }

    /// <summary>Draws everything into the window, or into the pictures that cameras have for their own.</summary>
    public void Draw(GraphicsWorld world, double seconds, float frameSeconds, bool intoWindow = true)
    {
        GpuGarbage.Free();
        _shaders.SetQuality(world.Quality);
        // A software renderer walks over every texel of a slanted face: that can take minutes for one picture.
        GpuTexture.MostAnisotropy = world.Quality == QualityLevel.Low || world.Device == GraphicsDevice.Software ? 1 : 16;
        GlState.Begin();
        // Call it once a frame: it adds up frame times to judge whether the machine keeps up.
        float scale = _scale.Next(frameSeconds, PaceFor(world));
        _cameras.Clear();
        foreach (Camera camera in world.Cameras.Items)
            if (intoWindow || camera.Target is not null)
                _cameras.Add(camera);
        // False sorts before true, so cameras with a texture of their own come first and their
        // pictures are finished before the window's are drawn. Within each group the lower Order
        // goes first.
        _cameras.Sort(
            static (a, b) => (a.Target is null).CompareTo(b.Target is null) is var kind and not 0 ? kind : a.Order.CompareTo(b.Order)
        );
        for (int i = 0; i < _cameras.Count; i++)
        {
            Camera camera = _cameras[i];
            PictureTarget target = _targets.For(camera, world.Quality, camera.Target is null ? scale : 1);
            // The remainder is taken as a double, before the cast, so the clock stays fine enough
            // for a float however long the program runs: 7200.5 becomes 0.5.
            DrawPicture(world, camera, target, (float)(seconds % 3600));
            // Neighbours in the list with the same Target draw over one another. Two window
            // cameras with orders 0 and 1 are resolved and finished once, after the second and
            // with its settings.
            bool lastOfTarget = i + 1 == _cameras.Count || _cameras[i + 1].Target != camera.Target;
            if (!lastOfTarget)
                continue;
            target.Resolve();
            _finish.Draw(camera, target.Plain, PictureTargets.Result(camera));
        }
        _targets.FreeUnused();
        _shaders.IsUnderWater = false;
        GlState.End();
    }

    public void Dispose()
    {
        _targets.Dispose();
        _backdrop.Dispose();
        _clouds.Dispose();
        _sea.Dispose();
        _reflection.Dispose();
        _finish.Dispose();
        _models.Dispose();
        _particles.Dispose();
        _shadows.Dispose();
        _dome.Dispose();
        _frame.Dispose();
        _shaders.Dispose();
    }

    /// <summary>
    /// A Pace of 60 on a graphics card gives 60. A software device gets 25 at the lowest quality
    /// and 0 above it, which keeps the whole picture. A Pace of 0 also gives 25 at the lowest
    /// quality.
    /// </summary>
    private float PaceFor(GraphicsWorld world) =>
        Pace > 0 && world.Device != GraphicsDevice.Software ? Pace
        : world.Quality == QualityLevel.Low ? SoftwarePace
        : 0;

    private void DrawPicture(GraphicsWorld world, Camera camera, PictureTarget target, float seconds)
    {
        Daylight light = world.Sky?.Light ?? Sky.Noon;
        _dome.Update(light);
        Matrix4x4 shadows = _shadows.Draw(world, camera, light.Source);
        _frame.Update(world, camera, light, shadows, new Vector2(target.Plain.Width, target.Plain.Height), seconds);
        // The picture before may have left this on. It stays off until the sky's mirror and the
        // water's reflection are drawn, and is set for this camera only after them.
        _shaders.IsUnderWater = false;
        _dome.DrawMirror();
        var view = new PictureView(_frame.ViewProjection, camera.Node.Position, camera.Layers);
        if (camera.MirrorHeight is { } height)
        {
            // Such a picture gets only solid models and sky: no sea, transparent models or
            // particles.
            DrawMirrored(world, camera, target, view, height);
            return;
        }
        Sea? sea = camera.Backdrop == Backdrop.Sky ? world.Sea : null;
        if (sea is not null)
            PrepareSea(world, sea, camera, view);

        _shaders.IsUnderWater = _frame.IsUnderWater;
        if (sea is not null && world.Quality == QualityLevel.Low)
            DrawSolidsQuickly(world, sea, camera, target, view);
        else
            DrawSolids(world, sea, camera, target, view);
        // These blend with what is already there and models among them write no depth, so solids,
        // sea and sky must be complete by now.
        _models.DrawTransparent(world, view);
        _particles.Draw(world, camera, view, target.Plain.Height);
    }

    /// <summary>
    /// Works in the opposite order to DrawSolids: sea and sky first, then models tested against the
    /// stretched depth. It needs neither Begin nor Clear on the target, as stretching fills colour
    /// and depth and binds Plain, which at this quality is the only framebuffer.
    /// </summary>
    private void DrawSolidsQuickly(GraphicsWorld world, Sea sea, Camera camera, PictureTarget target, in PictureView view)
    {
        _backdrop.Begin(target.Plain);
        _sea.Draw(sea, camera, target.Plain, _reflection.DrawnFrom);
        _sky.Draw(world);
        _backdrop.StretchInto(target.Plain);
        _models.DrawSolid(world, view);
    }

    private void DrawSolids(GraphicsWorld world, Sea? sea, Camera camera, PictureTarget target, in PictureView view)
    {
        PrepareClouds(world, camera, target);
        target.Begin();
        Clear(camera);
        _models.DrawSolid(world, view);
        if (sea is not null)
        {
            // Plain holds the solids just drawn only after this. Resolve binds the multisampled
            // framebuffer again, so the sea still lands there.
            if (sea.IsClear && world.Quality >= QualityLevel.High)
                target.Resolve();
            _sea.Draw(sea, camera, target.Plain, _reflection.DrawnFrom);
        }
        if (camera.Backdrop == Backdrop.Sky)
            _sky.Draw(world);
    }

    private void DrawMirrored(GraphicsWorld world, Camera camera, PictureTarget target, in PictureView view, float height)
    {
        PictureView mirrored = view with { ViewProjection = _frame.Mirror(camera, height) };
        PrepareClouds(world, camera, target);
        target.Begin();
        Clear(camera);
        // Mirroring turns the winding of triangles round, so without this the wrong faces would be
        // culled.
        Gl.FrontFace(Gl.Ccw);
        _models.DrawSolid(world, mirrored);
        Gl.FrontFace(Gl.Cw);
        if (camera.Backdrop == Backdrop.Sky)
            _sky.Draw(world);
    }

    private void PrepareClouds(GraphicsWorld world, Camera camera, PictureTarget target)
    {
        if (camera.Backdrop == Backdrop.Sky && world.Quality == QualityLevel.Medium)
            _clouds.Draw(target.Plain);
    }

    /// <summary>Waves, wakes and mirror images have pictures of their own.</summary>
    private void PrepareSea(GraphicsWorld world, Sea sea, Camera camera, in PictureView view)
    {
        _sea.Prepare(world, sea, camera);
        // Begin must stay last in this test: when it returns true it has bound its own picture and
        // turned the winding, and End has to follow.
        if (sea.Reflection == SeaReflection.Sky || view.Eye.Y < 0 || !_reflection.Begin(world.Quality, camera, view))
            return;
        PictureView mirrored = view with { ViewProjection = _frame.Mirror(camera, MirrorHeight) };
        _models.DrawSolid(world, mirrored);
        _models.DrawTransparent(world, mirrored, isMirror: true);
        // Half the height matches the image that Begin makes above the lowest quality.
        if (world.Quality > QualityLevel.Low)
            _particles.Draw(world, camera, mirrored, camera.PictureSize.Y / 2, share: 0.25f);
        ReflectionPass.End();
        // Without this the main picture would be drawn with the mirrored view.
        _frame.Restore();
    }

    private static void Clear(Camera camera)
    {
        // Clearing obeys the depth mask, so it must be on. With Keep the colours of the camera
        // before survive, and only depth starts anew.
        Gl.DepthMask(1);
        Color background = camera.Background;
        Gl.ClearColor(background.R, background.G, background.B, background.A);
        Gl.Clear(camera.Backdrop == Backdrop.Keep ? Gl.DepthBufferBit : Gl.ColorBufferBit | Gl.DepthBufferBit);
    }
}
