using System.Numerics;

namespace Keel.Desktop;

/// <summary>Makes soft copies of a picture at a quarter of its size: for glare, rays of sunlight and the blur effect.</summary>
internal sealed unsafe class Softener(ShaderLibrary shaders) : IDisposable
{
    private RenderTarget? _soft,
        _between;

    /// <param name="threshold">Only light above it counts; 0 takes all.</param>
    /// <param name="width">How far it is smeared, in quarter-size pixels.</param>
    /// <param name="sun">Where the sun stands in the picture, for rays that run away from it; outside for none.</param>
    public uint Soften(RenderTarget picture, float threshold, float width, Vector3 sun = default)
    {
        int columns = Math.Max(picture.Width / 4, 1),
            rows = Math.Max(picture.Height / 4, 1);
        RenderTarget.Fit(ref _soft, columns, rows, Gl.Rgba16F);
        RenderTarget.Fit(ref _between, columns, rows, Gl.Rgba16F);
        ShaderProgram program = shaders.Get("soften");
        program.Use();
        program.Set("threshold", threshold);
        Pass(program, picture.Color, _soft, new Vector2(1f / picture.Width, 1f / picture.Height));
        program.Set("threshold", 0f);
        if (sun.Z > 0)
        {
            program.Set("sunAt", sun);
            Pass(program, _soft.Color, _between, Vector2.Zero);
            program.Set("sunAt", Vector3.Zero);
            return _between.Color;
        }
        for (int round = 0; round < 2; round++)
        {
            float step = width * (1 + round);
            Pass(program, _soft.Color, _between, new Vector2(step / _soft.Width, 0));
            Pass(program, _between.Color, _soft, new Vector2(0, step / _soft.Height));
        }
        return _soft.Color;
    }

    public void Dispose()
    {
        _soft?.Dispose();
        _between?.Dispose();
    }

    private static void Pass(ShaderProgram program, uint from, RenderTarget to, Vector2 step)
    {
        to.Begin();
        program.Set("way", step);
        program.SetTexture("picture", from);
        FullScreen.Draw();
    }
}
