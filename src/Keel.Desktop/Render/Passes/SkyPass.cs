namespace Keel.Desktop;

/// <summary>Fills what is left of the picture with the sky: its light, the clouds, sun, moon and stars.</summary>
internal sealed unsafe class SkyPass(ShaderLibrary shaders, SharedTextures shared)
{
    public void Draw(GraphicsWorld world)
    {
        ShaderProgram program = shaders.Get("sky", world.Sky is { Light.IsNight: true } ? "NIGHT" : "");
        program.Use();
        shared.Bind(program);
        Gl.Enable(Gl.DepthTest);
        Gl.DepthFunc(Gl.LessOrEqual);
        Gl.DepthMask(0);
        FullScreen.Draw();
        Gl.DepthMask(1);
        Gl.DepthFunc(Gl.Less);
    }
}
