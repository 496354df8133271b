/*
 * Shows the accessories placed for a merge, what they may yield and at what price, and sends them
 * off. MergeSet holds the placed ones, and its first fixes the quality by which Rule finds the
 * table row for the whole pane. Changes made here raise Changed, so that the owner can redraw the
 * bag as well; Refresh draws this pane alone. After a merge the set is emptied and the day's count
 * fetched again.
 */
using Keel;
using Orvanta.Common.proto;
using Ostrel.Client.Boxes;
using Ostrel.Rules.Gear;

namespace Ostrel.Client.Gear;

/// <summary>Five slots around what they may become, with the chance, the cost and what a failure leaves.</summary>
public sealed class MergeAccessoryPanel : Component
{
    public List<SlotIcon> Slots = [];
    public Sprite MergeTargetSprite = null!;
    public Label SucceedRateLabel = null!,
        Outcome = null!,
        DailyLimitLabel = null!;
    public CostList Cost = null!;
    public Node MergeButton = null!,
        FillButton = null!;

    public MergeSet Set { get; } = new();

    /// <summary>The panel itself has changed <see cref="Set"/>.</summary>
    public Signal Changed { get; } = new();

    /// <summary>
    /// Null while the slots are empty, as the quality is then -1, and also for a quality without a
    /// merge row.
    /// </summary>
    private AccessoryComposeConfig? Rule => GameTables.Accessories.Merges.GetValueOrDefault(Set.MergingQulityId);

    /// <summary>Null without a daily limit.</summary>
    private static int? MergesLeft
    {
        get
        {
            // A setting that is missing, not a number or below 1 means no limit.
            if (!int.TryParse(ClientConfig.GetValue("compose_accessory_max_count"), out int most) || most < 1)
                return null;
            PlayerInfo info = UserData.Instance.Info!;
            bool isToday =
                DateTime.TryParse(info.compose_accessory_last_time, out DateTime last) && last.Date == OnlineManager.ServerNow.Date;
            // A count from an earlier day no longer matters. With a limit of 10 and 4 merges, 6
            // are left if the last was today by the server's clock, otherwise 10.
            return Math.Max(0, most - (isToday ? info.compose_accessory_count_every_day : 0));
        }
    }

    public void Refresh()
    {
        // The server may have told that something placed is gone.
        Set.Keep(AccessoryManager.Spare);
        foreach ((int index, SlotIcon slot) in Slots.Index())
            slot.ShowAccessory(Set.Placed.ElementAtOrDefault(index));
        (MergeButton.Active, FillButton.Active) = (Set.SeatIsFull, !Set.SeatIsFull);
        // Read after Keep, which may have taken out the first accessory and with it the quality.
        AccessoryComposeConfig? rule = Rule;
        Cost.Show(rule is null ? null : [rule.Cost]);
        // The sum comes before ??, so without a rule the frame is Grade1; quality 3 gives Grade4,
        // and quality 6 stays at Grade6.
        MergeTargetSprite.Node.Need<Button>().NormalSprite = MergeTargetSprite.Name = $"Grade{Math.Min(6, rule?.Quality + 1 ?? 1)}Frame";
        SucceedRateLabel.Text = rule is null ? "" : Localized.Text("AccessorySystemLabel9", $"{Math.Round(rule.Ratio * 100)}%");
        Outcome.Text = rule is null ? Localized.Text("gear_merge_how") : Describe(rule);
        DailyLimitLabel.Text = MergesLeft is { } left ? Localized.Text("今日剩余次数:{0}", left) : "";
        DailyLimitLabel.Color = Engine.Assets.Style.Color(MergesLeft == 0 ? "danger" : "soft");
    }

    protected override void OnCreated()
    {
        foreach ((int index, SlotIcon slot) in Slots.Index())
        {
            slot.Cell.Node.Need<Button>()
                .Clicked.Add(() =>
                {
                    // Those placed behind it move up one slot. An index beyond the last placed one
                    // changes nothing.
                    Set.RemoveAt(index);
                    Changed.Raise();
                });
        }
    }

    protected override void OnHidden() => Set.Clear();

    private static string Describe(AccessoryComposeConfig rule)
    {
        string gain = Localized.Text("gear_merge_gain", Localized.Text(ItemManager.QualitieDictionary[rule.Quality + 1].Name));
        // Looked up even when the merge cannot fail, so each rule needs a FailureBack with a known
        // item.
        string back = Localized.Text(ItemManager.ItemDictionary[rule.FailureBack.Id].NameKey);
        return rule.Ratio >= 1 ? gain : $"{gain}\n{Localized.Text("gear_merge_loss", back, rule.FailureBack.Value)}";
    }

    private void OnAddAllButtonClicked()
    {
        if (Set.AddFull5MergingAccessory(AccessoryManager.Spare))
            Changed.Raise();
        else
            GameUtil.Alert("AccessorySystemLabel10", SupplyBoxContorl.CreateSupplyBoxPanel);
    }

    private void OnMergeButtonClicked()
    {
        // Without a limit MergesLeft is null, which is not equal to 0, so the merge goes on.
        if (MergesLeft == 0)
            GameUtil.Infor(Localized.Text("今日剩余次数:{0}", 0));
        else if (!Cost.CheckPurse())
            return;
        else if (Set.Placed.Any(static accessory => accessory.Level > 0))
            GameUtil.Alert("gear_merge_upgraded", Merge);
        else
            Merge();
    }

    private void Merge() => AccessoryManager.ComoposeAccessory(Set.Placed, OnMerged);

    /// <summary>The server counts the day's merges in the player's record, which it does not push.</summary>
    private void OnMerged()
    {
        Set.Clear();
        OnlineManager.ServiceConnection.RequestAsync(
            Commands.Player.GetPlayerInfo,
            counted =>
            {
                PlayerInfo info = UserData.Instance.Info!;
                // MergesLeft needs the count and its date together. Both are stored even if the
                // panel is gone, since the record outlives it.
                info.compose_accessory_count_every_day = counted.compose_accessory_count_every_day;
                info.compose_accessory_last_time = counted.compose_accessory_last_time;
                if (!IsDestroyed)
                    Refresh();
            }
        );
    }

    private void OnCenterItemClick()
    {
        if (Rule is { } rule)
            GameUtil.CreateItemBrowser()?.SetAccessorQuality(rule.Quality + 1, Localized.Text("改造奖励"));
    }
}
