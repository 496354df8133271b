/*
 * Lays out widgets and checks the vertices, batches and atlas pixels that come out. The
 * constructor wires an engine, a text shaper and a batcher to an atlas page kept in memory. A test
 * adds widgets under the root, calls Draw and then reads the batcher, whose content is replaced by
 * the next Draw. At the window size set here, 17 units of the interface come to 10 pixels, from
 * which the expected positions follow.
 */
using System.Numerics;

namespace Keel.Desktop.Tests.Ui;

/// <summary>Widgets drawn with the real fonts and pictures, without a window.</summary>
public sealed class DrawingTests : IDisposable
{
    private readonly Engine _engine = new();
    private readonly SkiaTextShaper _text;
    private readonly Pages _pages = new();
    private readonly Node _root;
    private readonly UiBatcher _batcher;

    public DrawingTests()
    {
        _engine
            .Assets.Files.AddText("a.atlas", "Frame frame fill=#204060 border=#FF0000 line=2 radius=8\nDisc disc")
            .AddText(
                "disc.svg",
                """<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 64 64"><circle cx="32" cy="32" r="32" fill="#0f0"/></svg>"""
            );
        // The engine and the atlas must share one shaper, because the glyph numbers in a layout
        // refer to its fonts.
        _engine.Ui.Text = _text = new SkiaTextShaper(_engine);
        _engine.Ui.WindowSize = new Vector2(1920, 1080);
        _root = new Node("UI Root");
        _root.Add<Screen>();
        _batcher = new UiBatcher(new PictureAtlas(_pages, _text.Fonts), _pages);
    }

    public void Dispose() => _engine.Dispose();

    [Fact]
    public void A_Chinese_letter_takes_the_form_of_the_language_also_on_a_label_that_is_there_already()
    {
        Label label = Add<Label>(l => l.Text = "骨");
        var forms = new HashSet<int>();
        foreach (string language in new[] { "zh-CN", "zh-TW", "ko" })
        {
            // The label is not touched after the language changes, so its layout has to notice the
            // change by itself.
            _engine.Texts.Replace(language, new Dictionary<string, string>(), tag: language);
            forms.Add(label.Layout.Glyphs[0].Glyph);
        }
        Assert.Equal(3, forms.Count);
    }

    [Fact]
    public void Letters_show_also_where_none_of_the_named_fonts_is_installed()
    {
        using var engine = new Engine();
        engine.Assets.Files.AddText("style.txt", "font-text = Nowhere 500");
        // Glyph 0 is what a font shows for a letter it lacks; any other number means that a
        // substitute font was found.
        Assert.NotEqual(0, new SkiaTextShaper(engine).Shape("A", "text").Glyphs[0].Glyph);
    }

    private T Add<T>(Action<T> setUp, Node? parent = null)
        where T : Widget, new() => new Node("w", parent ?? _root).Add(setUp);

    private void Draw()
    {
        // The engine has to play a step first, as that brings the draw list up to date for the
        // batcher.
        _engine.Play(0.02);
        _batcher.Build(_engine.Ui.DrawList);
    }

    /// <summary>Keeps what was written, so that a test can look at single pixels.</summary>
    private sealed class Pages : IAtlasPages
    {
        private readonly byte[] _pixels = new byte[512 * 512 * 4];

        public int PageSize => 512;

        /// <summary>
        /// With a single page there is nowhere to move on to, so a full page has to be started
        /// over.
        /// </summary>
        public int PageCount => 1;

        /// <summary>
        /// The source rows lie close together while the page's rows are 512 pixels apart, so each
        /// is copied by itself. A write at (10, 2) begins at byte 4136.
        /// </summary>
        public void Write(int page, int x, int y, int width, int height, ReadOnlySpan<byte> pixels)
        {
            for (int row = 0; row < height; row++)
                pixels.Slice(row * width * 4, width * 4).CopyTo(_pixels.AsSpan(((y + row) * 512 + x) * 4));
        }

        /// <summary>The pixel that a vertex shows, as RRGGBBAA.</summary>
        public string At(in UiVertex vertex, int right = 0, int down = 0)
        {
            int x = (int)MathF.Round(vertex.Uv.X * 512) + right,
                y = (int)MathF.Round(vertex.Uv.Y * 512) + down;
            return Convert.ToHexString(_pixels, (y * 512 + x) * 4, 4);
        }
    }

    [Fact]
    public void One_line_holds_latin_chinese_and_korean_letters()
    {
        ShapedText line = _text.Shape("Fire 开火 발사!", "text");
        // The text has eleven characters, and each must give one glyph, in order.
        Assert.Equal([.. Enumerable.Range(0, 11)], line.Glyphs.Select(g => g.Char));
        Assert.DoesNotContain(line.Glyphs, g => g.Glyph == 0);
        Assert.All(line.Glyphs, g => Assert.InRange(g.Advance, 0.1f, 1.1f));
    }

    [Fact]
    public void Frames_have_whole_pixels_at_any_scale()
    {
        _engine.Ui.WindowSize = new Vector2(1283, 722);
        Add<Sprite>(s => (s.Name, s.Size) = ("Frame", new Vector2(333, 177))).Node.LocalPosition = new Vector3(10.3f, 7.7f, 0);
        Draw();
        // A frame is cut into nine pieces of four vertices each, so that its corners are not
        // stretched.
        Assert.Equal(9, _batcher.Vertices.Length / 4);
        foreach (ref readonly UiVertex v in _batcher.Vertices)
            Assert.Equal(new Vector2(MathF.Round(v.Position.X), MathF.Round(v.Position.Y)), v.Position);
        // Vertex 4 begins the second piece, the top edge. The line of 2 units shrinks to one pixel
        // here, so the row below it already shows the fill.
        UiVertex top = _batcher.Vertices[4];
        Assert.Equal(("FF0000FF", "204060FF"), (_pages.At(top), _pages.At(top, down: 1)));
    }

    [Fact]
    public void Everything_from_the_atlas_is_one_draw_call_and_a_clip_cuts_exactly()
    {
        Panel panel = Add<Panel>(p => (p.Size, p.Clips) = (new Vector2(340, 340), true));
        Add<Sprite>(s => (s.Name, s.Size) = ("Disc", new Vector2(680, 340)), panel.Node);
        Add<Label>(l => l.Text = "ok");
        Add<Box>(b => b.Color = Color.Black);
        Draw();
        Assert.Single(_batcher.Batches);
        UiVertex left = _batcher.Vertices[0],
            right = _batcher.Vertices[1];
        // The panel's 340 units are 200 pixels around the middle of the window at 960. The disc is
        // 400 pixels wide, and the cut must shorten its texture range to 200 pixels as well
        // instead of squeezing the picture.
        Assert.Equal((860, 1060), (MathF.Round(left.Position.X), MathF.Round(right.Position.X)));
        Assert.Equal(200, (right.Uv.X - left.Uv.X) * 512, 0.01f);

        Add<Picture>(p => p.Texture = new Texture("a", 2, 2));
        Add<Picture>(p => p.Texture = new Texture("b", 2, 2));
        Draw();
        // Each texture of its own needs a batch of its own: one for the atlas and two for the
        // pictures.
        Assert.Equal(3, _batcher.Batches.Count);
    }

    [Fact]
    public void A_turned_widget_is_cut_at_the_panels_sides_as_well()
    {
        Panel panel = Add<Panel>(p => (p.Size, p.Clips) = (new Vector2(170, 170), true));
        Add<Box>(b => b.Size = new Vector2(200, 200), panel.Node).Node.LocalAngles = new Vector3(0, 0, 45);
        Draw();
        // The box's sides lie 100 units from the centre and the panel's corners about 120, so the
        // corners stay empty and an octagon remains. Its eight corners make six triangles, or
        // three quads.
        Assert.Equal(3, _batcher.Vertices.Length / 4);
        foreach (ref readonly UiVertex v in _batcher.Vertices)
        {
            Assert.InRange(v.Position.X, 909.9f, 1010.1f);
            Assert.InRange(v.Position.Y, 489.9f, 590.1f);
        }
    }

    [Fact]
    public void Full_pages_start_over_and_the_screen_stays_whole()
    {
        // Letters of 300 units are about 176 pixels high, so the 80 different ones below cannot
        // share a page of 512.
        Label label = Add<Label>(l => (l.FontSize, l.Text) = (300, "开火"));
        for (int i = 0; i < 40; i++)
        {
            label.Text = $"{(char)(0x4E00 + i)}{(char)(0x5E00 + i)}";
            Draw();
            // Both letters must be there even in the round in which the page starts over.
            Assert.Equal(2, _batcher.Vertices.Length / 4);
            // What lay there before would show along the letter's edge when it is turned or stretched.
            UiVertex top = _batcher.Vertices[0];
            int height = (int)MathF.Round((_batcher.Vertices[2].Uv.Y - top.Uv.Y) * _pages.PageSize);
            Assert.All(Enumerable.Range(0, height), down => Assert.Equal("00000000", _pages.At(top, right: -1, down)));
        }
    }
}
