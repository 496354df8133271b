using System.Numerics;
using BenchmarkDotNet.Attributes;

namespace Keel.Bench;

/// <summary>
/// A frame of a large scene: 10,000 nodes in groups of ten, 2,000 components that move their node each frame. The bar is
/// 1 ms on one core and no allocation. The array loop does the same arithmetic without an engine.
/// </summary>
[MemoryDiagnoser]
public class FrameBench
{
    private readonly Engine _engine = new();
    private readonly Vector3[] _places = new Vector3[2000];
    private readonly List<Node> _all = [];

    public sealed class Drift : Component
    {
        public float Speed = 1;

        protected override void OnFrame() => Node.LocalPosition += new Vector3(Speed * Engine.Time.Delta, 0, 0);
    }

    [GlobalSetup]
    public void Fill()
    {
        for (int group = 0; group < 1000; group++)
        {
            var parent = new Node($"group {group}");
            _all.Add(parent);
            if (group % 5 == 0)
                parent.Add<Drift>();
            for (int i = 1; i < 10; i++)
            {
                var child = new Node($"child {i}", parent);
                _all.Add(child);
                if (i < 3 && group % 10 != 0)
                    child.Add<Drift>();
            }
        }
        _engine.Play(0.1);
    }

    [Benchmark]
    public void Frame()
    {
        _engine.Frame(1.0 / 60);
        _engine.EndFrame();
    }

    /// <summary>As a renderer does it, which asks every node for its place.</summary>
    [Benchmark]
    public Vector3 FrameAndAllPlaces()
    {
        Frame();
        Vector3 sum = default;
        foreach (Node node in _all)
            sum += node.Position;
        return sum;
    }

    [Benchmark(Baseline = true)]
    public void ArrayLoop()
    {
        for (int i = 0; i < _places.Length; i++)
            _places[i] += new Vector3(1 / 60f, 0, 0);
    }
}
