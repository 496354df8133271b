namespace Keel.Desktop;

/// <summary>The renderer's own habits, and the way back to those of the layers that draw after it.</summary>
internal static unsafe class GlState
{
    public static void Begin()
    {
        Gl.FrontFace(Gl.Cw);
        Gl.CullFace(Gl.Back);
        Gl.Enable(Gl.CullFaceCap);
        Gl.Disable(Gl.ScissorTest);
        Gl.DepthFunc(Gl.Less);
        // What a mesh without normals, texture places and colours has in their place.
        Gl.VertexAttrib4f(1, 0, 0, 0, 0);
        Gl.VertexAttrib4f(2, 0, 0, 0, 0);
        Gl.VertexAttrib4f(3, 1, 1, 1, 1);
    }

    public static void End()
    {
        Gl.BindFramebuffer(Gl.Framebuffer, 0);
        Gl.BindVertexArray(0);
        Gl.UseProgram(0);
        Gl.BindBuffer(Gl.ArrayBuffer, 0);
        Gl.ActiveTexture(Gl.Texture0);
        Gl.FrontFace(Gl.Ccw);
        Gl.DepthMask(1);
        Gl.DepthFunc(Gl.LessOrEqual);
        Gl.Disable(Gl.DepthTest);
        Gl.Enable(Gl.CullFaceCap);
        Gl.Enable(Gl.Blend);
        Gl.BlendFunc(Gl.SrcAlpha, Gl.OneMinusSrcAlpha);
    }
}
