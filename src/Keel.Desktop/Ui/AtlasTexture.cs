/*
 * Keeps the atlas pages as four layers of one array texture, so that a single binding reaches them
 * all. The constructor reserves storage without contents, Write copies a rectangle into one layer,
 * and Dispose deletes the texture. Calls need the GL context to be current on their thread.
 */
namespace Keel.Desktop;

/// <summary>The atlas pages on the graphics card, as layers of one texture.</summary>
internal sealed unsafe class AtlasTexture : IAtlasPages, IDisposable
{
    public AtlasTexture()
    {
        Name = Gl.NewTexture();
        Gl.BindTexture(Gl.Texture2DArray, Name);
        Gl.TexImage3D(Gl.Texture2DArray, 0, Gl.Rgba8, PageSize, PageSize, PageCount, 0, Gl.Rgba, Gl.UnsignedByte, null);
        Gl.TexParameteri(Gl.Texture2DArray, Gl.TextureMinFilter, Gl.Linear);
        Gl.TexParameteri(Gl.Texture2DArray, Gl.TextureMagFilter, Gl.Linear);
        Gl.TexParameteri(Gl.Texture2DArray, Gl.TextureWrapS, Gl.ClampToEdge);
        Gl.TexParameteri(Gl.Texture2DArray, Gl.TextureWrapT, Gl.ClampToEdge);
    }

    public uint Name { get; }

    public int PageSize => 2048;

    public int PageCount => 4;

    public void Write(int page, int x, int y, int width, int height, ReadOnlySpan<byte> pixels)
    {
        Gl.BindTexture(Gl.Texture2DArray, Name);
        // Rows must follow each other without gaps; at four bytes a pixel they meet GL's default
        // alignment of 4.
        fixed (byte* first = pixels)
            Gl.TexSubImage3D(Gl.Texture2DArray, 0, x, y, page, width, height, 1, Gl.Rgba, Gl.UnsignedByte, first);
    }

    public void Dispose() => Gl.DeleteTexture(Name);
}
