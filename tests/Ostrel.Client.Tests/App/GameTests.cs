using Keel;
using Ostrel.Client.App;

namespace Ostrel.Client.Tests.App;

public class GameTests
{
    [Fact]
    public void The_game_starts_without_a_window()
    {
        using var engine = new Engine();
        var problems = new List<string>();
        engine.Log.Write = (level, text) =>
        {
            if (level != LogLevel.Info)
                problems.Add(text);
        };
        Game.Start(engine);
        engine.Play(0.1);
        Assert.Empty(problems);
        Assert.Equal("EmptyScene", engine.Scenes.Main.Name);
    }
}
