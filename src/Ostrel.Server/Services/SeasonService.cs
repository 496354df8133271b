using Orvanta.Common.Net.Service;
using Orvanta.Common.proto;
using Ostrel.Server.Seasons;
using Ostrel.Server.World;

namespace Ostrel.Server.Services;

/// <summary>Ranked seasons.</summary>
public sealed class SeasonService(GameWorld world)
{
    private readonly SeasonOffice _seasons = new(world);

    public SeasonInfo GetSeason(Session caller) => world.Serve(caller, _seasons.Read);
}
