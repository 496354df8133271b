using System.Numerics;
using Keel;

namespace Ostrel.Client.Battle;

/// <summary>
/// Draws the scene with a tracer and particles into a tiny picture, from above and from under water. Drivers compile a shader
/// only when it is first drawn with, which would stall the first shot and the first dive.
/// </summary>
internal sealed class ShaderWarmUp : Component
{
    protected override void OnStarted() => Run(Steps());

    private IEnumerable<Wait> Steps()
    {
        Vector3 around = Engine.Graphics.MainCamera?.Node.Position ?? Vector3.Zero;
        Node.Add<Camera>(static c => (c.IsMain, c.FieldOfView, c.Target) = (false, 150, new RenderTexture("Warm-up", 32, 32)));
        Node.Rotation = Engine.Graphics.MainCamera?.Node.Rotation ?? Quaternion.Identity;
        var sample = new Node("Sample", Node) { LocalPosition = new Vector3(0, 0, 2) };
        sample.Add<Particles>(static p =>
        {
            p.Rate = 1;
            p.Burst = 1;
            p.Follows = true;
            p.StartColor = Color.White.WithAlpha(0.01f);
        });
        sample.Add<Trail>(static t => (t.Spacing, t.StartColor, t.EndColor) = (0, Color.Clear, Color.Clear));
        // Too small for the main camera to notice.
        new Node("Heat wave", sample).Add<ShipExplodeHeatWave>(static wave => wave.StartSize = wave.MaxSize = 0.001f);
        foreach (float height in (float[])[4, 4, 4, -3, -3])
        {
            Node.Position = around with { Y = height };
            yield return Wait.Frame;
        }
        Node.Destroy();
    }
}
