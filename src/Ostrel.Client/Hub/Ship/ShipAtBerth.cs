using System.Numerics;
using Keel;

namespace Ostrel.Client.Hub;

/// <summary>Lets a ship glide up to her berth, which is where her parent is, and then ride there on the harbour's swell.</summary>
public sealed class ShipAtBerth : Component
{
    /// <summary>She comes from so many of her lengths astern, in so many seconds.</summary>
    private const float Way = 0.4f,
        Seconds = 2.8f;

    /// <summary>A ship of this length rolls by one degree; smaller ones are livelier.</summary>
    private const float Steady = 9;

    private float _time;

    public float Length { get; set; }

    protected override void OnShown()
    {
        _time = 0;
        Ride();
    }

    protected override void OnFrame()
    {
        _time += Engine.Time.Delta;
        Ride();
    }

    private void Ride()
    {
        float astern = Length * Way * (1 - Ease.Out.At(MathF.Min(_time / Seconds, 1))),
            lively = MathF.Min(Steady / Length, 1.2f);
        Node.LocalPosition = new Vector3(0, 0.015f * MathF.Sin(_time * 0.9f), -astern);
        Node.LocalAngles = new Vector3(0.15f * MathF.Sin(_time * 0.53f), 0, MathF.Sin(_time * 0.71f)) * lively;
    }
}
