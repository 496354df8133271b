namespace Keel.Desktop;

/// <summary>One triangle that covers the whole picture. The vertex shader makes it from the corner's number.</summary>
internal static unsafe class FullScreen
{
    private static readonly uint s_corners = Gl.NewVertexArray();

    public static void Draw()
    {
        Gl.BindVertexArray(s_corners);
        Gl.DrawArrays(Gl.Triangles, 0, 3);
    }
}
