/*
 * Turns boxes into items for a player. Open checks the request, counts it against the day's limit
 * and takes the boxes; Empty then opens them one by one through ContentsOf and Draw, so that each
 * draw sees the stock the one before it left. Give passes the result to world.Grants. What the
 * methods share is the player's OpenPackageInfo of each box, with its draws, opening count,
 * rewarded level and count of the day. Peek finds it or makes a loose one; RecordOf also puts a
 * loose one into the player's list.
 */
using Orvanta.Common.proto;
using Ostrel.Rules.Catalogue;
using Ostrel.Rules.Shop;
using Ostrel.Server.Store;
using Ostrel.Server.Tasks;
using Ostrel.Server.World;

[assembly: MessageSavedAs(typeof(PackageOpenTimesResponse), "PackageOpenTimesResponse")]
[assembly: MessageSavedAs(typeof(OpenPackageResponse), "LastOpenedPackage")]

namespace Ostrel.Server.Packages;

/// <summary>Opens boxes.</summary>
public sealed class PackageOffice(GameWorld world)
{
    /// <summary>
    /// Built once from the tables; WheelChoices reads it too.
    /// </summary>
    public PackageContents Contents { get; } = new(world.Tables);

    /// <summary>The player's record of a box; an empty one, which is not saved, when he never opened it.</summary>
    public OpenPackageInfo Peek(Player player, long box) =>
        player.Get<PackageOpenTimesResponse>().OpenInfo.Find(record => record.PackageId == box) is { } saved
            // Earlier versions saved a limited box empty, and new tables can make it so.
            ? RefillIfEmpty(saved)
            : new OpenPackageInfo
            {
                PackageId = box,
                open_package_last_time = "1970-01-01 00:00:00",
                OptionalInfo = "",
            };

    /// <summary>Opens boxes that the player holds.</summary>
    public OpenPackageResponse Open(Player player, OpenPackageReq request)
    {
        // An id without contents is refused here, before the record or the player's items are
        // touched.
        Item box = BoxOf(request.ItemId);
        if (request.Count is < 1 or > PackageRules.MostAtOnce)
            throw new Refusal(Constants.OpenBoxInsufficient);
        // For one that is his already he would get far more experience than the crate is worth.
        if (box.SubFamilie.KeyName == "package_choose" && player.Ships.Exists(ship => ship.IsPermanent && ship.PiShipId == request.Data))
            throw new Refusal(Constants.ShipExist);
        OpenPackageInfo record = RecordOf(player, box.Id);
        // Throws when the day's limit would be passed, so the boxes are only taken once the count
        // is accepted.
        CountToday(record, box, request.Count);
        player.Items.Take(box.Id, request.Count, ItemChangedReason.ReasonOpenPackage, Constants.OpenBoxInsufficient);

        // Raises OpenCount by one for each box, so the reply below must be built after it.
        List<PlayerItem> contents = Empty(record, box, request.Count, request.Data, request.Nation);
        world.Count(player, GoalKind.CrateOpened, request.Count);
        var reply = new OpenPackageResponse
        {
            Success = true,
            OpenTimes = record.OpenCount,
            PackageInfo = record,
        };
        reply.Items.AddRange(Give(player, contents, request.Nation, ItemChangedReason.ReasonOpenPackage));
        // The saved reply gets a record with nothing but the box id in place of the live one, and
        // its items are replaced, so it describes the latest opening only.
        OpenPackageResponse last = player.Get<OpenPackageResponse>();
        (last.Success, last.OpenTimes, last.PackageInfo) = (true, reply.OpenTimes, new OpenPackageInfo { PackageId = box.Id });
        last.Items.Clear();
        last.Items.AddRange(reply.Items);
        return reply;
    }

    /// <summary>Gives the contents of boxes that the player never gets into his hands.</summary>
    public List<PlayerItem> Unpack(Player player, long box, long count, ItemChangedReason reason, long nation = 0)
    {
        // No boxes are taken and the day's limit is not asked, yet the record changes as in Open:
        // stock goes down and OpenCount goes up. As nothing is chosen, a choice crate is refused
        // unless it has an entry with id 0.
        Item item = BoxOf(box);
        return Give(player, Empty(RecordOf(player, box), item, count, chosen: 0, nation), nation, reason);
    }

    /// <summary>
    /// Goes through Peek, so that looking at a pool adds no record for a box never opened.
    /// </summary>
    public LotteriesConfigResponse PoolOf(Player player, long box) => Contents.PoolOf(Peek(player, box));

    /// <summary>Puts back all that was drawn from a limited box, for a price.</summary>
    public OpenPackageResponse Refill(Player player, long box)
    {
        // Peek is enough here: a record it makes afresh has no draws and is refused below, so what
        // gets cleared is a saved one.
        OpenPackageInfo record = Peek(player, box);
        if (PackageContents.RefillCost(BoxOf(box)) is not { } cost || record.Items.Count == 0)
            throw new Refusal(Constants.InvalidItem);
        player.Items.Take(cost.Id, cost.Value, ItemChangedReason.ResetRandomLimitedPackage, Constants.OpenBoxInsufficient);
        // Only the draws are forgotten. OpenCount and the count of the day go on, so a refill
        // neither repeats opening rewards nor lifts the day's limit.
        record.Items.Clear();
        return new OpenPackageResponse
        {
            Success = true,
            OpenTimes = record.OpenCount,
            PackageInfo = record,
        };
    }

    /// <summary>Pays for having opened a box so many times.</summary>
    public OpenPackageResponse RewardOpenings(Player player, long box)
    {
        OpenPackageInfo record = RecordOf(player, BoxOf(box).Id);
        // Takes all tiers reached since the last payment. With tiers at 10, 20 and 50, 25 openings
        // and a rewarded level of 0, those at 10 and 20 are paid and the level becomes 20; asking
        // again at 25 finds none and is refused.
        PackageAccumulateReward[] reached =
        [
            .. world
                .Tables.Catalogue.AccumulateRewards[world.Tables.Catalogue.AccumulatePoolOf(box)]
                .Where(tier => tier.RequireCount <= record.OpenCount && tier.RequireCount > record.AccumulateRewardedLevel),
        ];
        if (reached.Length == 0)
            throw new Refusal(Constants.InvalidItem);
        record.AccumulateRewardedLevel = reached.Max(tier => tier.RequireCount);
        var reply = new OpenPackageResponse
        {
            Success = true,
            OpenTimes = record.OpenCount,
            PackageInfo = record,
        };
        reply.Items.AddRange(
            world.Grants.Give(player, reached.SelectMany(tier => tier.Rewards), ItemChangedReason.ReceivePackageAccumalateRewards)
        );
        return reply;
    }

    /// <summary>The player's record of a box, to be changed.</summary>
    internal OpenPackageInfo RecordOf(Player player, long box)
    {
        List<OpenPackageInfo> records = player.Get<PackageOpenTimesResponse>().OpenInfo;
        // Either an entry of the list or a new one. The new one must be added, or what the caller
        // changes in it would be lost.
        OpenPackageInfo record = Peek(player, box);
        if (!records.Contains(record))
            records.Add(record);
        return record;
    }

    /// <summary>
    /// What makes an item a box is that Contents has entries for it, not its family.
    /// </summary>
    private Item BoxOf(long id) =>
        Contents.Of(id).Count > 0 ? world.Tables.Catalogue.Items[id] : throw new Refusal(Constants.ItemNotPackage);

    /// <summary>Each opening counts for what the next one can give.</summary>
    private List<PlayerItem> Empty(OpenPackageInfo record, Item box, long count, long chosen, long nation)
    {
        var contents = new List<PlayerItem>();
        // With a count of 3 and two draws a box, six entries come out and OpenCount rises by 3.
        for (long i = 0; i < count; i++)
        {
            contents.AddRange(ContentsOf(record, box, chosen, nation));
            record.OpenCount++;
        }
        return contents;
    }

    /// <summary>
    /// A choice crate gives the one entry whose id was chosen, a box without a number of draws
    /// gives all its entries, and any other gives that many draws.
    /// </summary>
    private IEnumerable<PlayerItem> ContentsOf(OpenPackageInfo record, Item box, long chosen, long nation)
    {
        IReadOnlyList<PlayerItem> contents = Contents.Of(box.Id);
        if (box.SubFamilie.KeyName == "package_choose")
            return [contents.FirstOrDefault(entry => entry.Id == chosen) ?? throw new Refusal(Constants.InvalidItem)];
        if (PackageContents.Draws(box) is not { } draws)
            return contents;
        // ToList makes the draws happen here and once. A lazy sequence would draw again, and
        // change the record again, whenever it was read.
        return Enumerable.Range(0, draws).Select(_ => Draw(record, contents, nation)).ToList();
    }

    private PlayerItem Draw(OpenPackageInfo record, IReadOnlyList<PlayerItem> contents, long nation)
    {
        // Orders count from 1, so order 3 is contents[2]. Entries that are used up or do not suit
        // the nation are out before the weights are compared.
        int[] left = Array.FindAll(Contents.InStock(record), order => PackageRules.Suits(NationOf(contents[order - 1]), nation));
        if (left.Length == 0)
            throw new Refusal(Constants.InvalidItem);
        int drawn = world.Random.Pick(left, order => Contents.WeightOf(contents[order - 1]));
        if (record.Items.Find(entry => entry.Order == drawn) is { } known)
            known.ItemOpenCount++;
        else
            record.Items.Add(
                new PackageItemInfo
                {
                    ItemId = contents[drawn - 1].Id,
                    Order = drawn,
                    ItemOpenCount = 1,
                }
            );
        // If this draw took the last piece, the box is full again for the next draw, even one of
        // the same opening. The order drawn is kept in a local, so clearing the record does not
        // touch this result.
        RefillIfEmpty(record);
        return Chosen(record, drawn, contents[drawn - 1]);
    }

    /// <summary>From a place with a choice crate comes what the player has picked; the crate itself while he has not.</summary>
    private PlayerItem Chosen(OpenPackageInfo record, int order, PlayerItem entry) =>
        WheelRules.ChoiceAt(record, order) is { } choice && choice.OptionalPackage!.Id == entry.Id
            ? Contents.Of(entry.Id).FirstOrDefault(item => item.Id == choice.SelectItemId) ?? entry
            : entry;

    /// <summary>
    /// Clears the draws alone and leaves the choices and counters. Peek calls it too, so a mere
    /// look can change a saved record.
    /// </summary>
    private OpenPackageInfo RefillIfEmpty(OpenPackageInfo record)
    {
        if (Contents.InStock(record).Length == 0)
            record.Items.Clear();
        return record;
    }

    /// <summary>
    /// The sailor's id is in extend. Items that are no sailors, and sailors the crew does not know,
    /// count as nation 0.
    /// </summary>
    private long NationOf(PlayerItem entry) =>
        world.Tables.Catalogue.Items[entry.Id] is { IsSailor: true } item ? world.Crew.Find(item.extend)?.NationId ?? 0 : 0;

    /// <summary>
    /// Grants is called entry by entry, because its overload for lists takes no nation.
    /// </summary>
    private List<PlayerItem> Give(Player player, IReadOnlyCollection<PlayerItem> contents, long nation, ItemChangedReason reason) =>
        [.. contents.Select(entry => world.Grants.Give(player, entry, reason, nation))];

    private void CountToday(OpenPackageInfo record, Item box, long count)
    {
        DateTime now = world.Clock.Now;
        long today = PackageRules.OpenedToday(record, now) + count;
        // A missing, zero or negative attribute means no limit. With a limit of 10 and 8 opened
        // today, 2 more are accepted and 3 are refused.
        if ((long?)(double?)box.Attributes["max_count_every_day"] is > 0 and { } most && today > most)
            throw new Refusal(Constants.ErrorLimitOnEveryDay);
        // Reached only when the limit holds, so a refused opening leaves count and time as they
        // were.
        record.count_every_day = (int)today;
        record.open_package_last_time = Util.FullFormat(now, ms: false);
    }
}
