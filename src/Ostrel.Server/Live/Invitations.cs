/*
 * Gives each of a player's accounts an invite code, and lets a player name an inviter once. A code
 * carries its owner's id, so Accept finds the inviter by decoding it through OwnerOf and Find
 * rather than by searching all players. Prepare has to run before a player's code can be accepted,
 * since Find compares with the codes stored in the accounts. The code a player used is kept in his
 * Invitation, and an empty one means that he may still accept.
 */
using System.Globalization;
using System.Security.Cryptography;
using Orvanta.Common.Net;
using Orvanta.Common.proto;
using Ostrel.Server.Store;
using Ostrel.Server.Tasks;
using Ostrel.Server.World;

namespace Ostrel.Server.Live;

/// <summary>Rewards players who bring others: each player has a code, and can name one player who invited him.</summary>
public sealed class Invitations(GameWorld world)
{
    /// <summary>Behind the player's id, so that no code can be worked out from a name.</summary>
    private const int SecretDigits = 4;

    private readonly RateLimit<long> _attempts = new(burst: 10, TimeSpan.FromMinutes(1), world.Clock.Time);

    /// <summary>Makes sure that the player's code leads back to him.</summary>
    public void Prepare(Player player)
    {
        // A code that already decodes to this player is kept, so codes handed out earlier go on
        // working.
        foreach (PlayerAccount account in player.Get<PlayerAccounts>().Accounts.Where(account => OwnerOf(account.InviteCode) != player.Id))
            account.InviteCode = $"{player.Id:X}{Convert.ToHexString(RandomNumberGenerator.GetBytes(SecretDigits / 2))}";
    }

    /// <summary>The code that the player has used; empty for none.</summary>
    public string UsedBy(Player player) => player.Get<Invitation>().Code;

    public InviteCodeResponse Accept(Player player, string? text)
    {
        // Codes are made with upper-case hex digits and compared exactly, so typed text is brought
        // to that form.
        string code = text?.Trim().ToUpperInvariant() ?? "";
        if (!_attempts.TryTake(player.Id) || Find(player.Transaction, code) is not { } inviter)
            throw new Refusal(Constants.InviteCodeInvalid);
        if (inviter.Id == player.Id)
            throw new Refusal(Constants.InviteCodeSelf);
        if (UsedBy(player).Length > 0)
            throw new Refusal(Constants.InviteCodeUsed);
        // Looked up before anything is stored: with no such event the player keeps his one chance.
        Activity invitation =
            world.Get<ActivityOffice>().Events.Find(activity => activity.ShowTemplate == ActivityShowTemplate.InviteCodeTemplate)
            ?? throw new Refusal(Constants.InviteCodeRunOut);
        player.Get<Invitation>().Code = code;
        world.Count(inviter, GoalKind.Invitation);
        var reply = new InviteCodeResponse { Success = true };
        reply.ShowItems.AddRange(world.Grants.Give(player, invitation.Levels[0].Rewards, ItemChangedReason.ReasonInviteCode));
        return reply;
    }

    /// <summary>
    /// The id only leads to the player; the whole code must match, or the digits behind the id
    /// would count for nothing.
    /// </summary>
    private static Player? Find(Transaction transaction, string code) =>
        OwnerOf(code) is { } id
        && transaction.Find(id) is { } owner
        && owner.Get<PlayerAccounts>().Accounts.Exists(account => account.InviteCode == code)
            ? owner
            : null;

    /// <summary>
    /// Player 255 may have "FF1A2B": the last four characters are cut off, and "FF" gives 255. Null
    /// for text of four characters or fewer, or without a hex number in front.
    /// </summary>
    private static long? OwnerOf(string? code) =>
        code?.Length > SecretDigits
        && long.TryParse(
            code.AsSpan(0, code.Length - SecretDigits),
            NumberStyles.AllowHexSpecifier,
            CultureInfo.InvariantCulture,
            out long id
        )
            ? id
            : null;

    [SavedAs("Invitation")]
    private sealed class Invitation
    {
        public string Code { get; set; } = "";
    }
}
