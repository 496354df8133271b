using Hawser;
using Orvanta.Common.proto;

namespace Ostrel.Client.Battle;

/// <summary>
/// The one way out for what happens at sea: hits, rams, item use, dives. The battle server is behind it in a match, the local rules
/// in any other battle. Either replies through the <c>On...Notify</c> methods of <see cref="BattleManager"/>.
/// </summary>
public interface IBattleReports
{
    /// <summary>The message is not kept after the call, except for a ramming report.</summary>
    void Send(HawserPacket.Packet id, WireMessage? message = null);

    /// <summary>For the two packets that carry a bare player id.</summary>
    void SendId(HawserPacket.Packet id, long playerId);
}
