using System.Numerics;
using Keel;

namespace Ostrel.Client.Battle;

/// <summary>
/// Decides when a robot goes astern: from a collision or the edge of the map until a few seconds after she has come free, unless that
/// would pin her.
/// </summary>
internal sealed class CollisionRecovery(GameShip ship)
{
    /// <summary>Two ships that both go astern cling together: after this time the one that is further ahead pulls away.</summary>
    private const float AlongsideSeconds = 2;

    /// <summary>A ship that makes no headway for this long tries the other direction.</summary>
    private const float BlockedSeconds = 6,
        Headway = 0.3f;

    private readonly uint _obstacles = ship.Engine.Layers.Mask("Terrain", "rock", "Ship", "EnemyShip", "Boundary", "Trees");
    private readonly List<Collider> _touching = [];
    private GameShip? _other;
    private Vector3 _blockedAt;
    private double _blockedSince,
        _partAt,
        _downUntil,
        _asternUntil;

    public bool IsTouching => _touching.Count > 0;

    /// <summary>She touches another ship, and any rudder would only press them together.</summary>
    public bool IsAlongside => _other.Exists();

    /// <summary>A submarine that has come up under a hull is carried along by it, and has to go down again to get out.</summary>
    public bool ShouldStayDown => Now < _downUntil && ship.CurOxygen > ship.oxygenConsumption * BlockedSeconds;

    public bool ShouldAstern { get; set; }

    private double ClearSeconds => ship.ShipType is GameShip.GameShipType.Battleship or GameShip.GameShipType.Carrier ? 10 : 5;

    private double Now => ship.Engine.Time.Now;

    public void Begin(in Contact contact)
    {
        if ((_obstacles >> contact.Other.Node.Layer & 1) == 0)
            return;
        _touching.Add(contact.Other);
        _other = contact.Other.Node.Get<GameShip>();
        // Backing into what has touched the stern would pin her against it.
        ShouldAstern = ship.Body.TruePose.ToInside(contact.Point).Z > -0.25f * ship.ShipLength;
        (_blockedAt, _blockedSince, _partAt) = (ship.Body.Position, Now, Now + AlongsideSeconds);
    }

    public void End(in Contact contact)
    {
        if (!_touching.Remove(contact.Other))
            return;
        if (contact.Other.Node == _other?.Node)
            _other = null;
        _asternUntil = Now + ClearSeconds;
    }

    public void Forget()
    {
        _touching.Clear();
        (_other, ShouldAstern) = (null, false);
    }

    public void Update()
    {
        if (IsAlongside && !ship.Node.IsSurfaced)
            _downUntil = Now + BlockedSeconds;
        if (!IsTouching && !ShouldAstern && ship.Physics.IsHeadingOffMap())
            (ShouldAstern, _asternUntil) = (true, Now + ClearSeconds);
        if (!IsTouching)
            ShouldAstern &= Now < _asternUntil;
        else if (_other.Exists() && Now >= _partAt)
            (ShouldAstern, _partAt) = (Vector3.Dot(_other.Body.Position - ship.Body.Position, ship.Body.Forward) > 0, double.MaxValue);
        else if (Vector3.Distance(ship.Body.Position, _blockedAt) > Headway)
            (_blockedAt, _blockedSince) = (ship.Body.Position, Now);
        else if (Now - _blockedSince > BlockedSeconds)
            (ShouldAstern, _blockedSince) = (!ShouldAstern, Now);
    }
}
