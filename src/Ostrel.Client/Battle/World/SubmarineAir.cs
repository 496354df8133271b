/*
 * Checks a submarine ten times a second. Breathe compares her height with the water line, retunes
 * the motor when she crosses it, lets the owning client report the change, and then moves her
 * oxygen and, once that is gone, her durability. Between passes it relies on Ship.isUnderWater,
 * the last reported state and the time of the next ping.
 */
using Hawser;
using Keel;
using Orvanta.Common.proto;

namespace Ostrel.Client.Battle;

/// <summary>
/// Notices when a submarine dives and surfaces, and runs her oxygen. In a match this only smooths the display: the server's notices
/// overwrite the values, and only the server sinks a ship.
/// </summary>
public sealed class SubmarineAir : ShipComponent
{
    private const float Period = 0.1f,
        WaterLine = -0.2f,
        SuffocationPerSecond = 0.2f;
    private const double PingPeriod = 30;

    private PlayingSound? _ping;
    private double _nextPing;
    private bool _isDiveReported;

    protected override void OnStarted() => Schedule(Breathe, after: 0, every: Period);

    protected override void OnDestroyed() => _ping?.Stop();

    private void Breathe()
    {
        float height = Ship.Body.Position.Y;
        if (height < WaterLine != Ship.isUnderWater)
            CrossWaterLine();
        ReportDive();
        if (Ship.IsLocalPlayer)
            Ping(height);
        if (Ship.isSunk || Ship.Battle.IsBattleEnd)
            return;

        float change = Ship.isUnderWater ? -Ship.oxygenConsumption : Ship.oxygenRestoration;
        Ship.CurOxygen = Math.Clamp(Ship.CurOxygen + Period * change, 0, Ship.oxygenCapability);
        if (!Ship.isUnderWater || Ship.CurOxygen > 0)
            return;
        bool isMatch = BattleManager.Mode == BattleManager.BattleMode.PVP;
        // Without oxygen she loses a fifth of her full durability per second: of 1000, 0.1 * 0.2 *
        // 1000 = 20 a pass, gone in 5 seconds. In a match it stops at 1, so the sinking below is
        // not reached.
        Ship.CurDurability = MathF.Max(Ship.CurDurability - Period * SuffocationPerSecond * Ship.durability, isMatch ? 1 : 0);
        if (Ship.CurDurability <= 0)
            Ship.Battle.OnPVEShipSunk(Ship.playerId);
    }

    private void CrossWaterLine()
    {
        Ship.isUnderWater = !Ship.isUnderWater;
        Ship.Physics.TuneMotor();
        if (!identity.isMine || Ship.isSunk)
            return;
        if (!Ship.IsLocalPlayer || !BattleManager.IsMatch)
            return;
        if (Ship.isUnderWater)
            GameSoundManager.Instance.PlayCustomBGMConnnection("UNDERWATERBGM");
        else
            GameSoundManager.Instance.PlayRandomBattleBGM();
    }

    /// <summary>The server takes a boat for surfaced when she changes hands or her client loses its link, until a new report.</summary>
    private void ReportDive()
    {
        // Forgetting the report makes a boat that is still dived report again once this client
        // owns her. One at the surface sends nothing, as false already matches.
        if (!identity.isMine || Ship.isSunk)
            _isDiveReported = false;
        else if (_isDiveReported != Ship.isUnderWater)
        {
            _isDiveReported = Ship.isUnderWater;
            Ship.Battle.Reports.Send(
                HawserPacket.Packet.FloatDive,
                new FloatDivePacket { PlayerId = Ship.playerId, UnderWater = _isDiveReported }
            );
        }
    }

    private void OnRejoined() => _isDiveReported = false;

    /// <summary>
    /// Sounds once she is no more than 0.22 above the chosen depth, then every 30 seconds while she
    /// stays there. Surfacing clears the time, so the next dive need not wait.
    /// </summary>
    private void Ping(float height)
    {
        if (!Ship.isUnderWater || Ship.isSunk)
        {
            _ping?.Stop();
            (_ping, _nextPing) = (null, 0);
        }
        else if (height < Ship.Physics.DepthLevel[Ship.Physics.Depth] + 0.22f && Engine.Time.Now >= _nextPing)
            (_ping, _nextPing) = (GameSoundManager.Instance.PlayUISFX("sonar"), Engine.Time.Now + PingPeriod);
    }
}
