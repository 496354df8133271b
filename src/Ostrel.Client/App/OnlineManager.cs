using Orvanta.Common.Net.Service;

namespace Ostrel.Client.App;

/// <summary>The game's link to its server.</summary>
public static class OnlineManager
{
    /// <summary>Takes all calls to the server, also while there is no connection.</summary>
    public static ServiceConnectionProxy ServiceConnection
    {
        get => field ?? throw new InvalidOperationException("the connection to the server is not set up yet");
        set;
    }
}
