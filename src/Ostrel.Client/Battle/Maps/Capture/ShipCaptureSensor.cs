using Hawser;
using Orvanta.Common.proto;

namespace Ostrel.Client.Battle;

/// <summary>Reports when a ship of this client enters or leaves a capture area. A dived submarine is in none.</summary>
public sealed class ShipCaptureSensor : ShipComponent
{
    /// <summary>The area that the ship was last reported in, or null.</summary>
    public CaptureArea? LastCaptureArea { get; private set; }

    protected override void OnFrame()
    {
        if (!identity.isMine || Ship.isSunk)
        {
            LastCaptureArea = null;
            return;
        }
        CaptureArea? area = Ship.IsDeep || !Ship.Battle.GamePrepareFinished ? null : BattleDataManager.Instance?.AreaAt(Node.Position);
        if (area == LastCaptureArea)
            return;
        var report = new CapturePacket
        {
            PlayerId = Ship.IsLocalPlayer ? 0 : Ship.playerId,
            CaptureAreaNumber = (area ?? LastCaptureArea)!.Number,
        };
        LastCaptureArea = area;
        Ship.Battle.Reports.Send(area is null ? HawserPacket.Packet.CaptureExit : HawserPacket.Packet.CaptureEnter, report);
    }

    /// <summary>The server forgets where the ships of a lost client were.</summary>
    private void OnRejoined() => LastCaptureArea = null;
}
