/*
 * Checks that reward panels appear one at a time in the order given, and that a change of scene
 * drops the ones still waiting. Tests queue items through Give or GameUtil.ShowItemsPanel, play
 * for a moment and end the visible panel by its Ok button or by destroying its node. Give's
 * callback writes a name to _closed, which thus records the order in which panels ended.
 */
using Keel;
using Orvanta.Common.proto;
using Ostrel.Client.Tests.Data;

namespace Ostrel.Client.Tests.Hub;

public sealed class RewardQueueTests : IDisposable
{
    private readonly TestGame _game = new();
    private readonly List<string> _closed = [];

    public RewardQueueTests()
    {
        _game.Engine.Assets.Files.AddFolder(ContentFolder.Find());
        _game.Engine.Assets.AddMaker(name => SoundClip.Silence(name, 0.1f));
        // Panels looks this root up by its name and would fail without it.
        new Node(UiRoot.Name).Add<Screen>();
    }

    private Engine Engine => _game.Engine;

    private ShowItemsFormBoxControl[] Panels => [.. Engine.Scenes.Find(UiRoot.Name)!.AllBelow<ShowItemsFormBoxControl>()];

    public void Dispose() => _game.Dispose();

    [Fact]
    public void Rewards_come_one_after_the_other_however_each_panel_ends()
    {
        Give("gold", "first");
        Give("diamond", "second");
        Give("silver_crate", "third");
        Engine.Play(seconds: 1);
        Panels.Single().Node.Descendant("Ok")!.Need<Button>().Click();
        Engine.Play(seconds: 0.1);
        Assert.Equal(["first"], _closed);

        // The panel goes without a press on Ok. Its callback must run all the same, and the third
        // panel must follow.
        Panels.Single().Node.Destroy();
        Engine.Play(seconds: 0.1);
        Assert.Equal(["first", "second"], _closed);
        Assert.Single(Panels);
    }

    [Fact]
    public void Ships_are_shown_even_to_those_who_are_quick()
    {
        GameUtil.ShowItemsPanel(
            [
                new PlayerItem { Id = TestGame.ItemOf("gold").Id, Value = 1 },
                new PlayerItem { Id = TestGame.TypeOf("Hood").ShipProtoId, Value = 1 },
            ],
            ""
        );
        Engine.Play(seconds: 0.1);
        Button ok = Panels.Single().Node.Descendant("Ok")!.Need<Button>();
        // Pressed after only 0.1 seconds, Ok turns to the ship instead of closing the panel. The
        // second press closes it.
        ok.Click();
        Assert.Equal("Hood", Panels.Single().Node.GetBelow<ShipFormSupplyBoxView>()!.Picture.Name);
        ok.Click();
        Assert.Empty(Panels);
    }

    [Fact]
    public void Another_scene_begins_without_the_rewards_of_the_last()
    {
        // One panel is open and one waits when the scene changes. Since _closed ends with "other"
        // alone, neither of their callbacks has run.
        Give("gold", "first");
        Give("diamond", "second");
        Engine.Scenes.Load("EmptyScene");
        Engine.Play(seconds: 0.1);
        Give("gold", "other");
        Engine.Play(seconds: 0.1);

        Panels.Single().Node.Destroy();
        Engine.Play(seconds: 0.1);
        Assert.Equal(["other"], _closed);
        Assert.Empty(Panels);
    }

    private void Give(string item, string name) =>
        GameUtil.ShowItemsPanel([new PlayerItem { Id = TestGame.ItemOf(item).Id, Value = 5 }], "", callback: () => _closed.Add(name));
}
