/*
 * Plays clips written as text on a small chest and checks what they move, call and report. Spawn
 * registers the clips and a template that uses them, then builds the node tree. The engine's log
 * is redirected into a list, which catches both the chest's own message and the problems found in
 * clips.
 */
namespace Keel.Tests.Motion;

public sealed class AnimatorTests : IDisposable
{
    private readonly Engine _engine = new();
    private readonly List<string> _log = [];

    public AnimatorTests() => _engine.Log.Write = (_, text) => _log.Add(text);

    public void Dispose() => _engine.Dispose();

    public sealed class Chest : Component
    {
        /// <summary>
        /// Called by name from a clip's marks, so renaming it means changing the clip texts too.
        /// </summary>
        private void OnOpened() => Engine.Log.Info("opened");
    }

    private Node Spawn(string clips, string first)
    {
        _engine.Assets.Files.AddText("chest.clips", clips);
        _engine.Assets.Files.AddText(
            "chest.tree",
            $"""
            Chest Chest : Animator clips=chest first={first}
              Lid
              Glow Box color=#000000
            """
        );
        return _engine.Assets.Template("chest")!.Spawn();
    }

    [Fact]
    public void A_clip_moves_settings_and_calls_methods_at_its_marks()
    {
        Node chest = Spawn(
            """
            Open
              Lid at=0:0,0;1:0,100 active=0:on;1.5:off
              Glow color=0.5:#000000;1.5:#FFFFFF
              marks OnOpened=1
            Shake length=0.5 loops
              . angles=0:0,0,0;0.5:0,0,90
              marks OnOpened=0.4
            """,
            "open"
        );
        Node lid = chest.Child("Lid")!;
        _engine.Play(0.5);
        // Halfway between 0 at 0 s and 100 at 1 s.
        Assert.Equal(50, lid.LocalPosition.Y, 0.5f);
        Assert.Empty(_log);
        // At 1.02 s the mark at 1 s has passed, and the glow is about halfway from black to white.
        _engine.Play(0.52);
        Assert.Equal(["opened"], _log);
        Assert.Equal(0.5f, chest.Child("Glow")!.Need<Box>().Color.R, 0.05f);
        Animator animator = chest.Need<Animator>();
        // Open has no length, so it ends with its last key at 1.5 s.
        animator.Ended.Add(_ => animator.Play("Shake"));
        _engine.Play(0.52);
        Assert.False(lid.Active);
        Assert.Equal("Shake", animator.Playing);
        _engine.Play(1);
        // Shake repeats every 0.5 s, so another second passes its mark twice, at 0.4 and 0.9 s.
        // With the one from Open that makes three.
        Assert.Equal(["opened", "opened", "opened"], _log);
    }

    [Theory]
    [InlineData("A\n  Lidd at=0:0", "chest.tree:1: chest.clips:2: Chest has no node 'Lidd'")]
    [InlineData("A\n  Lid size=0:0", "chest.tree:1: chest.clips:2: Lid has no setting 'size'")]
    [InlineData("A\n  Glow color=0:reddish", "chest.tree:1: chest.clips:2: 'reddish' does not fit color")]
    [InlineData(
        "A\n  Lid at=5",
        "chest.tree:1: Clips: ClipSet 'chest': chest.clips:2: at needs SECONDS:VALUE, several separated by semicolons"
    )]
    public void What_is_wrong_in_a_clip_is_said_when_a_template_uses_it(string clips, string problem)
    {
        // No first clip is named: the problems must be reported without playing anything.
        Spawn(clips, "");
        Assert.Contains(problem, _log);
    }
}
