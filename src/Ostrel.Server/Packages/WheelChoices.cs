/*
 * Records which item a player wants from a choice crate that lies on a place of a wheel. Choose
 * checks place, wish and crate, then adds a first choice for free or lets Change replace an
 * earlier one for a price. The choices are kept as text in OptionalInfo of the box's record, and
 * PackageOffice asks for them when it draws such a place.
 */
using Orvanta.Common.proto;
using Ostrel.Rules.Shop;
using Ostrel.Server.Shop;
using Ostrel.Server.World;

namespace Ostrel.Server.Packages;

/// <summary>Keeps what players pick for the places of a wheel that hold a choice crate.</summary>
public sealed class WheelChoices(GameWorld world, PackageOffice boxes)
{
    public OpenPackageResponse Choose(Player player, SetOptionalWheelPackageRequest request)
    {
        // Missing parts become 0. Order 0 asks for element -1, which gives null and matches no
        // crate, so an incomplete request is refused.
        OptionalPackageSelectItem wish = request.OptionalPackageSelectInfo ?? new();
        (long crate, long order) = (wish.OptionalPackage?.Id ?? 0, wish.OptionalPackage?.Order ?? 0);
        bool isOnWheel = boxes.Contents.Of(request.PackageId).ElementAtOrDefault((int)order - 1)?.Id == crate;
        if (!isOnWheel || !boxes.Contents.Of(crate).Any(entry => entry.Id == wish.SelectItemId))
            throw new Refusal(Constants.InvalidItem);
        if (!WheelRules.NeedsChoice(world.Tables.Catalogue.Items[crate]))
            throw new Refusal(Constants.InvalidItem);

        OpenPackageInfo record = boxes.RecordOf(player, request.PackageId);
        List<OptionalPackageSelectItem> choices = WheelRules.ChoicesIn(record);
        if (choices.Find(choice => choice.OptionalPackage?.Order == order) is { } earlier)
            Change(player, earlier, wish.SelectItemId, request.AgreedPrice);
        else
            choices.Add(
                new OptionalPackageSelectItem
                {
                    SelectItemId = wish.SelectItemId,
                    OptionalPackage = new PlayerItem { Id = crate, Order = order },
                }
            );
        // The list is written back whole; until then neither a new choice nor a changed one is in
        // the record.
        record.OptionalInfo = Protobuf.SerializeToHexString(choices);
        return new OpenPackageResponse
        {
            Success = true,
            OpenTimes = record.OpenCount,
            PackageInfo = record,
        };
    }

    private void Change(Player player, OptionalPackageSelectItem choice, long item, long agreedPrice)
    {
        if (choice.SelectItemId == item)
            throw new Refusal(Constants.InvalidItem);
        // The price goes by the changes made before this one, so the counter is raised only after
        // paying.
        if (WheelRules.CostOfChange(world.Tables.Catalogue.Items[choice.OptionalPackage!.Id], choice.ChangeSelectTimes) is { } cost)
        {
            AgreedPrice.Check(cost.Value, agreedPrice);
            player.Items.Take(cost.Id, cost.Value, ItemChangedReason.ReasonOpenPackage, Constants.OpenBoxInsufficient);
        }
        choice.SelectItemId = item;
        choice.ChangeSelectTimes++;
    }
}
