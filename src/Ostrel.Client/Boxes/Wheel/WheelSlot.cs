using Keel;
using Orvanta.Common.proto;
using Ostrel.Client.Shop;
using Ostrel.Rules.Shop;

namespace Ostrel.Client.Boxes;

/// <summary>One place of the wheel: what it gives, how likely that is, and how often it still can.</summary>
public sealed class WheelSlot : Component
{
    public Itemicon Item = null!;
    public Label Note = null!;

    /// <summary>The light that runs round the wheel.</summary>
    public Node Flash = null!;

    /// <summary>Marks the wheel's best prizes.</summary>
    public Node RewardMark = null!;

    /// <summary>Nothing is left of it until the wheel is refilled.</summary>
    public Node BlackMask = null!;

    /// <summary>The player can change what lies here.</summary>
    public Node Change = null!;

    private LotteriesConfigItem _entry = null!;
    private long _amount;

    /// <summary>What the player has picked for this place, if that is up to him.</summary>
    public OptionalPackageSelectItem? Choice { get; private set; }

    /// <summary>He has to pick it before he can draw.</summary>
    public bool AwaitsChoice { get; private set; }

    /// <summary>What he would get.</summary>
    public long ItemId { get; private set; }

    public long Order => _entry.BaseConfig!.Order;

    /// <summary>What lies here by the tables: the item itself, or the crate that he picks from.</summary>
    public long CrateId => _entry.BaseConfig!.ItemId;

    /// <param name="record">The player's record of the wheel.</param>
    public void Show(LotteriesConfigItem entry, OpenPackageInfo record, bool isLimited)
    {
        _entry = entry;
        PackageItemInfo place = entry.BaseConfig!;
        bool isChoice = GameUtil.IsPakcgeNeedSelect(place.ItemId);
        Choice = isChoice ? WheelRules.ChoiceAt(record, place.Order) : null;
        AwaitsChoice = isChoice && Choice is null;
        PlayerItem offer =
            ShopTables.ContentsOf(place.ItemId).FirstOrDefault(content => content.Id == Choice?.SelectItemId)?.ToItem()
            ?? ShopTables.OfferOf(record.PackageId, entry);
        (ItemId, _amount) = (offer.Id, offer.Value);
        Item.Show(offer);

        long left = place.ItemOpenCount - PackageRules.Drawn(record, place.Order);
        BlackMask.Active = isLimited && left < 1;
        RewardMark.Active = place.RewardMark == 1;
        Change.Active = isChoice;
        List<string> notes = [];
        if (Crates.PercentOf(place.Weight) is { Length: > 0 } percent)
            notes.Add($"{percent}%");
        if (isLimited)
            notes.Add(Localized.Text("crate_left", left));
        Note.Text = AwaitsChoice ? Localized.Text("wheel_choose") : string.Join(" · ", notes);
    }

    public bool Gives(PlayerItem item) => item.Id == ItemId && item.Value == _amount;
}
