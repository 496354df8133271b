using System.Security.Cryptography;
using System.Text;
using Orvanta.Common.proto;
using Ostrel.Rules.Players;
using Ostrel.Server.Players;
using Ostrel.Server.Store;
using Ostrel.Server.World;

[assembly: MessageSavedAs(typeof(PlayerAccounts), "PlayerAccounts")]

namespace Ostrel.Server.Accounts;

/// <summary>
/// Knows which account has which player, and gives out tokens. The file holds only hashes of account names and tokens: on
/// a device account the name is the secret, and whoever reads the file cannot log in with it.
/// </summary>
public sealed class AccountOffice(GameStore store, GameWorld world, ServerSettings settings)
{
    /// <summary>Device accounts need no proof but their name, which only the device knows.</summary>
    public const string DeviceDomain = "udid";

    private const long LastAccount = CaptainIds.FirstAccount - 1;

    /// <summary>Of each purpose, for one player. A new one replaces the oldest.</summary>
    private const int MostTokens = 8;

    private static readonly TimeSpan s_loginLasts = TimeSpan.FromDays(90);
    private static readonly TimeSpan s_connectLasts = TimeSpan.FromDays(7);

    private readonly NewPlayers _newPlayers = world.Get<NewPlayers>();

    /// <summary>The player of an account. The first login makes one.</summary>
    /// <param name="mayCreate">Asked only for an account that is new.</param>
    /// <exception cref="Refusal">The account is new and cannot be made.</exception>
    public long LogIn(string domain, string account, Func<bool> mayCreate)
    {
        byte[] name = Hash(account);
        return world.Do(transaction =>
        {
            UnitOfWork work = transaction.Work;
            if (
                work.Find(
                    "select player_id from accounts where domain = @domain and name = @name",
                    new { domain, name },
                    row => row.GetInt64(0)
                )
                is [var known]
            )
                return known;

            long lastAccount = work.Find(
                "select coalesce(max(id % @accounts), 0) from players where id % @accounts <= @last",
                new { accounts = CaptainIds.AccountsOfAServer, last = LastAccount },
                row => row.GetInt64(0)
            )[0];
            if (lastAccount == LastAccount)
                throw new Refusal("server_full");
            if (!mayCreate())
                throw new Refusal("server_too_many_accounts");
            long id = (long)new UniquePlayerId(settings.ServerId, lastAccount).Next;
            string playerName = People.InterimName(id);
            work.Write("insert into players (id, name) values (@id, @name)", new { id, name = playerName });
            work.Write(
                "insert into accounts (domain, name, player_id) values (@domain, @name, @id)",
                new
                {
                    domain,
                    name,
                    id,
                }
            );
            Player player = transaction.Add(id);
            _newPlayers.Create(player, playerName);
            player
                .Get<PlayerAccounts>()
                .Accounts.Add(
                    new PlayerAccount
                    {
                        DomainId = 1,
                        Account = "",
                        Name = playerName,
                        CreatedAt = world.Clock.UnixNow,
                        InviteCode = Convert.ToHexString(RandomNumberGenerator.GetBytes(5)),
                    }
                );
            return id;
        });
    }

    /// <summary>
    /// Gives an account that is new the player of a saved game that has only one. Without this the file would be worth nothing
    /// where the name of his device is lost.
    /// </summary>
    /// <remarks>
    /// Only the program that holds the file may ask for this, and never for a name that came over a connection: it would open the
    /// player's account to everybody on this machine.
    /// </remarks>
    public void Adopt(string domain, string account) =>
        store.Do(work =>
        {
            List<long> players = work.Find("select distinct player_id from accounts limit 2", new { }, row => row.GetInt64(0));
            if (players is [var player])
                work.Write(
                    "insert or ignore into accounts (domain, name, player_id) values (@domain, @name, @player)",
                    new
                    {
                        domain,
                        name = Hash(account),
                        player,
                    }
                );
            return true;
        });

    public string GiveToken(TokenPurpose purpose, long playerId)
    {
        string token = Convert.ToHexString(RandomNumberGenerator.GetBytes(24));
        long expiresAt = world.Clock.UnixNow + (long)(purpose == TokenPurpose.Login ? s_loginLasts : s_connectLasts).TotalMilliseconds;
        store.Do(work =>
        {
            work.Write(
                """
                delete from tokens where hash in (
                    select hash from tokens where player_id = @playerId and purpose = @purpose order by expires_at desc limit -1 offset @kept)
                """,
                new
                {
                    playerId,
                    purpose = (int)purpose,
                    kept = MostTokens - 1,
                }
            );
            work.Write(
                "insert into tokens (hash, purpose, player_id, expires_at) values (@hash, @purpose, @playerId, @expiresAt)",
                new
                {
                    hash = Hash(token),
                    purpose = (int)purpose,
                    playerId,
                    expiresAt,
                }
            );
            return true;
        });
        return token;
    }

    /// <summary>The player for whom a token was given out; 0 when it is unknown or too old.</summary>
    public long PlayerOf(TokenPurpose purpose, string? token) => Find(purpose, token) is (var player, HasExpired: false) ? player : 0;

    /// <summary>As <see cref="PlayerOf"/>, but also for a token that is only too old: then nobody has logged in as this player since.</summary>
    public (long Player, bool HasExpired) Find(TokenPurpose purpose, string? token) =>
        string.IsNullOrEmpty(token)
            ? default
            : store.Do(work =>
                work.Find(
                        "select player_id, expires_at from tokens where hash = @hash and purpose = @purpose",
                        new { hash = Hash(token), purpose = (int)purpose },
                        row => (row.GetInt64(0), row.GetInt64(1) < world.Clock.UnixNow)
                    )
                    .FirstOrDefault()
            );

    /// <summary>A login ends all earlier ones: a client that missed this can't come back and push the newer one out.</summary>
    public void EndOtherSessions(long playerId, string connectToken) =>
        store.Do(work =>
        {
            work.Write(
                "delete from tokens where player_id = @playerId and purpose = @purpose and hash != @hash",
                new
                {
                    playerId,
                    purpose = (int)TokenPurpose.Connect,
                    hash = Hash(connectToken),
                }
            );
            return true;
        });

    private static byte[] Hash(string text) => SHA256.HashData(Encoding.UTF8.GetBytes(text));
}
