using System.Numerics;
using Keel;

namespace Ostrel.Client.Battle;

/// <remarks>What the player learns of a torpedo: it shows only within detection range, and one that runs at the player sounds the alarm.</remarks>
public sealed partial class LSTorpedo
{
    private const float FirstWarning = 0.1f,
        WarningInterval = 0.5f,
        ThreatAngle = 40;

    private double _nextWarningAt;
    private bool _isAllied,
        _wasHeadingForPlayer;

    /// <summary>It is running, and near enough to be seen.</summary>
    public bool IsDetected => Look.ActiveInTree;

    /// <summary>The marker of the player's own side stays even where the torpedo is too far to be seen.</summary>
    public bool ShowsMarker => IsDetected || _isAllied && Node.Active && !exploding;

    /// <summary>Somebody else's torpedo that is seen running at the player's ship.</summary>
    public bool IsThreat => _wasHeadingForPlayer && IsDetected;

    private static bool IsTutorial => BattleManager.Mode == BattleManager.BattleMode.BATTLE_TUTORIAL;

    protected override void OnFrame()
    {
        base.OnFrame();
        if (exploding)
            return;
        Look.Active = IsWithinDetectionRange();
        if (Engine.Time.Now < _nextWarningAt)
            return;
        _nextWarningAt = Engine.Time.Now + WarningInterval;
        WarningTorpedo();
    }

    private void StartWatch()
    {
        (_isAllied, _wasHeadingForPlayer) = (Battle.IsMyAlliance(OwnerId), false);
        _nextWarningAt = Engine.Time.Now + FirstWarning;
        Look.Active = IsWithinDetectionRange();
    }

    private bool IsWithinDetectionRange()
    {
        if (IsTutorial || (GameShip.playerShip ?? Container.Spectated) is not { IsDestroyed: false } observer)
            return true;
        float range = GameUtil.GetGameLengthByWorldLength(observer.torpedoScanRange) * (1 - (Owner?.torpedoHideRate ?? 0));
        return Vector3.Distance(Position, observer.Node.Position) < range;
    }

    private void WarningTorpedo()
    {
        _wasHeadingForPlayer =
            !IsTutorial
            && !IsPlayers
            && IsDetected
            && GameShip.playerShip is { isSunk: false } ship
            && Angles.Between(Node.Forward, ship.Node.Position - Position) < ThreatAngle;
        if (_wasHeadingForPlayer)
            GameSoundManager.Instance.PlayTorpedoAlert();
    }
}
