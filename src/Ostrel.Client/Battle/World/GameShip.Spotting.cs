using Hawser;
using Keel;
using Orvanta.Common.Battle;
using Orvanta.Common.proto;

namespace Ostrel.Client.Battle;

/// <remarks>Being seen: a ship stays lit for a second after each sighting, and firing guns costs her concealment for a while.</remarks>
public sealed partial class GameShip
{
    private const byte HideRateCall = 123,
        IsFireCall = 124;
    private const float LitSeconds = 1,
        RevealSeconds = 5;

    private float _litFor;
    private float _hideRateTaken;

    /// <summary>The other side sees this ship.</summary>
    public bool Lighten
    {
        get;
        set
        {
            if (value)
                _litFor = LitSeconds;
            if (field == value)
                return;
            field = value;
            RefreshVisibility();
            LightenChanged.Raise(value);
        }
    }

    /// <summary>The local player sees this ship.</summary>
    public bool Visible
    {
        get;
        set
        {
            if (field == value)
                return;
            field = value;
            Node.SendDown("OnShipVisible", value);
            VisibleChanged.Raise(value);
        }
    } = true;

    /// <summary>Unlike <see cref="Visible"/> the same for both sides: outside a match nobody has to be spotted.</summary>
    public bool IsSeenByEnemy => Lighten || !BattleManager.IsMatch;

    /// <summary>Her guns fired within the last seconds.</summary>
    public bool isAttacking { get; private set; }

    public bool InSmoke => SmokeScreens > 0;

    /// <summary>How many smoke screens of her side cover her.</summary>
    internal int SmokeScreens { get; set; }

    /// <summary>Smoke does not help a ship that fires her guns or has an enemy close by.</summary>
    internal bool IsFoundInSmoke { get; set; }

    internal bool IsHiddenBySmoke => InSmoke && !IsFoundInSmoke;

    public Signal<bool> LightenChanged { get; } = new();

    public Signal<bool> VisibleChanged { get; } = new();

    /// <summary>A radar, a sonar or a plane has found her.</summary>
    /// <param name="spotter">Who is reported as having found her; by default the local player.</param>
    public void Spot(long? spotter = null)
    {
        if (!Lighten)
            ReportSighting(ReportEventRequest.EventType.Lighted, spotter);
        Lighten = true;
    }

    /// <summary>Gunfire gives a ship away, the more the heavier her guns. A further salvo restarts the time but takes no more.</summary>
    public void RevealByGunfire()
    {
        float step = ShipType switch
        {
            GameShipType.Battleship => 0.3f,
            GameShipType.Cruiser => 0.15f,
            GameShipType.Destroyer => 0.1f,
            _ => 0,
        };
        identity.SendQuickly(HideRateCall, Target.All, MathF.Max(Read(ShipPropertyId.HideRate) - step, 0));
        identity.SendQuickly(IsFireCall, Target.All, true);
    }

    protected override void OnFrame()
    {
        // A player who has sunk keeps seeing what was last seen.
        if (!Lighten || isSunk || Battle.PlayerShip is not { isSunk: false })
            return;
        _litFor -= Engine.Time.Delta;
        if (_litFor >= 0)
            return;
        Lighten = false;
        ReportSighting(ReportEventRequest.EventType.Hidden);
    }

    private void RefreshVisibility() => Visible = isAlliance || IsSeenByEnemy;

    private void ReportSighting(ReportEventRequest.EventType what, long? spotter = null)
    {
        if (playerId > 0 && BattleManager.Mode == BattleManager.BattleMode.PVP)
            Battle.Reports.Send(
                HawserPacket.Packet.ReportEvent,
                new ReportEventRequest
                {
                    Event = what,
                    PlayerId = spotter ?? Battle.LocalPlayerId,
                    ReportPlayerId = playerId,
                }
            );
    }

    private void ListenForConcealment()
    {
        identity.On<float>(HideRateCall, SyncHideRate);
        identity.On<bool>(IsFireCall, SyncIsFire);
    }

    /// <summary>Her runner's client can only give concealment up: no number it sends hides her better than her properties do.</summary>
    private void SyncHideRate(float rate)
    {
        float own = Read(ShipPropertyId.HideRate);
        _hideRateTaken = rate >= 0 ? MathF.Max(own - rate, 0) : own;
    }

    /// <summary>Each client ends it by itself, since the one that runs her may be gone by then.</summary>
    private void SyncIsFire(bool isFiring)
    {
        isAttacking = isFiring;
        Schedule(RestoreConcealment, after: isFiring ? RevealSeconds : 0);
    }

    private void RestoreConcealment() => (_hideRateTaken, isAttacking) = (0, false);
}
