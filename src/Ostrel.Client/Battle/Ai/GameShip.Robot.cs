using Orvanta.Common.proto;

namespace Ostrel.Client.Battle;

public sealed partial class GameShip
{
    private double _nextRadarScan;

    /// <summary>When an enemy who is no robot last hit her.</summary>
    public double HitByPersonAt { get; private set; } = double.NegativeInfinity;

    /// <summary>Steers while a robot drives the ship.</summary>
    public AIMoveController Helm => field ??= Node.Need<AIMoveController>();

    public RobotCaptain Captain => field ??= Node.Need<RobotCaptain>();

    /// <summary>Seconds until a robot may draw a new target.</summary>
    public float radarScanTime
    {
        get => (float)(_nextRadarScan - Engine.Time.Now);
        set => _nextRadarScan = Engine.Time.Now + value;
    }

    private void NoteAttacker(DamagePacket hit)
    {
        if (hit.AttackPlayerId > 0 && Battle.GetGameShip(hit.AttackPlayerId)?.IsEnemyOf(this) == true)
            HitByPersonAt = Engine.Time.Now;
    }
}
