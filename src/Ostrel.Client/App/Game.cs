using Keel;

namespace Ostrel.Client.App;

/// <summary>The game without its window: tests start it just as the program does.</summary>
public static class Game
{
    public static void Start(Engine engine)
    {
        engine.Assets.Files.AddFolder(ContentFolder.Find());
        new Node("Main thread").Add<MainThread>();
        engine.Scenes.Load("EmptyScene");
    }
}
