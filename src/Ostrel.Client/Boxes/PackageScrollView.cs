/*
 * Fills a grid with what a crate holds, in one of two ways. A crate without pools is listed from
 * the shop tables through the item filter, and a click may choose an entry. A crate with pools
 * asks the server for each pool and, if it is count-limited, for the player's record, and the grid
 * is drawn again as each reply arrives. Both ways start in Begin, which sets the state that the
 * drawing methods read, so a crate must be shown before ShowFor, a forced reset or a reconnection
 * can work. A choice leaves this class only as an announcement of BoxTopics.SelectItem.
 */
using Keel;
using Orvanta.Common.proto;
using Ostrel.Client.Gear;
using Ostrel.Client.Shop;
using Ostrel.Rules.Catalogue;
using Ostrel.Rules.Shop;

namespace Ostrel.Client.Boxes;

/// <summary>Lists what a crate holds: all that it gives, the items to choose from, or its pools with their chances and stock.</summary>
public sealed class PackageScrollView : Component
{
    private Item _crate = null!;

    /// <summary>The replies so far. A new display replaces the list, so that late replies to the last one are ignored.</summary>
    private List<(long Id, LotteriesConfigResponse Pool)> _pools = [];
    /// <summary>
    /// Null until the server's reply, and asked for only if the crate is count-limited. While it is
    /// null, no entry shows a stock or counts as gone, and the reset button and the countdown stay
    /// hidden.
    /// </summary>
    private OpenPackageInfo? _record;
    /// <summary>
    /// 0 until a nation is chosen. Begin leaves it alone, so the choice still holds when the crate
    /// is shown again after a forced reset.
    /// </summary>
    private long _nation;
    private bool _canChoose;
    private long? _chosen;

    public Label Heading = null!;
    public Node Grid = null!;
    public GameItemFilter Filter = null!;

    /// <summary>A <see cref="PackageEntry"/>.</summary>
    public Template Entry = null!;
    public CountDownLabel TimeResetLabel = null!;
    public Node ForceResetButton = null!;

    private IReadOnlyList<ItemDetail> Offered => _crate.IsChooseOne ? ShopTables.ChoicesIn(_crate.Id) : ShopTables.ContentsOf(_crate.Id);

    /// <summary>
    /// The first cost found in the pools that have arrived, so it is null at first and can appear
    /// with a later reply.
    /// </summary>
    private PlayerItem? ResetCost => _pools.SelectMany(entry => entry.Pool.ForceResetCost).FirstOrDefault();

    /// <param name="isHeld">Only a crate that the player holds lets him choose.</param>
    public void Show(Item crate, bool isHeld)
    {
        Begin(crate, canChoose: isHeld && crate.IsChooseOne, chosen: null);
        if (crate.Pools.Any())
            DisplayPools();
        else
            OnItemFilterChanged();
    }

    /// <summary>Lets the player choose, without choosing for him.</summary>
    /// <param name="earlier">What he chose before.</param>
    public void DisplayOptionalPackageItems(Item package, long? earlier)
    {
        Begin(package, canChoose: true, earlier);
        // Goes past OnItemFilterChanged, which would choose and announce the first item if the
        // earlier choice is missing.
        DisplayContents();
    }

    /// <summary>Leaves out the sailors of other nations.</summary>
    public void ShowFor(ShipNation nation)
    {
        // Draws only from the pools that have arrived; those still on their way are drawn with
        // this nation when they come.
        _nation = nation.Id;
        DrawPools();
    }

    public void RequestResetLimitedPackage() =>
        Commands.Player.ResetRandomLimitedPackage.Ask(
            _crate.Id,
            _ =>
            {
                GameUtil.Infor("LocalizeString319");
                // The view may be closed before the reply. If it is still there, Show drops the
                // old pools and record and asks for both again, since the reset has changed them.
                if (!IsDestroyed)
                    Show(_crate, isHeld: false);
            }
        );

    private void DisplayContents()
    {
        // Emptiness is tested first, because a crate to choose from can also have nothing to
        // offer.
        Heading.Key =
            Offered.Count == 0 ? "crate_gives_nothing"
            : _crate.IsChooseOne ? "crate_gives_chosen"
            : "crate_gives_all";
        Grid.FillRows(
            Entry,
            Filter.GetResult(Offered),
            (cell, content) =>
            {
                PackageEntry entry = cell.Need<PackageEntry>();
                entry.Show(
                    content.ToItem(),
                    note: ItemManager.GetItemProto(content.Id) is { IsComponent: true } part ? part.ShipNames : ""
                );
                entry.Select.Active = content.Id == _chosen;
                if (_canChoose)
                    entry.Clicked.Set(() => Choose(content.Id));
            }
        );
    }

    /// <summary>A choice that the filter hides gives way to the first item shown, so that nobody takes what he cannot see.</summary>
    private void OnItemFilterChanged()
    {
        DisplayContents();
        List<ItemDetail> shown = [.. Filter.GetResult(Offered)];
        // With no choice yet nothing matches either, so a held crate chooses and announces its
        // first item as soon as it is shown. If items 11, 12 and 13 are listed and 12 is chosen, a
        // filter that leaves 11 and 13 moves the choice to 11. An empty list leaves the choice as
        // it was.
        if (_canChoose && shown is [var first, ..] && !shown.Exists(content => content.Id == _chosen))
            Choose(first.Id);
    }

    private void Choose(long itemId)
    {
        _chosen = itemId;
        // Switches the marks on the cells that are there, so a click does not fill the grid anew.
        foreach (PackageEntry entry in Grid.AllBelow<PackageEntry>())
            entry.Select.Active = entry.ItemId == itemId;
        NotificationCenter.DefaultCenter.Announce(BoxTopics.SelectItem, itemId);
    }

    private void Begin(Item crate, bool canChoose, long? chosen)
    {
        _crate = crate;
        _pools = [];
        _record = null;
        _canChoose = canChoose;
        _chosen = chosen;
        ForceResetButton.Active = TimeResetLabel.Node.Active = false;
        Filter.RefreshUI(crate.IsChooseOne ? crate : null);
    }

    /// <summary>Something may have been drawn or refilled meanwhile.</summary>
    private void OnServiceConnect()
    {
        // Contents without pools come from the shop tables, so there is nothing to ask for again.
        if (!_crate.Pools.Any())
            return;
        // Only the pools are dropped. The record stays until its own reply replaces it, so pools
        // that arrive sooner are drawn with the earlier counts.
        _pools = [];
        DisplayPools();
    }

    private void DisplayPools()
    {
        Heading.Key = "crate_gives_drawn";
        // The callbacks hold on to this list, and Take compares it with the field by reference. If
        // crate B is shown while replies for crate A are on their way, the field holds another
        // list and they are dropped.
        List<(long Id, LotteriesConfigResponse Pool)> pools = _pools;
        if (_crate.IsCountLimited)
        {
            // The record is stored within Take, so a late reply does not reach UserData either.
            Commands.Player.GetTargetPackageOpenTimes.Read(
                _crate.Id,
                record => Take(() => UserData.Instance.SetOpenPackageTimes(_record = record))
            );
        }
        // Replies may come in any order, and each one redraws the grid: three pools and a record
        // fill it four times.
        foreach (long id in _crate.Pools)
            Commands.Player.GetPackageLotteryConfig.Read(id, pool => Take(() => pools.Add((id, pool))));

        void Take(Action store)
        {
            if (IsDestroyed || pools != _pools)
                return;
            store();
            DrawPools();
        }
    }

    /// <summary>
    /// Runs again after each reply and each choice of nation, and works everything out from the
    /// fields, so it must cope with pools or a record that are still missing. The chance of an
    /// entry is its weight over the sum of its own pool, counted after entries of other nations are
    /// left out. With weights 30, 50 and 20, the first has 30/100; if the nation rules out the
    /// last, it has 30/80.
    /// </summary>
    private void DrawPools()
    {
        // Where the chances depend on a nation, there are none to show until it is chosen.
        bool awaitsNation = _nation == 0 && ShopTables.ContentsOf(_crate.Id).Any(entry => ShopTables.NationOfSailor(entry.Id) != 0);
        IEnumerable<(PackageItemInfo Config, PlayerItem Offer, float Chance)> entries =
            from (long Id, LotteriesConfigResponse Pool) drawn in _pools
            let offered = drawn.Pool.Items.FindAll(entry =>
                PackageRules.Suits(ShopTables.NationOfSailor(entry.BaseConfig!.ItemId), _nation)
            )
            let sum = offered.Sum(entry => entry.BaseConfig!.Weight)
            from entry in offered
            select (Config: entry.BaseConfig!, Offer: ShopTables.OfferOf(drawn.Id, entry), Chance: entry.BaseConfig!.Weight / sum);
        Grid.FillRows(
            Entry,
            entries,
            (cell, entry) =>
            {
                // An entry that may be drawn 5 times and was drawn 3 times has 2 left; after 5 it
                // has 0 and is shown as gone. Without a record this is null, and null < 1 is
                // false, so nothing is marked as gone.
                long? left = _record is null ? null : entry.Config.ItemOpenCount - PackageRules.Drawn(_record, entry.Config.Order);
                var notes = new List<string>();
                if (!awaitsNation && Crates.PercentOf(entry.Chance) is { Length: > 0 } percent)
                    notes.Add($"{percent}%");
                if (left is not null)
                    notes.Add(Localized.Text("crate_left", left));
                cell.Need<PackageEntry>().Show(entry.Offer, string.Join(" · ", notes), isGone: left < 1);
            }
        );
        // Comes after the heading set in DisplayPools and replaces it only if there is a number of
        // openings to tell.
        TellBest();
        // Needs a price from some pool and a record with items in it, so the button can appear
        // only once both replies are in.
        ForceResetButton.Active = ResetCost is not null && _record is { Items.Count: > 0 };
        TimeResetLabel.Node.Active = _record is { NextRefreshAt: > 0 };
        if (_record is { NextRefreshAt: > 0 })
            TimeResetLabel.CountTo(_record.NextRefreshAt);
    }

    private void TellBest()
    {
        if (PackageRules.OpeningsToBest(_crate, UserData.Instance.GetOpenTimes(_crate.Id)) is not { } left)
            return;
        ILookup<long, Item> byQuality = ShopTables
            .ContentsOf(_crate.Id)
            .Select(static content => ItemManager.ItemDictionary[content.Id])
            .ToLookup(static item => item.QualityId);
        // Takes the group with the highest quality: of items with qualities 3, 5 and 5, the two
        // with 5 are named, joined by a slash.
        IEnumerable<string> best = byQuality[byQuality.Max(static quality => quality.Key)]
            .Select(static item => Localized.Text(item.NameKey));
        Heading.Text = Localized.Text(left == 1 ? "crate_certain_now" : "crate_certain", string.Join(" / ", best), left);
    }

    private void OnForceReset()
    {
        // Stops here if no pool has named a price or the player cannot pay it. Otherwise the
        // request is sent only from the confirmation panel.
        if (ResetCost is not { } cost || !GameUtil.CheckCurrencyEnough(cost))
            return;
        GameUtil
            .LoadGoodsBuyComfrimPanel()
            ?.ComfirmBuyTip(
                new ShopGoodCostItem(cost.Id, cost.Value),
                Localized.Text("重置后所有已获得的奖励将可重新抽取"),
                RequestResetLimitedPackage,
                Localized.Text("重置确认")
            );
    }
}
