/*
 * Starts the game on a test engine without a window and checks which scene is loaded after a tenth
 * of a second.
 */
using Keel;
using Ostrel.Client.App;

namespace Ostrel.Client.Tests.App;

public class GameTests
{
    [Fact]
    public void The_game_starts_without_a_window()
    {
        using var host = new TestEngine();
        Engine engine = host.Engine;
        Game.Start(engine);
        engine.Play(0.1);
        Assert.Equal("EmptyScene", engine.Scenes.Main.Name);
    }
}
