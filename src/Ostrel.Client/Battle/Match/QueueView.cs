/*
 * Fills the waiting screen from the chosen ship, its prototype and the player's data, then keeps
 * two parts of it up to date. Show writes the labels and slot grids and turns on the counter,
 * which the scheduler then runs once a second. SetBattleMatchStatistics spawns a row when a ship
 * class first appears and afterwards rewrites its number. The public node and template fields must
 * be set before either is called.
 */
using Keel;
using Orvanta.Common.proto;
using Ostrel.Client.Modes;
using Ostrel.Client.Ships;
using Ostrel.Rules.Catalogue;

namespace Ostrel.Client.Battle;

/// <summary>What a player sees while he is queued: his ship with her loadout, the time, and how many ships of each class wait.</summary>
public sealed class QueueView : Component
{
    public ShipTitle Title = null!;
    public Sprite ShipSprite = null!;
    public NamePlate PlayerName = null!;
    public Label BattleNoticeLabel = null!,
        LoadingTimeLabel = null!,
        CountTimeLabel = null!;
    public Node ShipCountsGrid = null!,
        Ratings = null!,
        Sailors = null!,
        Accessories = null!,
        Supply = null!,
        Pattern = null!;
    public TeamSeat Mate = null!;
    public Template ShipTypeCountRowProto = null!,
        Rating = null!,
        Slot = null!;

    /// <summary>
    /// Maps the sub-family id from the statistics to the number label of its row, so a later report
    /// finds that row instead of spawning a second one.
    /// </summary>
    private readonly Dictionary<long, Label> _counts = [];
    private int _waited;

    public bool IsCounting
    {
        // The scheduler itself holds the state, so there is no separate flag that could disagree
        // with it.
        get => IsScheduled(CountWaitingTime);
        set
        {
            BattleNoticeLabel.Enabled = value;
            if (value)
                Schedule(CountWaitingTime, after: 0, every: 1);
            else
                Unschedule(CountWaitingTime);
        }
    }

    /// <param name="notice">Key of what he waits for.</param>
    /// <param name="longestWait">In seconds; 0 if the others are known to be on their way.</param>
    public void Show(PlayerShip ship, ShipProto type, [NameOf("text")] string notice, long longestWait)
    {
        UserData player = UserData.Instance;
        Title.Show(type, ship);
        GameUtil.SetShipIcon(ShipSprite, type.KeyName);
        PlayerName.Show(
            player.Info?.Name ?? "",
            player.GetCurrentPlayerVipLevel(),
            GameDataManager.ShareManager.GetCurrentMeritLevel().level
        );
        BattleNoticeLabel.Key = notice;
        LoadingTimeLabel.Text = longestWait > 0 ? Localized.Text("BattleLoadingTime", longestWait) : "";
        Ratings.FillRows(
            Rating,
            ShipRating.Summary(type, ship),
            static (bar, rating) => bar.Need<ShipSynthesizedAttributeBar>().Show(rating)
        );
        // A slot whose sailor is missing from the player's list yields null, which OfType drops;
        // the sailors after it move up one place.
        PlayerSailor[] crew =
        [
            .. ship.SailorSlots.Select(slot => player.PlayerSailors.GetValueOrDefault(slot.PlayerSailorId)).OfType<PlayerSailor>(),
        ];
        FillSlots(
            Sailors,
            type.SailorStaions.Count,
            crew,
            static (slot, sailor) => slot.Part<Sprite>("Portrait").Name = sailor.Avatar ?? ""
        );
        FillSlots(Accessories, (int)type.AccessoryLimit, ship.Accessories.Select(static slot => slot.Accessory?.PiAccessoryId ?? 0));
        FillSlots(Supply, ship.ConsumeSlots.Count, ship.ConsumeSlots.Select(slot => slot.ConsumeItemId));
        FillSlots(Pattern, ship.DecorationItemId > 0 ? 1 : 0, [ship.DecorationItemId]);
        IsCounting = true;
    }

    public void SetBattleMatchStatistics(BattleMatchStatistics statistics)
    {
        foreach (Option waiting in statistics.PisfShips)
        {
            if (GameTables.Catalogue.SubFamilies.GetValueOrDefault(waiting.Id) is not { } family)
                continue;
            if (!_counts.TryGetValue(waiting.Id, out Label? count))
            {
                Node row = ShipTypeCountRowProto.Spawn(ShipCountsGrid);
                row.Part<Sprite>("Class").Name = Util.GetSeasonShipKeyname(family.KeyName)!;
                row.Part<Label>("Type").Key = family.KeyName;
                _counts[waiting.Id] = count = row.Part<Label>("Count");
            }
            count.Text = waiting.Value.ToString();
        }
    }

    /// <summary>
    /// An id of 0 stands for an empty slot and is dropped before the pairing, so the items close
    /// up: 7, 0, 9 in three slots puts 7 and 9 in the first two.
    /// </summary>
    private void FillSlots(Node group, int slots, IEnumerable<long> items) =>
        FillSlots(
            group,
            slots,
            [.. items.Where(static id => id > 0)],
            static (slot, id) =>
            {
                Node cell = slot.Child("Item")!;
                cell.Active = true;
                cell.Need<Itemicon>().Show(id);
            }
        );

    private void FillSlots<T>(Node group, int slots, T[] fitted, Action<Node, T> show)
    {
        group.Active = slots > 0;
        // The row callback does nothing because Zip does the filling and stops at the shorter
        // side: four slots with two items leave two unfilled, and items beyond the slot count are
        // not shown.
        foreach ((Node slot, T what) in group.Child("Grid")!.FillRows(Slot, Enumerable.Range(0, slots), static (_, _) => { }).Zip(fitted))
            show(slot, what);
    }

    private void CountWaitingTime()
    {
        _waited++;
        // Minutes run on past the hour: 75 gives 01:15 and 3661 gives 61:01.
        CountTimeLabel.Text = $"{_waited / 60:D2}:{_waited % 60:D2}";
    }
}
