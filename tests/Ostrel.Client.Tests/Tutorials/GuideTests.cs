using Keel;
using Orvanta.Common.proto;
using Ostrel.Client.Tutorials;
using Ostrel.Server.Tasks;
using Ostrel.Server.World;

namespace Ostrel.Client.Tests.Tutorials;

public sealed class GuideTests : IDisposable
{
    private readonly PlayedPort _port = new();

    private PlayedGame Game => _port.Game;

    private static GameGuideManager Manager => GameGuideManager.Instance!;

    public void Dispose() => _port.Dispose();

    [Fact]
    public void Every_guide_leads_from_its_trigger_to_its_save_point()
    {
        _port.SetItem("battle_experience", 5000);
        _port.SetItem("gold", 500_000);
        foreach (Node guide in Manager.Guides.Children.Where(static guide => guide.Name != "FirstBattle").ToList())
        {
            string[] points = [.. guide.Children[0].Need<GuideStep>().Chain.Select(static step => step.SavePoint).Where(static point => point.Length > 0)];
            Prepare(guide.Name);
            _port.SetItem("newbie_step", long.MaxValue & ~points.Sum(static point => GameGuideManager.Bit(GameGuideManager.SavePoints[point].order)));
            Follow(guide.Name, () => points.All(GameGuideManager.IsSavePointFinish));
            ReturnToHub();
        }
    }

    private void Prepare(string guide)
    {
        if (guide is "FirstBattleReward" or "SecondBattleReward")
            Game.OnServer(static player => player.World.Count(player, Deed.Battle));
    }

    /// <summary>Does what the guide asks for, and closes whatever comes up on the way.</summary>
    private void Follow(string guide, Func<bool> isDone) =>
        Game.PlayUntil(
            () =>
            {
                if (Manager.CurrentStep is { } step && Manager.Panel.IsOpen)
                {
                    Assert.Equal(guide, step.Node.Parent!.Name);
                    ControlPath.Find(step.ObjectPaths)!.Node.Need<Button>().Click();
                }
                return isDone();
            },
            $"the end of the guide {guide}"
        );

    private void ReturnToHub() { }
}
