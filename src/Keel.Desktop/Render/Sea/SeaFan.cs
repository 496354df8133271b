using System.Numerics;

namespace Keel.Desktop;

/// <summary>
/// The triangles of the sea: rings around the point below the camera, cut by spokes, so that they look equally large from
/// near to the horizon. Only the part that the camera may see is drawn.
/// </summary>
internal sealed unsafe class SeaFan : IDisposable
{
    private readonly uint _array = Gl.NewVertexArray(),
        _vertices = Gl.NewBuffer(),
        _indices = Gl.NewBuffer();
    private int _resolution;

    /// <summary>Draws about resolution x resolution cells. Gives the shader the first spoke and the angle between spokes.</summary>
    public void Draw(ShaderProgram program, Camera camera, int resolution)
    {
        Gl.BindVertexArray(_array);
        if (resolution != _resolution)
            Build(resolution);
        (float middle, float half) = VisibleSector(camera);
        // Spokes stand still in the world while the camera turns: otherwise the waves would seem to tremble.
        float step = 2 * half / (resolution - 2);
        float first = MathF.Floor((middle - half) / step) * step;
        program.Set("fan", new Vector4(first, step, MathF.Max(MathF.Abs(camera.Node.Position.Y), 5), resolution));
        Gl.DrawElements(Gl.Triangles, resolution * resolution * 6, Gl.UnsignedInt, null);
    }

    public void Dispose()
    {
        Gl.DeleteVertexArray(_array);
        Gl.DeleteBuffer(_vertices);
        Gl.DeleteBuffer(_indices);
    }

    /// <summary>The directions from above, in radians from z towards x, in which the picture shows water.</summary>
    private static (float Middle, float Half) VisibleSector(Camera camera)
    {
        Matrix4x4 projection = camera.Projection;
        Vector3 forward = camera.Node.Forward,
            right = camera.Node.Right / projection.M11,
            up = camera.Node.Up / projection.M22;
        float middle = MathF.Atan2(forward.X, forward.Z),
            half = 0;
        for (int corner = 0; corner < 4; corner++)
        {
            Vector3 ray = forward + right * (corner % 2 * 2 - 1) + up * (corner / 2 * 2 - 1);
            half = MathF.Max(half, MathF.Abs(MathF.IEEERemainder(MathF.Atan2(ray.X, ray.Z) - middle, 2 * MathF.PI)));
        }
        return (middle, SeesBelowItself(camera, projection) ? MathF.PI : MathF.Min(half * 1.04f + 0.03f, MathF.PI));
    }

    /// <summary>Whether the point straight below or above the camera is in its picture, or nearly: there all directions meet.</summary>
    private static bool SeesBelowItself(Camera camera, in Matrix4x4 projection)
    {
        float ahead = MathF.Abs(camera.Node.Forward.Y) * 1.15f;
        return camera.OrthographicSize > 0
            || (MathF.Abs(camera.Node.Right.Y) * projection.M11 <= ahead && MathF.Abs(camera.Node.Up.Y) * projection.M22 <= ahead);
    }

    private void Build(int resolution)
    {
        _resolution = resolution;
        int side = resolution + 1;
        var vertices = new Vector2[side * side];
        for (int i = 0; i < vertices.Length; i++)
            vertices[i] = new Vector2(i % side, i / side);
        int[] indices = new int[resolution * resolution * 6];
        for (int ring = 0, at = 0; ring < resolution; ring++)
        for (int spoke = 0; spoke < resolution; spoke++)
        {
            int a = ring * side + spoke,
                b = a + side;
            indices[at++] = a;
            indices[at++] = b;
            indices[at++] = a + 1;
            indices[at++] = a + 1;
            indices[at++] = b;
            indices[at++] = b + 1;
        }
        Gl.BindBuffer(Gl.ArrayBuffer, _vertices);
        fixed (Vector2* first = vertices)
            Gl.BufferData(Gl.ArrayBuffer, vertices.Length * sizeof(Vector2), first, Gl.StaticDraw);
        Gl.EnableVertexAttribArray(0);
        Gl.VertexAttribPointer(0, 2, Gl.Float, 0, 0, null);
        Gl.BindBuffer(Gl.ElementArrayBuffer, _indices);
        fixed (int* first = indices)
            Gl.BufferData(Gl.ElementArrayBuffer, indices.Length * sizeof(int), first, Gl.StaticDraw);
    }
}
