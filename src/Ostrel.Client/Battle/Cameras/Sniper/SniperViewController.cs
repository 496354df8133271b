using System.Numerics;
using Keel;

namespace Ostrel.Client.Battle;

/// <summary>Opens and closes the sniper view for everybody, and shows from where the ship is hit while the player cannot see her.</summary>
[Single]
public sealed class SniperViewController : Component
{
    private const float AlertSeconds = 2,
        AlertFadeSeconds = 0.5f,
        ArrowDistance = 500;

    public Node SniperMask = null!;
    public Widget AttackedMask = null!,
        AttackedDirection = null!;

    private float _alertLeft;

    public static SniperViewController? Instance => Engine.Current.Singles.Get<SniperViewController>();

    public bool IsUnderSniper { get; private set; }

    public void OnSniperButtonClicked()
    {
        if (!IsUnderSniper && GameShip.playerShip is not { isSunk: false })
            return;
        bool opens = !IsUnderSniper;
        // The flag changes afterwards: a listener that changes to the guns also asks for the view to close.
        if (opens)
            NotificationCenter.DefaultCenter.Announce(SniperTopics.BeforeOpen);
        SniperMask.Active = IsUnderSniper = opens;
        if (opens)
            SniperMask.RestartTweens();
        NotificationCenter.DefaultCenter.Announce(SniperTopics.ModeChanged, opens);
    }

    public void CloseUnderSniper()
    {
        if (IsUnderSniper)
            OnSniperButtonClicked();
    }

    public void ShowAttackedAlert(long enemyId)
    {
        if (!IsUnderSniper || Engine.Graphics.MainCamera is not { Node: var eye })
            return;
        // As on a compass, ahead is up: so narrow a view could only tell left from right.
        Vector3 seen = eye.WorldPose.ToInside(BattleManager.Current.GetGameShip(enemyId)?.Node.Position ?? Vector3.Zero);
        float bearing = MathF.Atan2(seen.X, seen.Z);
        var way = new Vector2(MathF.Sin(bearing), MathF.Cos(bearing));
        AttackedDirection.Node.LocalPosition = new Vector3(way * ArrowDistance, 0);
        AttackedDirection.Node.LocalAngles = new Vector3(0, 0, -bearing * Angles.ToDegrees);
        _alertLeft = AlertSeconds;
    }

    public void HideSniperAttackedAlert() => _alertLeft = 0;

    protected override void OnCreated() => this.Observe(SniperTopics.Close, CloseUnderSniper);

    protected override void OnStarted() =>
        this.Observe(
            BattleManager.Current.DamageApplied,
            damage =>
            {
                if (damage.UnderAttackPlayerId == BattleManager.Current.LocalPlayerId)
                    ShowAttackedAlert(damage.AttackPlayerId);
            }
        );

    protected override void OnFrame()
    {
        _alertLeft = MathF.Max(_alertLeft - Engine.Time.Delta, 0);
        AttackedDirection.Alpha = MathF.Min(_alertLeft / AlertFadeSeconds, 1);
        AttackedMask.Alpha = 0.6f * _alertLeft / AlertSeconds;
    }
}
