/*
 * Keeps a mesh's data in buffers under one vertex array and draws many copies of it in one call.
 * Of is the way in: it makes the card's side on first use, stores it in the mesh and uploads again
 * when the mesh's version has changed. Places 0 to 3 take vertex data, and 4 to 6 take the pose of
 * each copy, which Draw points into a buffer of the caller's.
 */
using System.Runtime.CompilerServices;

namespace Keel.Desktop;

/// <summary>A mesh on the graphics card, one buffer for each kind of data.</summary>
internal sealed unsafe class GpuMesh
{
    private const uint FirstInstancePart = 4;

    private readonly uint _array = Gl.NewVertexArray();
    private readonly uint[] _buffers = new uint[5];
    private int _version = -1;

    private GpuMesh()
    {
        for (int i = 0; i < _buffers.Length; i++)
            _buffers[i] = Gl.NewBuffer();
    }

    /// <summary>
    /// Finalizers run on a thread without the context, so the work is queued. The queued delegate
    /// keeps this object alive until Free has run.
    /// </summary>
    ~GpuMesh() => GpuGarbage.Add(Free);

    public int IndexCount { get; private set; }

    public static GpuMesh Of(Mesh mesh)
    {
        var gpu = (GpuMesh?)mesh.Uploaded;
        if (gpu is null)
            mesh.Uploaded = gpu = new GpuMesh();
        if (gpu._version != mesh.Version)
            gpu.Upload(mesh);
        return gpu;
    }

    /// <summary>Draws one copy for each pose from <paramref name="firstPose"/> on.</summary>
    public void Draw(uint poses, int firstPose, int count)
    {
        Gl.BindVertexArray(_array);
        Gl.BindBuffer(Gl.ArrayBuffer, poses);
        for (uint part = 0; part < 3; part++)
        {
            // A byte offset into the buffer: part 2 of pose n starts at n * sizeof(ModelPlace) +
            // 32.
            nint at = firstPose * sizeof(ModelPlace) + (nint)part * 16;
            Gl.VertexAttribPointer(FirstInstancePart + part, 4, Gl.Float, 0, sizeof(ModelPlace), (void*)at);
        }
        Gl.DrawElementsInstanced(Gl.Triangles, IndexCount, Gl.UnsignedInt, null, count);
    }

    private void Upload(Mesh mesh)
    {
        // The version starts at -1, so the first upload counts as lasting and later ones as
        // changing often.
        bool changesOften = _version >= 0;
        _version = mesh.Version;
        Gl.BindVertexArray(_array);
        Fill(0, mesh.Positions, 3, Gl.Float, changesOften);
        Fill(1, mesh.Normals, 3, Gl.Float, changesOften);
        Fill(2, mesh.Uvs, 2, Gl.Float, changesOften);
        Fill(3, mesh.Colors, 4, Gl.UnsignedByte, changesOften);
        if (mesh.Colors.Length == 0)
            Gl.VertexAttrib4f(3, 1, 1, 1, 1);
        for (uint part = FirstInstancePart; part < FirstInstancePart + 3; part++)
        {
            Gl.EnableVertexAttribArray(part);
            // These places move on once per copy, not once per vertex.
            Gl.VertexAttribDivisor(part, 1);
        }
        // A negative Used means the whole array. With 300 indices and Used at 120, all are
        // uploaded but 120 are drawn.
        IndexCount = mesh.Used >= 0 ? mesh.Used : mesh.Triangles.Length;
        // The vertex array remembers this binding, so Draw needn't repeat it.
        Gl.BindBuffer(Gl.ElementArrayBuffer, _buffers[4]);
        fixed (int* data = mesh.Triangles)
            Gl.BufferData(Gl.ElementArrayBuffer, mesh.Triangles.Length * sizeof(int), data, changesOften ? Gl.StreamDraw : Gl.StaticDraw);
    }

    private void Fill<T>(uint place, T[] data, int parts, int kind, bool changesOften)
        where T : unmanaged
    {
        if (data.Length == 0)
        {
            Gl.DisableVertexAttribArray(place);
            return;
        }
        Gl.BindBuffer(Gl.ArrayBuffer, _buffers[place]);
        fixed (T* first = data)
            Gl.BufferData(Gl.ArrayBuffer, data.Length * Unsafe.SizeOf<T>(), first, changesOften ? Gl.StreamDraw : Gl.StaticDraw);
        Gl.EnableVertexAttribArray(place);
        // Bytes are scaled, so that 255 reaches the shader as 1. The pointer takes the buffer
        // bound above.
        Gl.VertexAttribPointer(place, parts, kind, (byte)(kind == Gl.UnsignedByte ? 1 : 0), 0, null);
    }

    private void Free()
    {
        foreach (uint buffer in _buffers)
            Gl.DeleteBuffer(buffer);
        Gl.DeleteVertexArray(_array);
    }
}
