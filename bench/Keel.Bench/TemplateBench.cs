/*
 * Times two ways of opening a list panel: spawning it from a template text, and building a like
 * tree node by node. Write runs once, registers the text and keeps the template. Each benchmark
 * then makes a fresh panel and hands it to PlayAndDestroy, so both pay for the same frame and the
 * same removal on one shared engine.
 */
using System.Numerics;
using System.Text;
using BenchmarkDotNet.Attributes;

namespace Keel.Bench;

/// <summary>Copies of a panel of 300 nodes with widgets, and the same made by hand. A press that opens a panel must not be felt.</summary>
[MemoryDiagnoser]
public class TemplateBench
{
    private readonly Engine _engine = new();
    private Template _panel = null!;

    public sealed class List : Component
    {
        public int Opened;

        public void OnOpen() => Opened++;
    }

    [GlobalSetup]
    public void Write()
    {
        var text = new StringBuilder("Panel List\n");
        // Each pass writes three nodes, a row with its two children, so 100 passes give 300 nodes
        // beside the panel itself.
        for (int i = 0; i < 100; i++)
            text.Append($"  Row{i} Box at=0,{i * 40} size=800,40 color=#102030\n")
                .Append($"    Name Label text=\"Row number {i}\" size=400,36 fontSize=26\n")
                .Append("    Open Box size=200,36 color=#FFB547 : Button clicked=OnOpen\n");
        _engine.Assets.Files.AddText("panel.tree", text.ToString());
        _panel = _engine.Assets.Template("panel")!;
    }

    [Benchmark]
    public void CopyTemplate() => PlayAndDestroy(_panel.Spawn());

    [Benchmark(Baseline = true)]
    public void MakeByHand()
    {
        // The panel starts inactive and is switched on after the last row, so the tree becomes
        // active as a whole.
        var panel = new Node("Panel", active: false);
        List list = panel.Add<List>();
        for (int i = 0; i < 100; i++)
        {
            var row = new Node("Row", panel) { LocalPosition = new(0, i * 40, 0) };
            row.Add<Box>(b =>
            {
                b.Size = new Vector2(800, 40);
                b.Color = Color.Black;
            });
            new Node("Name", row).Add<Label>(l =>
            {
                l.Text = "Row number 7";
                l.Size = new Vector2(400, 36);
                l.FontSize = 26;
            });
            var open = new Node("Open", row);
            open.Add<Box>(b =>
            {
                b.Size = new Vector2(200, 36);
                b.Color = Color.White;
            });
            open.Add<Button>().Clicked.Add(list.OnOpen);
        }
        panel.Active = true;
        PlayAndDestroy(panel);
    }

    /// <summary>
    /// Destroy comes before EndFrame, so the end of the frame is measured with the panel's removal
    /// already asked for.
    /// </summary>
    private void PlayAndDestroy(Node panel)
    {
        _engine.Frame(1.0 / 60);
        panel.Destroy();
        _engine.EndFrame();
    }
}
