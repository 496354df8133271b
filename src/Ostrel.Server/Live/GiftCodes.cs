/*
 * Checks a typed code against the table of codes, which is read once when the object is made, and
 * grants its rewards. Redeem runs its checks in a fixed order, and records the code in the
 * player's UsedCodes only when all have passed. Only ids are saved; groups are looked up in the
 * current table.
 */
using Orvanta.Common.Net;
using Orvanta.Common.proto;
using Ostrel.Server.Store;
using Ostrel.Server.World;
using static Orvanta.Common.proto.GiftCode;

namespace Ostrel.Server.Live;

/// <summary>Redeems gift codes, each once for a player.</summary>
public sealed class GiftCodes(GameWorld world)
{
    private readonly List<Code> _codes = world.Tables.Read(
        "SelectGiftCodes",
        row => new Code(
            row.GetInt("id"),
            row.GetString("keyname")!,
            row.GetString("group") ?? "",
            Util.DeserializeItems(row.GetString("rewards")),
            row.GetInt("begin_time"),
            row.GetInt("end_time")
        )
    );

    /// <summary>Nobody finds codes by trying.</summary>
    private readonly RateLimit<long> _attempts = new(burst: 10, TimeSpan.FromMinutes(1), world.Clock.Time);

    public GiftCode Redeem(Player player, string text)
    {
        // Taken before the lookup, so right codes use up the allowance as well as wrong ones.
        if (!_attempts.TryTake(player.Id))
            throw new Refusal(nameof(GiftCodeError.Failed));
        if (_codes.Find(known => known.Text.Equals(text.Trim(), StringComparison.OrdinalIgnoreCase)) is not { } code)
            throw new Refusal(nameof(GiftCodeError.InvalidCode));
        long now = world.Clock.UnixNow;
        // Begin is inclusive and End exclusive; an End of 0 leaves the code open for good.
        if (now < code.Begin || (code.End != 0 && now >= code.End))
            throw new Refusal(nameof(GiftCodeError.OutOfDate));
        List<long> used = player.Get<UsedCodes>().Ids;
        if (used.Contains(code.Id))
            throw new Refusal(nameof(GiftCodeError.PlayerAlreadyUsed));
        // One used code closes its whole group to the player. Codes with an empty group don't
        // exclude each other.
        if (code.Group.Length > 0 && _codes.Exists(other => other.Group == code.Group && used.Contains(other.Id)))
            throw new Refusal(nameof(GiftCodeError.CodeGroupUsed));
        used.Add(code.Id);
        var reply = new GiftCode();
        reply.Rewards.AddRange(world.Grants.Give(player, code.Rewards, ItemChangedReason.ReasonGiftCode));
        return reply;
    }

    [SavedAs("UsedGiftCodes")]
    private sealed class UsedCodes
    {
        public List<long> Ids { get; set; } = [];
    }

    private sealed record Code(long Id, string Text, string Group, List<PlayerItem> Rewards, long Begin, long End);
}
