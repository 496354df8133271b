using System.Numerics;

namespace Keel.Desktop;

/// <summary>Turns the drawn light into the colours of a screen, and lays the full-screen effects over it.</summary>
internal sealed unsafe class FinishPass(ShaderLibrary shaders, SharedTextures shared)
{
    public void Draw(Camera camera, RenderTarget picture, RenderTarget? result)
    {
        if (result != null) result.Begin();
        else
        {
            Vector2 size = camera.Engine.Graphics.ScreenSize;
            Gl.BindFramebuffer(Gl.Framebuffer, 0);
            Gl.Viewport(0, 0, (int)size.X, (int)size.Y);
        }
        Gl.Disable(Gl.DepthTest);
        Gl.Disable(Gl.Blend);
        ShaderProgram program = shaders.Get("finish");
        program.Use();
        shared.Bind(program);
        program.SetTexture("picture", picture.Color);
        FullScreen.Draw();
    }
}
