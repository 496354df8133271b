/*
 * Checks how scenes replace, join and outlive each other. The constructor writes three small
 * scenes as text into the engine's files and sends load events, unload events and component
 * messages to one log, whose order the tests compare. A load is only a request until a frame is
 * played, so each test calls Play before it looks at the result.
 */
namespace Keel.Tests.Scenes;

public sealed class SceneTests : IDisposable
{
    private readonly Engine _engine = new();
    private readonly List<string> _log = [];

    public SceneTests()
    {
        _engine.Log.Write = (_, text) => _log.Add(text);
        _engine.Scenes.SceneLoaded.Add(s => _log.Add($"{s.Name} loaded"));
        _engine.Scenes.SceneUnloaded.Add(s => _log.Add($"{s.Name} unloaded"));
        Add("Start", "Here Speaker : Manager");
        // The friend named here stands on a later line and is off, so the reference has to be
        // resolved after the whole scene is read, and must reach inactive nodes too.
        Add("Hub", "Bar Speaker friend=Menu\nMenu Speaker off\nBoss Manager");
        Add("Sea", "Water Speaker");
    }

    public void Dispose() => _engine.Dispose();

    private void Add(string name, string text) => _engine.Assets.Files.AddText($"scenes/{name}.tree", text);

    public sealed class Speaker : Component
    {
        public Speaker? Friend;

        protected override void OnCreated() => Engine.Log.Info($"{Node.Name} created");

        protected override void OnDestroyed() => Engine.Log.Info($"{Node.Name} destroyed");
    }

    /// <summary>
    /// Both Start and Hub hold a Manager. The one from Start moves out of its scene when created
    /// and is still there when Hub arrives, so Boss does not stay.
    /// </summary>
    [Single]
    public sealed class Manager : Component
    {
        protected override void OnCreated() => Node.KeepAcrossScenes();
    }

    [Fact]
    public void A_scene_takes_the_place_of_the_others_when_the_frame_ends()
    {
        // The file is called Start, so names are matched without regard to case, while Main.Name
        // keeps the spelling of the file.
        _engine.Scenes.Load("start");
        Assert.Null(_engine.Scenes.Find("Here"));
        _engine.Play(0.01);
        Manager first = _engine.Singles.Get<Manager>()!;
        Assert.Equal("Start", _engine.Scenes.Main.Name);

        _log.Clear();
        SceneLoad load = _engine.Scenes.Load("hub");
        SceneLoad sea = _engine.Scenes.Load("sea", added: true);
        _engine.Play(0.01);
        // Nothing is logged for the destruction of Here, because its Manager has kept it. Menu is
        // missing as well: it is off and so was not created.
        Assert.Equal(["Start unloaded", "Bar created", "Hub loaded", "Water created", "Sea loaded"], _log);
        Assert.True(load.IsDone && !load.HasFailed);
        Assert.Equal("Menu", _engine.Scenes.Find("Bar")!.Need<Speaker>().Friend!.Node.Name);
        Assert.Null(_engine.Scenes.Find("Menu"));
        Assert.Same(first, _engine.Singles.Get<Manager>());
        Assert.Null(_engine.Scenes.Find("Boss"));
        Assert.True(_engine.Scenes.Find("Here").Exists());

        _log.Clear();
        _engine.Scenes.Unload(sea.Scene!);
        _engine.Play(0.01);
        Assert.Equal(["Water destroyed", "Sea unloaded"], _log);
    }

    [Fact]
    public void A_failed_load_leaves_the_old_scene()
    {
        _engine.Scenes.Load("sea");
        _engine.Play(0.01);
        SceneLoad load = _engine.Scenes.Load("nowhere");
        _engine.Play(0.01);
        Assert.True(load.HasFailed);
        Assert.Contains("There is no scene 'nowhere'", _log);
        Assert.True(_engine.Scenes.Find("Water").Exists());
    }

    [Fact]
    public void A_gradual_load_shows_progress_while_the_old_scene_runs()
    {
        _engine.Scenes.Load("sea");
        _engine.Play(0.01);
        SceneLoad load = _engine.Scenes.LoadGradually("hub");
        float before = 0;
        int frames = 0;
        // The limit of 100 only keeps a load that never ends from hanging the test. Progress has
        // to grow in each frame, and the old scene has to be the main one before each of them, the
        // last included.
        for (; !load.IsDone && frames < 100; frames++)
        {
            Assert.Equal("Sea", _engine.Scenes.Main.Name);
            _engine.Play(0.01);
            Assert.True(load.Progress > before);
            before = load.Progress;
        }
        Assert.InRange(frames, 5, 20);
        Assert.Equal("Hub", _engine.Scenes.Main.Name);
    }
}
