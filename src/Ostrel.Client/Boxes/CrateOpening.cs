using System.Numerics;
using Keel;
using Orvanta.Common.proto;
using Ostrel.Rules.Catalogue;

namespace Ostrel.Client.Boxes;

/// <summary>
/// A crate rattles and bursts, and its light takes the colour of the best thing in it. This is only a show: the player already
/// owns the contents, and may click it away.
/// </summary>
public sealed class CrateOpening : Component
{
    private const string Source = "商城抽奖获得";
    private const int Knocks = 3;
    private const float KnockSeconds = 0.36f,
        BurstSeconds = 0.45f;

    public Sprite Crate = null!;
    public Label Title = null!;

    /// <summary>What takes on the colour of the contents.</summary>
    public List<Widget> Lights = [];
    public SparkBurst Burst = null!;

    /// <summary>Queues the opening and then what came of it.</summary>
    /// <param name="seen">Runs when the player has closed that.</param>
    public static void Present(Item crate, IEnumerable<PlayerItem> contents, Action seen)
    {
        List<PlayerItem> items = contents.Merge();
        PromptQueue
            .OfScene()
            .Add(() =>
            {
                CrateOpening? opening = UiRoot.Open<CrateOpening>("CrateOpening");
                opening?.Play(crate, items);
                return opening;
            });
        ShowContents(items, Source, seen);
    }

    /// <summary>Shows what was drawn: gold first, the rest after it.</summary>
    /// <param name="source">Where it comes from, for statistics.</param>
    /// <param name="seen">Runs when the player has closed the last panel.</param>
    public static void ShowContents(IEnumerable<PlayerItem> contents, string source, Action seen)
    {
        List<PlayerItem> items = contents.Merge(),
            others = items.FindAll(item => item.Id != ItemId.Gold);
        GameUtil.ShowItemsPanel(items.FindAll(item => item.Id == ItemId.Gold), source, callback: others.Count == 0 ? seen : null);
        GameUtil.ShowItemsPanel(others, source, callback: seen);
    }

    private void Play(Item crate, List<PlayerItem> items)
    {
        (Crate.Name, Title.Key) = (crate.Icon, crate.NameKey);
        Item? best = items.Select(item => ItemManager.GetItemProto(item.Id)).MaxBy(item => (item?.IsShip, item?.QualityId));
        Run(Steps(best is { IsShip: true } ? Engine.Assets.Style.Color("accent") : QualityStyle.ColorOf(best?.Qualitie)));
    }

    private IEnumerable<Wait> Steps(Color prize)
    {
        yield return Wait.Seconds(0.25f);
        for (int knock = 1; knock <= Knocks; knock++)
        {
            float tilt = (knock % 2 == 0 ? -5 : 5) * knock;
            Crate.Node.Need<TweenRotation>().Go(new Vector3(0, 0, tilt), Vector3.Zero, KnockSeconds);
            Crate.Node.Need<TweenScale>().Go(new Vector3(1 + (0.1f * knock), 1 + (0.1f * knock), 1), KnockSeconds / 2);
            Engine.Sound.Play("CrateKnock", new SoundOptions { Pitch = 0.85f + (0.15f * knock) });
            foreach (Widget light in Lights)
                light.Color = Color.Mix(light.Color, prize, (float)knock / Knocks);
            yield return Wait.Seconds(KnockSeconds);
        }
        Engine.Sound.Play("CrateBurst");
        Burst.Play(prize);
        Crate.Node.Need<TweenScale>().Go(new Vector3(2.2f, 2.2f, 1), BurstSeconds / 2);
        Crate.Node.GetOrAdd<TweenAlpha>().Go(0, BurstSeconds / 2);
        yield return Wait.Seconds(BurstSeconds);
        Node.Destroy();
    }

    private void Skip() => Node.Destroy();
}
