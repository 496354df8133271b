using System.Numerics;

namespace Keel.Tests.Graphics;

public sealed class ParticlesTests : IDisposable
{
    private readonly Engine _engine = new();

    public void Dispose() => _engine.Dispose();

    [Fact]
    public void An_effect_plays_out_and_can_be_played_again()
    {
        var effect = new Node("effect");
        Particles smoke = new Node("smoke", effect).Add<Particles>(p =>
        {
            (p.Rate, p.Duration, p.Life, p.Speed, p.Most) = (50, 0.5f, new Vector2(1, 1), new Vector2(10, 10), 40);
            p.Spread = 0;
        });
        _engine.Play(0.9);
        Assert.False(smoke.IsPlaying);
        Assert.True(effect.HasLiveEffects());
        Mesh mesh = smoke.MeshToDraw!;
        Assert.InRange(mesh.Used / 6, 20, 30);
        Assert.InRange(mesh.Bounds.Max.Z, 8, 9.2f);

        _engine.Play(0.8);
        Assert.False(effect.HasLiveEffects());
        effect.PlayEffects();
        _engine.Play(0.1);
        Assert.True(smoke.IsPlaying && smoke.IsAlive);
    }
}
