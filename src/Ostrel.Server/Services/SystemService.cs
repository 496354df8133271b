using Orvanta.Common.Net.Service;
using Orvanta.Common.proto;
using Ostrel.Server.World;

namespace Ostrel.Server.Services;

/// <summary>What clients ask about the server itself, and the first steps of new players.</summary>
public sealed class SystemService(GameWorld world)
{
    private const int MostSteps = 63;

    /// <param name="clientTime">Only tells the client when it asked.</param>
    public ServerTimestamp Timestamp(long clientTime) => new() { TimeZone = world.Clock.Zone, Timestamp = world.Clock.UnixNow };

    /// <summary>Marks a step as done. Clients repeat steps, which changes nothing.</summary>
    public DoNewbieStepResponse DoNewbieStep(Session caller, DoNewbieStepRequest request) => world.Serve(caller, player =>
    {
        if (request.Step is < 0 or > MostSteps) throw new Refusal(Constants.UnexpectedNewbieStep);
        long done = player.Items["newbie_step"];
        long step = request.Step == 0 ? 0 : 1L << (int)(request.Step - 1);
        if (request.Data is { Length: > 0 } && (done & step) == 0)
        {
            var choice = WireMessage.Decode<NameNation>(request.Data);
            world.People.Name(player, choice.Name, choice.Nation);
        }
        player.Items.Set("newbie_step", done | step);
        return new DoNewbieStepResponse { Success = true };
    });

    /// <summary>This server has no code for clients, so whatever they hold is up to date.</summary>
    public SimpleResponse SetLuaPatchCodes(int version) => new() { Success = true };
}
