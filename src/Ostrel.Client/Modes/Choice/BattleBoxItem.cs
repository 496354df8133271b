/*
 * Draws a row of crates with the progress towards each and, apart from it, the crate to open next.
 * Refresh rebuilds all this whenever the component is shown or the boxes change, and leaves _index
 * and canGet behind for ClickBox. ClickBox sends that index to the server and shows the items of
 * the reply.
 */
using Keel;
using Orvanta.Common.proto;
using Ostrel.Client.Hub;
using Ostrel.Client.Ships;

namespace Ostrel.Client.Modes;

/// <summary>The crates that the experience of a day's battles earns: how far the player has come, and the next one to open.</summary>
public sealed class BattleBoxItem : Component
{
    private long _index;

    public Sprite Icon = null!;
    public Label Experience = null!,
        Hint = null!;
    public Node Effect = null!,
        Stages = null!;
    public Template Stage = null!;

    public bool canGet { get; private set; }

    private static MainSceneData Hub => MainSceneData.Instance;

    public void ClickBox()
    {
        // Relies on the last Refresh; until a crate is earned, a click does nothing.
        if (!canGet)
            return;
        Commands.Player.OpenBattleBox.Ask(
            new ProtoInt64 { Value = _index },
            static reply => GameUtil.ShowItemsPanel(reply.Items, "战斗宝箱"),
            textPrefix: "PackageError:"
        );
    }

    protected override void OnCreated() => this.Observe(PlayerTopics.BattleBoxesChanged, Refresh);

    protected override void OnShown() => Refresh();

    private static void ShowStage(Node stage, BattleBoxPrototype box)
    {
        float progress = Hub.GetCurrentProgress((int)box.Index);
        stage.Part<ProgressBar>("Bar").Value = progress;
        stage.Part<Label>("Needed").Text = GameUtil.ConvertToString(Hub.GetTotalExp((int)box.Index));
        bool isOpened = MainSceneData.IsOpened(box);
        stage.Child("Opened")!.Active = isOpened;
        // Opened crates stay in the row, faded to 0.35. An item missing from the catalogue gives
        // an empty icon name instead of failing.
        Sprite crate = stage.Part<Sprite>("Crate");
        (crate.Name, crate.Alpha) = (ItemManager.GetItemProto(box.Id)?.Icon ?? "", isOpened ? 0.35f : 1);
    }

    private void Refresh()
    {
        IReadOnlyList<BattleBoxPrototype> boxes = Hub.BattleBoxes;
        long earned = UserData.Instance.PlayerDayPvpInfo?.DayBattleExp ?? 0;
        // Capped at the total for the number of boxes: if that is 3000, a day with 3500 still
        // shows 3000. Without day info the player counts as having earned 0.
        Experience.Text = GameUtil.ConvertToString(Math.Min(earned, Hub.GetTotalExp(boxes.Count)));
        Stages.FillRows(Stage, boxes, ShowStage);
        BattleBoxPrototype? next = Hub.NextBattleBox;
        // When no box is next, the last one stays on display with the hint "boxes_done". With no
        // boxes at all, or no item for the box, the method ends here and the index, canGet and
        // hint keep their earlier values.
        if ((next ?? boxes.LastOrDefault()) is not { } shown || ItemManager.GetItemProto(shown.Id) is not { } item)
            return;
        _index = shown.Index;
        Effect.Active = canGet = Hub.IsNextBoxEarned;
        (Icon.Name, Icon.Alpha) = (item.Icon, canGet ? 1 : 0.55f);
        Icon.Node.GetAbove<TipsShowInfo>()!.item = item;
        Hint.Key =
            canGet ? "boxes_ready"
            : next is null ? "boxes_done"
            : "boxes_hint";
    }
}
