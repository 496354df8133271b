using System.Numerics;
using SkiaSharp;

namespace Keel.Desktop;

/// <summary>Where a picture lies: its page, its pixels there, and where they go from the picture's origin.</summary>
internal readonly record struct AtlasPlace(int Page, Vector2 Min, Vector2 Size, Vector2 Offset);

/// <summary>The pages that pictures are copied to.</summary>
internal interface IAtlasPages
{
    int PageSize { get; }

    int PageCount { get; }

    void Write(int page, int x, int y, int width, int height, ReadOnlySpan<byte> pixels);
}

/// <summary>
/// Keeps every glyph, icon and frame in the size at which it shows, all on the same few pages, so that a whole screen is
/// drawn at once.
/// </summary>
internal sealed class PictureAtlas : IDisposable
{
    private readonly IAtlasPages _pages;
    private readonly PictureMaker _maker;
    private readonly DrawingMaker _drawings;
    private readonly AtlasPacker _packer;
    private readonly Dictionary<GlyphKey, AtlasPlace> _glyphs = [];
    private readonly Dictionary<SpriteKey, AtlasPlace> _sprites = [];
    private readonly HashSet<SpriteKey> _missing = [];

    public PictureAtlas(IAtlasPages pages, FontBook fonts)
    {
        _pages = pages;
        _maker = new PictureMaker(fonts);
        _drawings = new DrawingMaker(fonts.Own);
        _packer = new AtlasPacker(pages.PageSize, pages.PageCount);
        StartOver();
    }

    private readonly record struct GlyphKey(int Face, ushort Glyph, int Size, int Shift, int Outline);

    private readonly record struct SpriteKey(AtlasSprite Sprite, int Width, int Height);

    /// <summary>Counts how often the pages were emptied because they were full: older places are void.</summary>
    public int Generation { get; private set; }

    /// <summary>A pixel of plain white.</summary>
    public AtlasPlace White { get; private set; }

    /// <param name="size">Font size in pixels.</param>
    /// <param name="shift">How many quarters of a pixel the glyph stands to the right.</param>
    public AtlasPlace Glyph(int face, ushort glyph, float size, int shift, float outline)
    {
        var key = new GlyphKey(face, glyph, (int)MathF.Round(size * 8), shift, (int)MathF.Round(outline * 8));
        if (_glyphs.TryGetValue(key, out AtlasPlace place))
            return place;
        place = Keep(_maker.Glyph(face, glyph, key.Size / 8f, shift / 4f, key.Outline / 8f));
        return _glyphs[key] = place;
    }

    /// <summary>Finds a picture. One that was never seen in that size is there after <see cref="MakeMissing"/>.</summary>
    public bool TryGetDrawing(AtlasSprite sprite, int width, int height, out AtlasPlace place)
    {
        var key = new SpriteKey(sprite, Math.Clamp(width, 1, _pages.PageSize - 2), Math.Clamp(height, 1, _pages.PageSize - 2));
        if (_sprites.TryGetValue(key, out place))
            return true;
        if (sprite.Frame is { } frame)
        {
            place = _sprites[key] = Keep(_maker.Frame(frame, key.Width, key.Height, 0, 1));
            return true;
        }
        _missing.Add(key);
        return false;
    }

    /// <summary>Makes all drawings that were missed, on all cores: a menu that opens brings dozens at once.</summary>
    /// <returns>Whether there were any.</returns>
    public bool MakeMissing()
    {
        if (_missing.Count == 0)
            return false;
        SpriteKey[] keys = [.. _missing];
        _missing.Clear();
        var made = new SKBitmap[keys.Length];
        Parallel.For(0, keys.Length, i => made[i] = _drawings.Make(keys[i].Sprite, keys[i].Width, keys[i].Height));
        foreach ((SpriteKey key, SKBitmap bitmap) in keys.Zip(made))
        {
            _sprites[key] = Keep(new MadePicture(bitmap.GetPixelSpan(), key.Width, key.Height, default));
            bitmap.Dispose();
        }
        return true;
    }

    public AtlasPlace Frame(AtlasSprite sprite, int width, int height, int reach, float scale)
    {
        var key = new SpriteKey(sprite, width, height);
        if (_sprites.TryGetValue(key, out AtlasPlace place))
            return place;
        return _sprites[key] = Keep(_maker.Frame(sprite.Frame!, width, height, reach, scale));
    }

    /// <summary>Forgets all pictures: for a new window size, or when the pages are full.</summary>
    public void StartOver()
    {
        Generation++;
        _glyphs.Clear();
        _sprites.Clear();
        _packer.Clear();
        Span<byte> white = stackalloc byte[4 * 4 * 4];
        white.Fill(255);
        White = Keep(new MadePicture(white, 4, 4, default));
    }

    public void Dispose()
    {
        _maker.Dispose();
        _drawings.Dispose();
    }

    private AtlasPlace Keep(MadePicture picture)
    {
        if (picture.Width == 0)
            return default;
        if (!_packer.TryPlace(picture.Width + 2, picture.Height + 2, out (int Page, int X, int Y) at))
        {
            if (_glyphs.Count + _sprites.Count == 0)
                return default;
            StartOver();
            return Keep(picture);
        }
        _pages.Write(at.Page, at.X, at.Y, picture.Width + 2, picture.Height + 2, WithRim(picture));
        return new AtlasPlace(at.Page, new Vector2(at.X + 1, at.Y + 1), new Vector2(picture.Width, picture.Height), picture.Offset);
    }

    /// <summary>Adds a clear pixel on all sides: what lay there before would show along the edges of turned and stretched pictures.</summary>
    private static byte[] WithRim(MadePicture picture)
    {
        int row = picture.Width * 4,
            rimmedRow = row + 8;
        byte[] pixels = new byte[rimmedRow * (picture.Height + 2)];
        for (int y = 0; y < picture.Height; y++)
            picture.Pixels.Slice(y * row, row).CopyTo(pixels.AsSpan((y + 1) * rimmedRow + 4));
        return pixels;
    }
}
