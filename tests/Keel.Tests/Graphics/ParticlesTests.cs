/*
 * Plays particle effects for set times and looks at what a camera would be given to draw. Seen
 * passes the engine's live particles through a ParticleSelection, which orders them and thins them
 * to a coverage budget. By default each look uses a new selection; the salvo test keeps one,
 * because there the change from look to look matters.
 */
using System.Numerics;

namespace Keel.Tests.Graphics;

public sealed class ParticlesTests : IDisposable
{
    private readonly Engine _engine = new();
    private readonly Camera _camera = new Node("eye") { LocalPosition = new Vector3(0, 0, -20) }.Add<Camera>();

    public ParticlesTests() => _engine.Graphics.IsDrawn = true;

    public void Dispose() => _engine.Dispose();

    [Fact]
    public void An_effect_plays_out_and_can_be_played_again()
    {
        var effect = new Node("effect");
        Particles smoke = new Node("smoke", effect).Add<Particles>(p =>
        {
            p.Rate = 50;
            p.Duration = 0.5f;
            p.Life = new Vector2(1, 1);
            p.Speed = new Vector2(10, 10);
            p.Spread = 0;
        });
        // A rate of 50 for 0.5 s gives about 25 particles. At 0.9 s emission is over but none has
        // reached its life of 1 s.
        _engine.Play(0.9);
        Assert.False(smoke.IsPlaying);
        Assert.True(effect.HasLiveEffects());
        SeenParticle[] seen = Seen();
        Assert.InRange(seen.Length, 20, 30);
        // The oldest has flown for nearly 0.9 s at speed 10, so it is about 9 away. The camera
        // looks from Z = -20, so the farthest comes first.
        Assert.InRange(seen[0].Position.Z, 8, 9.2f);
        Assert.Equal(seen.OrderByDescending(p => p.Position.Z), seen);

        // Now at 1.7 s: the last particle was born near 0.5 s and ended near 1.5 s.
        _engine.Play(0.8);
        Assert.False(effect.HasLiveEffects());
        Assert.Equal(0, _engine.Graphics.Particles.Count);
        effect.PlayEffects();
        _engine.Play(0.1);
        Assert.True(smoke.IsPlaying && smoke.IsAlive);
    }

    [Fact]
    public void One_hidden_emitter_serves_several_places_at_once()
    {
        Particles flash = new Node("flash", active: false) { LocalPosition = Vector3.UnitY }.Add<Particles>(p =>
            (p.Burst, p.Delay) = (1, 0.2f)
        );
        flash.Emit(Pose.Identity);
        flash.Emit(new Pose(new Vector3(3, 0, 5), Quaternion.Identity, new Vector3(2)));
        // The delay of 0.2 s holds for emitted bursts too, so nothing shows yet.
        Assert.Empty(Seen());

        _engine.Play(0.3);
        // The emitter's own place (0, 1, 0) is scaled by 2 and moved by (3, 0, 5), which gives (3,
        // 2, 5). It is farther from the camera and so comes first.
        Assert.Equal([new Vector3(3, 2, 5), Vector3.UnitY], Seen().Select(p => p.Position));
    }

    [Theory]
    [InlineData(false, 0)]
    [InlineData(true, 5)]
    public void Particles_end_with_their_node_unless_they_linger(bool lingers, int left)
    {
        Particles smoke = new Node("smoke").Add<Particles>(p => (p.Burst, p.Lingers) = (5, lingers));
        _engine.Play(0.1);
        smoke.Node.Destroy();
        _engine.Play(0.1);
        Assert.Equal(left, Seen().Length);
    }

    [Fact]
    public void Thick_smoke_is_thinned_to_the_budget_and_small_sparks_stay()
    {
        new Node("smoke").Add<Particles>(p => (p.Burst, p.Size, p.Growth) = (300, new Vector2(12, 14), 1));
        new Node("sparks").Add<Particles>(p => (p.Burst, p.Size, p.Growth) = (50, new Vector2(0.2f, 0.2f), 1));
        _engine.Play(0.1);
        Assert.InRange(Seen().Sum(p => p.Coverage), 30, 100);

        SeenParticle[] seen = Seen(budget: 2);
        // Only large particles give way: coverage falls to about 2 while all 50 sparks remain.
        Assert.InRange(seen.Sum(p => p.Coverage), 1.5f, 2.5f);
        Assert.Equal(50, seen.Count(p => p.Radius < 1));
    }

    [Fact]
    public void Smoke_parts_gently_when_a_salvo_takes_up_the_budget()
    {
        const float Budget = 10;
        // Shared by every look below, so that each choice can build on the one before.
        var selection = new ParticleSelection();
        Particles old = Burst();
        float before = Covered(after: 0.1, old);
        Burst();
        // Just 0.02 s after the second burst the old smoke must still cover at least 70 % of what
        // it did.
        Assert.InRange(Covered(after: 0.02, old), before * 0.7f, before * 1.01f);
        // Looks through a further second in small steps, giving the selection time to settle near
        // the budget.
        for (int i = 0; i < 20; i++)
            Covered(after: 0.05);
        Assert.InRange(Covered(after: 0.05), Budget * 0.8f, Budget * 1.1f);

        Particles Burst() =>
            new Node("smoke").Add<Particles>(p => (p.Burst, p.Size, p.Growth, p.Life) = (200, new Vector2(9, 9), 1, new Vector2(9, 9)));

        // Advances the engine before looking, so each call is a new frame. With an emitter given,
        // only its share is summed.
        float Covered(double after, Particles? by = null)
        {
            _engine.Play(after);
            return Seen(Budget, selection)
                .Where(p => by is null || _engine.Graphics.Particles.Items[p.Index].Emitter == by)
                .Sum(p => p.Coverage);
        }
    }

    private SeenParticle[] Seen(float budget = 1000, ParticleSelection? selection = null) =>
        (selection ?? new ParticleSelection())
            .Choose(_engine.Graphics.Particles, _engine.Time.Now, _camera.View * _camera.Projection, _camera.Projection, 720, ~0u, budget)
            .ToArray();
}
