using System.Security.Cryptography;
using System.Text;
using Orvanta.Common.proto;
using Ostrel.Server.Tasks;
using Ostrel.Server.World;

namespace Ostrel.Server.Live;

/// <summary>
/// Binds accounts to those of a partner's game. No partner vouches for the tokens here, so each counts as a login of its own, and
/// nothing but the event's one reward hangs on it.
/// </summary>
public sealed class Partners(GameWorld world)
{
    private const int LongestToken = 128;

    private const int Bound = 1,
        Declined = 2;

    public CorvexBindResponse Bind(Player player, string? token)
    {
        if (token is not { Length: > 0 and <= LongestToken })
            throw new Refusal(Constants.InvalidInputParameter);
        if (player.Info.CorvexUid != 0)
            throw new Refusal(Constants.InvalidInputParameter);
        player.Info.CorvexUid = 1L + BitConverter.ToUInt32(SHA256.HashData(Encoding.UTF8.GetBytes(token)));
        player.Info.BindStatus = Bound;
        world.Count(player, GoalKind.PartnerBound);
        return new CorvexBindResponse { Success = true, CorvexUid = player.Info.CorvexUid };
    }

    /// <summary>The player has, or has not, an account of the partner.</summary>
    public LinkageActivityResponse Answer(Player player, bool hasAccount)
    {
        if (player.Info.BindStatus == 0)
            player.Info.BindStatus = hasAccount ? Bound : Declined;
        return new LinkageActivityResponse
        {
            Success = true,
            BindStatus = player.Info.BindStatus,
            BindRecharge = player.Info.BindRecharge,
        };
    }
}
