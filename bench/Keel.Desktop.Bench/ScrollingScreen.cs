/*
 * Measures the processor's share of drawing a scrolling list, from moving the list to building the
 * draw batches. SetUp makes the atlas, the text shaper, the batcher and the whole widget tree once
 * for each value of AllInSight. Frame then shifts the list, runs the engine, turns its draw list
 * into batches and ends the frame. NoPages stands where a graphics card would take the atlas
 * pixels, so no device is needed.
 */
using System.Numerics;
using BenchmarkDotNet.Attributes;
using BenchmarkDotNet.Engines;

namespace Keel.Desktop.Bench;

/// <summary>
/// One frame of a list of 2,000 widgets that moves: a row is a frame, an icon and two texts. All that the processor does is in
/// it, up to the array that goes to the graphics card.
/// </summary>
[MemoryDiagnoser]
[SimpleJob(RunStrategy.Throughput, launchCount: 1, warmupCount: 3, iterationCount: 8)]
public class ScrollingScreen
{
    /// <summary>
    /// Each row has four widgets, so 500 rows make the 2,000.
    /// </summary>
    private const int Rows = 500;

    private readonly Engine _engine = new();
    private readonly NoPages _pages = new();
    private Node _list = null!;
    private UiBatcher _batcher = null!;
    private float _at;

    /// <summary>With all rows in sight each widget is drawn; else the panel cuts off all but a dozen rows.</summary>
    [Params(true, false)]
    public bool AllInSight { get; set; }

    [GlobalSetup]
    public void SetUp()
    {
        _engine
            .Assets.Files.AddText("a.atlas", "Row frame fill=#102030,#203040 border=#405060 radius=6 shadow=8\nIcon disc")
            .AddText("disc.svg", """<svg viewBox="0 0 64 64"><circle cx="32" cy="32" r="30" fill="#fff"/></svg>""");
        var text = new SkiaTextShaper(_engine);
        _engine.Ui.Text = text;
        _batcher = new UiBatcher(new PictureAtlas(_pages, text.Fonts), _pages);

        var root = new Node("UI Root");
        root.Add<Screen>();
        Panel panel = Add<Panel>(root, 3200, 1800, 0, 0);
        panel.Clips = true;
        _list = new Node("List", panel.Node);
        for (int i = 0; i < Rows; i++)
        {
            Vector2 at = AllInSight ? new Vector2(-1400 + i % 10 * 310, 860 - i / 10 * 35) : new Vector2(0, 800 - i * 120);
            float scale = AllInSight ? 0.28f : 1;
            Sprite row = Add<Sprite>(_list, 1000 * scale, 110 * scale, at.X, at.Y);
            // Row and Icon are the names that a.atlas declares above.
            row.Name = "Row";
            Add<Sprite>(row.Node, 64 * scale, 64 * scale, -440 * scale, 0).Name = "Icon";
            Label name = Add<Label>(row.Node, 600 * scale, 50 * scale, 0, 22 * scale),
                more = Add<Label>(row.Node, 600 * scale, 40 * scale, 0, -25 * scale);
            (name.Text, name.FontSize) = ($"Ship number {i}", 32 * scale);
            (more.Text, more.FontSize) = ("6 guns, 2 torpedo tubes", 26 * scale);
        }
        // The batches are built by Frame alone, so some frames must run before the counts below
        // are printed.
        for (int i = 0; i < 5; i++)
            Frame();
        Console.WriteLine(
            $"{_engine.Ui.DrawList.Items.Length} widgets in sight, "
                + $"{_batcher.Vertices.Length / 4} quads, {_batcher.Batches.Count} draw calls"
        );
    }

    [Benchmark]
    public int Frame()
    {
        // The offset runs 3, 6 and so on to 57, then 0, so the list has moved in every frame but
        // never drifts away.
        _at = (_at + 3) % 60;
        _list.LocalPosition = new Vector3(0, _at, 0);
        _engine.Frame(1 / 60.0);
        // Build reads the draw list of the frame just run, so it stands between Frame and
        // EndFrame.
        _batcher.Build(_engine.Ui.DrawList);
        _engine.EndFrame();
        return _batcher.Batches.Count;
    }

    /// <summary>
    /// The size is set in the callback given to Add, and the node's name is only a filler that
    /// callers may replace.
    /// </summary>
    private static T Add<T>(Node parent, float width, float height, float x, float y)
        where T : Widget, new() =>
        new Node("w", parent) { LocalPosition = new Vector3(x, y, 0) }.Add<T>(w => w.Size = new Vector2(width, height));

    /// <summary>
    /// Takes the atlas pixels and drops them, so packing and drawing glyphs still cost time but
    /// uploading does not.
    /// </summary>
    private sealed class NoPages : IAtlasPages
    {
        public int PageSize => 2048;

        public int PageCount => 4;

        public void Write(int page, int x, int y, int width, int height, ReadOnlySpan<byte> pixels) { }
    }
}
