using System.Text;
using BenchmarkDotNet.Attributes;

namespace Keel.Bench;

/// <summary>Copies of a panel of 300 nodes, and the same nodes made by hand. A press that opens a panel must not be felt.</summary>
[MemoryDiagnoser]
public class TemplateBench
{
    private readonly Engine _engine = new();
    private Template _panel = null!;

    public sealed class Widget : Component
    {
        public float Width { get; set; }

        public string Text { get; set; } = "";

        public Color Color;

        public Widget? Target;

        public Signal Clicked { get; } = new();

        public void OnClick() { }
    }

    [GlobalSetup]
    public void Write()
    {
        var text = new StringBuilder("Panel Widget\n");
        for (int i = 0; i < 100; i++)
            text.Append($"  Row{i} Widget at=0,{i * 40} width=800 color=#102030\n")
                .Append($"    Label Widget text=\"Row number {i}\" width=400 target=Row{i}\n")
                .Append("    Button Widget text=Open width=200 clicked=OnClick\n");
        _engine.Assets.Files.AddText("panel.tree", text.ToString());
        _panel = _engine.Assets.Template("panel")!;
    }

    [Benchmark]
    public void CopyTemplate() => _panel.Spawn().DestroyNow();

    [Benchmark(Baseline = true)]
    public void MakeByHand()
    {
        var panel = new Node("Panel", active: false);
        panel.Add<Widget>();
        for (int i = 0; i < 100; i++)
        {
            var row = new Node("Row", panel) { LocalPosition = new(0, i * 40, 0) };
            Widget widget = row.Add<Widget>(w => { w.Width = 800; w.Color = Color.Black; });
            new Node("Label", row).Add<Widget>(w => { w.Text = "Row number"; w.Width = 400; w.Target = widget; });
            new Node("Button", row).Add<Widget>(w => { w.Text = "Open"; w.Width = 200; w.Clicked.Add(widget.OnClick); });
        }
        panel.Active = true;
        panel.DestroyNow();
    }
}
