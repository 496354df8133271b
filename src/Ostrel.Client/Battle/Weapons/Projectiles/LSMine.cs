/*
 * Brings a mine up from below and then keeps it in place as a proximity trigger. Rise moves it
 * until it reaches the surface, where Age restarts and the ring appears. From then on Fly shows
 * the arming progress and, once IsArmed holds, calls Blast for the first foreign ship in range,
 * allies included.
 */
using System.Numerics;
using Keel;
using Orvanta.Common.proto;
using Ostrel.Client.Models;

namespace Ostrel.Client.Battle;

/// <summary>A mine: rises to the surface, arms there after a while, and explodes when any ship but its owner's comes near.</summary>
public sealed class LSMine : LSProjectile
{
    private static readonly Color s_allied = new(0, 0.6f, 0),
        s_hostile = new(0.6f, 0, 0);

    private RangeRing _range = null!;
    private float _prepareTime;
    private bool _isAfloat;

    public bool IsArmed => _isAfloat && Age > _prepareTime;

    internal override void Launch(in SyncLaunchData_t launch)
    {
        base.Launch(launch);
        Node.Rotation = Quaternion.Identity;
        _prepareTime = launch.prepareTime;
        // The ring shows colliderRadius, the distance that triggers the mine; the blast itself
        // reaches explosionRadius.
        _range = new Node("Range", Look, active: false) { LocalScale = new Vector3(colliderRadius, 1, colliderRadius) }.Add<RangeRing>();
        _range.Color = Battle.IsMyAlliance(OwnerId) ? s_allied : s_hostile;
    }

    internal override void Describe(in HullHit hit, UnderAttackPacket report) => report.AttackType = BattleAttackType.mine;

    protected override void OnCreated()
    {
        base.OnCreated();
        Show(OrdnanceModels.Mine, scale: 4);
    }

    protected override void Fly(float seconds)
    {
        if (!_isAfloat)
        {
            Rise(seconds);
            return;
        }
        _range.Progress = IsArmed ? 1 : Age / _prepareTime;
        if (IsArmed && Container.Queries.ShipsWithin(Position, colliderRadius, OwnerId).Count > 0)
            Blast(BattleMedal.MineHitEnemy);
    }

    private void Rise(float seconds)
    {
        Vector3 to = Position + Velocity * seconds;
        // Cuts the last step at the surface: from -0.2 with a climb of 0.5 it would end at 0.3,
        // and is put at 0.
        MoveTo(to with { Y = MathF.Min(to.Y, 0) });
        if (to.Y < 0)
            return;
        _isAfloat = true;
        // Arming time counts from surfacing, however long the rise took.
        Age = 0;
        Velocity = Vector3.Zero;
        _range.Node.Active = true;
        BattleEffects.Play(Effect.SmallSplash, Position);
    }
}
