/*
 * Draws the user interface with OpenGL in one pass over the finished picture. In each frame Draw
 * lets the batcher fill its vertex array, uploads that in one go and makes one draw call per
 * batch. The vertex array object holds the layout and both buffer bindings from the constructor
 * on, so a GL context must be current before this is created. The index buffer is shared by all
 * batches and only ever grows.
 */
using System.Numerics;

namespace Keel.Desktop;

/// <summary>Draws all widgets over the 3D picture.</summary>
internal sealed unsafe class UiLayer : IWindowLayer, IDisposable
{
    private readonly Engine _engine;
    private readonly ShaderLibrary _shaders;
    private readonly AtlasTexture _pages = new();
    private readonly PictureAtlas _atlas;
    private readonly UiBatcher _batcher;
    private readonly uint _array = Gl.NewVertexArray(),
        _vertices = Gl.NewBuffer(),
        _corners = Gl.NewBuffer();
    /// <summary>
    /// How many quads the index buffer has room for; 0 until the first upload.
    /// </summary>
    private int _cornerRoom;
    private Vector2 _size;

    public UiLayer(Engine engine, SkiaTextShaper text)
    {
        _engine = engine;
        _shaders = new ShaderLibrary(engine.Log);
        _atlas = new PictureAtlas(_pages, text.Fonts);
        _batcher = new UiBatcher(_atlas, _pages);
        Gl.BindVertexArray(_array);
        Gl.BindBuffer(Gl.ArrayBuffer, _vertices);
        // The vertex array object remembers this binding and the attributes below, so it must be
        // bound first.
        Gl.BindBuffer(Gl.ElementArrayBuffer, _corners);
        Attribute(0, 2, Gl.Float, 0);
        Attribute(1, 2, Gl.Float, 8);
        Attribute(2, 1, Gl.Float, 16);
        // Offsets follow the fields of UiVertex: 8 + 8 + 4 bytes come before the colour, whose
        // four bytes reach the shader as 0 to 1.
        Attribute(3, 4, Gl.UnsignedByte, 20);
        Gl.BindVertexArray(0);
    }

    /// <summary>How many draw calls the last frame took.</summary>
    public int DrawCalls => _batcher.Batches.Count;

    public void Draw(int width, int height)
    {
        var size = new Vector2(width, height);
        // The first frame has no earlier size, so there is nothing to start over.
        if (size != _size && _size != default)
            _atlas.StartOver();
        _size = size;
        _batcher.Build(_engine.Ui.DrawList);
        if (_batcher.Batches.Count == 0)
            return;

        Gl.Viewport(0, 0, width, height);
        Gl.BindVertexArray(_array);
        Upload(_batcher.Vertices);
        Gl.Disable(Gl.DepthTest);
        Gl.Disable(Gl.CullFaceCap);
        Gl.Enable(Gl.Blend);
        // Colours are premultiplied by their alpha, so the source is added as it is.
        Gl.BlendFunc(Gl.One, Gl.OneMinusSrcAlpha);
        foreach (UiBatch batch in _batcher.Batches)
        {
            ShaderProgram program = _shaders.Get("ui", batch.Texture is null ? "" : "PICTURE");
            program.Use();
            program.Set("window", size);
            program.SetTexture("atlas", _pages.Name);
            if (batch.Texture is not null)
                program.SetTexture("picture", GpuTexture.Of(batch.Texture));
            // The last argument is an offset in bytes: a batch from quad 10 on starts at 10 * 6 *
            // 4 = 240.
            Gl.DrawElements(Gl.Triangles, batch.QuadCount * 6, Gl.UnsignedInt, (void*)((nint)batch.FirstQuad * 6 * sizeof(uint)));
        }
        GlState.End();
    }

    public void Dispose()
    {
        _atlas.Dispose();
        _pages.Dispose();
        _shaders.Dispose();
        uint array = _array,
            vertices = _vertices,
            corners = _corners;
        Gl.DeleteVertexArrays(1, &array);
        Gl.DeleteBuffers(1, &vertices);
        Gl.DeleteBuffers(1, &corners);
    }

    private static void Attribute(uint place, int parts, int kind, int offset)
    {
        Gl.EnableVertexAttribArray(place);
        Gl.VertexAttribPointer(place, parts, kind, (byte)(kind == Gl.UnsignedByte ? 1 : 0), sizeof(UiVertex), (void*)offset);
    }

    private void Upload(ReadOnlySpan<UiVertex> vertices)
    {
        Gl.BindBuffer(Gl.ArrayBuffer, _vertices);
        fixed (UiVertex* first = vertices)
            Gl.BufferData(Gl.ArrayBuffer, (nint)vertices.Length * sizeof(UiVertex), first, Gl.StreamDraw);
        int quads = vertices.Length / 4;
        // Indices depend only on a quad's number, so they stay valid until there are more quads
        // than ever before.
        if (quads <= _cornerRoom)
            return;
        _cornerRoom = Math.Max(quads, 4096) * 2;
        uint[] corners = new uint[_cornerRoom * 6];
        ReadOnlySpan<uint> triangles = [0, 1, 2, 0, 2, 3];
        // Index 7 belongs to quad 1: 7 / 6 * 4 = 4, plus triangles[1], gives vertex 5.
        for (int i = 0; i < corners.Length; i++)
            corners[i] = (uint)(i / 6 * 4) + triangles[i % 6];
        fixed (uint* first = corners)
            Gl.BufferData(Gl.ElementArrayBuffer, (nint)corners.Length * sizeof(uint), first, Gl.StaticDraw);
    }
}
