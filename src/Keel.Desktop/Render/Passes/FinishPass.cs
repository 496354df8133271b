/*
 * Takes the finished drawing of a camera to a target or the window, adding glare, sun rays, blur,
 * grey and fade on the way. Draw first reads how strong each effect is. If all are 0 it only
 * smooths the edges, stretching the picture if need be; otherwise it prepares a texture for each
 * active effect and mixes them all in one full-screen draw. The result is bound only after those
 * textures are made.
 */
using System.Numerics;

namespace Keel.Desktop;

/// <summary>Turns the drawn light into the colours of a screen, and lays the full-screen effects over it.</summary>
internal sealed unsafe class FinishPass(ShaderLibrary shaders) : IDisposable
{
    private const float Glare = 0.05f;

    private readonly Softener _glare = new(shaders),
        _rays = new(shaders),
        _blur = new(shaders);
    private readonly NookPass _nooks = new(shaders);
    private RenderTarget? _smooth;

    /// <param name="result">Where the picture goes; null is the window.</param>
    public void Draw(Camera camera, RenderTarget picture, RenderTarget? result)
    {
        // Above low quality this is never 0, so the short way below is taken at low quality alone.
        float glare = shaders.Quality == QualityLevel.Low ? 0 : Glare;
        // Blur and murk share one slot: the stronger counts, they don't add up.
        float rays = Strength<SunRaysEffect>(camera),
            blur = MathF.Max(Strength<BlurEffect>(camera), Strength<MurkEffect>(camera));
        float grey = Strength<GreyscaleEffect>(camera),
            black = Strength<FadeEffect>(camera);
        // Without rays the sun stays at its default, whose Z is 0. A sun behind the camera or far
        // outside also turns the rays off, which saves softening for them.
        Vector3 sun = rays > 0 ? SunIn(camera) : default;
        if (sun.Z <= 0)
            rays = 0;

        Gl.Disable(Gl.DepthTest);
        Gl.Disable(Gl.Blend);
        // No strength is negative, so the sum is 0 only when each of them is.
        if (glare + rays + blur + grey + black == 0)
        {
            if (camera.PictureSize == new Vector2(picture.Width, picture.Height))
            {
                Begin(camera, result);
                Smooth(picture);
                return;
            }
            // The edges are smoothed at the size that was drawn, before stretching blurs them.
            RenderTarget.Fit(ref _smooth, picture.Width, picture.Height, Gl.Rgba8).Begin();
            Smooth(picture);
            Copy(camera, _smooth, result);
            return;
        }
        // An effect that is off gets the plain picture, so that each sampler has a texture; its
        // strength of 0 goes along in "effects".
        uint soft = glare > 0 ? _glare.Soften(picture, 1.6f, 1) : picture.Color;
        uint sunRays = rays > 0 ? _rays.Soften(picture, 1.1f, 1, sun) : picture.Color;
        uint blurred = blur > 0 ? _blur.Soften(picture, 0, 1.4f) : picture.Color;

        bool hasNooks = shaders.Quality >= QualityLevel.High && camera.OrthographicSize == 0 && camera.MirrorHeight is null;
        uint open = hasNooks ? _nooks.Draw(picture) : picture.Color;
        Begin(camera, result);
        ShaderProgram program = shaders.Get("finish");
        program.Use();
        program.SetTexture("picture", picture.Color);
        program.SetTexture("glare", soft);
        program.SetTexture("rays", sunRays);
        program.SetTexture("blurred", blurred);
        program.Set("effects", new Vector4(glare, rays * 0.28f, blur, grey));
        program.SetTexture("open", open);
        program.Set("nooks", hasNooks ? 1 : 0);
        program.Set("black", black);
        FullScreen.Draw();
    }

    public void Dispose()
    {
        _glare.Dispose();
        _rays.Dispose();
        _blur.Dispose();
        _nooks.Dispose();
        _smooth?.Dispose();
    }

    private static void Begin(Camera camera, RenderTarget? result)
    {
        if (result is not null)
        {
            result.Begin();
            return;
        }
        Vector2 size = camera.Engine.Graphics.ScreenSize;
        Gl.BindFramebuffer(Gl.Framebuffer, 0);
        Gl.Viewport(0, 0, (int)size.X, (int)size.Y);
    }

    /// <summary>The lowest quality looks at each pixel once, so its edges are smoothed afterwards.</summary>
    private void Smooth(RenderTarget picture)
    {
        ShaderProgram program = shaders.Get("edges");
        program.Use();
        program.SetTexture("picture", picture.Color);
        program.Set("pixel", new Vector2(1f / picture.Width, 1f / picture.Height));
        FullScreen.Draw();
    }

    /// <summary>The lowest quality draws finished colours: they only have to get to the screen.</summary>
    private static void Copy(Camera camera, RenderTarget picture, RenderTarget? result)
    {
        // A blit doesn't heed the viewport, so the target size is given here. The linear filter
        // stretches a picture of 960 by 540 to 1920 by 1080.
        Vector2 size = camera.PictureSize;
        Gl.BindFramebuffer(Gl.ReadFramebuffer, picture.Framebuffer);
        Gl.BindFramebuffer(Gl.DrawFramebuffer, result?.Framebuffer ?? 0);
        Gl.BlitFramebuffer(0, 0, picture.Width, picture.Height, 0, 0, (int)size.X, (int)size.Y, Gl.ColorBufferBit, Gl.Linear);
    }

    /// <summary>
    /// An effect that is missing or disabled counts as 0.
    /// </summary>
    private static float Strength<T>(Camera camera)
        where T : ScreenEffect => camera.Node.Get<T>() is { Enabled: true } effect ? Math.Clamp(effect.Strength, 0, 1) : 0;

    /// <summary>Where the sun stands in the picture, and how much of its rays gets in from there.</summary>
    private static Vector3 SunIn(Camera camera)
    {
        Daylight light = camera.Engine.Graphics.Sky?.Light ?? Sky.Noon;
        // The point starts from the camera's own place, so only the direction to the sun matters,
        // not the 100.
        Vector3 at = camera.WorldToViewport(camera.Node.Position + light.Source * 100);
        float outside = MathF.Max(MathF.Abs(at.X - 0.5f), MathF.Abs(at.Y - 0.5f)) - 0.5f;
        // Inside the picture outside is 0 or less, which gives 1. From the edge it fades to 0 at
        // half a picture's width or height beyond: at X = 1.25, outside is 0.25 and half is left.
        return at with { Z = at.Z <= 0 ? 0 : Math.Clamp(1 - outside * 2, 0, 1) };
    }
}
