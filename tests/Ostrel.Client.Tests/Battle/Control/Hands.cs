/*
 * Drives a TestBattle through the engine's input, frame by frame, as a keyboard and a mouse would.
 * Press, Wait and Click all come down to Hold, which feeds the input and then plays one frame,
 * over and over. As IBattleReports it takes the place of the battle's own receiver, keeps attack
 * and drive messages in Reports, and passes the others on.
 */
using System.Numerics;
using Hawser;
using Keel;
using Orvanta.Common.Battle;
using Orvanta.Common.proto;
using Ostrel.Client.Battle;

namespace Ostrel.Client.Tests.Battle;

/// <summary>Plays a test battle with keys and mouse, and records the attack and drive reports.</summary>
internal sealed class Hands : IBattleReports, IDisposable
{
    private const double Frame = 1.0 / 60;

    private readonly IBattleReports _rules;
    private Vector2 _mouse = new(900, 300);

    public Hands(string own, params SkirmishShip[] enemies)
        : this(new TestBattle(own, enemies is [] ? [new("Iowa", new Vector3(-900, 0, -900))] : enemies)) { }

    public Hands(TestBattle battle)
    {
        // The right side of the swap below is read first, so _rules gets the former receiver
        // before this object takes its place.
        Battle = battle;
        (_rules, Battle.Manager.Reports) = (Battle.Manager.Reports, this);
        Battle.Play(0.2);
    }

    public TestBattle Battle { get; }

    public GameShip Own => Battle.Own;

    public Engine Engine => Battle.Engine;

    public List<WireMessage> Reports { get; } = [];

    /// <summary>Holds the keys, and leaves them down.</summary>
    public void Hold(double seconds, params Key[] keys) => Hold(seconds, Frame, keys);

    public void Hold(double seconds, double frameLength, params Key[] keys)
    {
        // Rounding absorbs the error of the division: 0.35 s make 21 frames. Less than half a
        // frame plays none.
        for (int i = 0; i < Math.Round(seconds / frameLength); i++)
        {
            // The left button travels as the state of the pointer, the other keys as a list.
            PointerState mouse = new(PointerState.Mouse, _mouse, keys.Contains(Key.MouseLeft));
            Engine.Input.Update([mouse], default, [.. keys.Except([Key.MouseLeft])]);
            Battle.Play(frameLength, frameLength);
        }
    }

    /// <summary>
    /// Holding no keys also releases those that Hold left down.
    /// </summary>
    public void Wait(double seconds) => Hold(seconds);

    /// <summary>One key after the other.</summary>
    public void Press(params Key[] keys)
    {
        foreach (Key key in keys)
        {
            // One frame down and two up, so the same key given twice makes two presses.
            Hold(Frame, key);
            Wait(2 * Frame);
        }
    }

    public Node Find(string name) => GameScene.Instance!.Node.Descendant(name)!;

    /// <summary>Frees the mouse and clicks a widget, at a point of its own space.</summary>
    public void Click(string name, Vector2 offset = default)
    {
        _mouse = GameScene.Instance!.Screen.ToWindow(Find(name).Need<Widget>().RectIn(null).Center + offset);
        // Control is down before, during and after the button, so the mouse stays free for the
        // whole click.
        Hold(2 * Frame, Key.LeftControl);
        Hold(Frame, Key.LeftControl, Key.MouseLeft);
        Hold(Frame, Key.LeftControl);
        Wait(2 * Frame);
    }

    /// <summary>Turns the view, and waits until the mounts have followed and are loaded.</summary>
    public void Aim(float yaw, List<LSTurret> mounts)
    {
        Battle.TurnViewTo(yaw);
        Battle.PlayUntil(() => mounts.TrueForAll(static mount => mount.IsTargetLocked() && mount.IsReloadReady()));
    }

    public void Damage(BuffStatus kind, double seconds)
    {
        // The end is in milliseconds of server time: 5 s add 5000.
        long end = OnlineManager.ServerNowTimestamp + (long)(seconds * 1000);
        Own.ShipData!.AddBuffStatus(
            Battle.Manager.Rules.Buffs.NewStatus(kind, Battle.Manager.GetPlayerBattleData(Own.playerId)!, end, 0, [])
        );
    }

    public void Send(HawserPacket.Packet id, WireMessage? message = null)
    {
        // Attacks and drives end here and do not reach the former receiver.
        if (message is BattleAttack or BattleDrive)
            Reports.Add(message);
        else
            _rules.Send(id, message);
    }

    public void SendId(HawserPacket.Packet id, long playerId) => _rules.SendId(id, playerId);

    /// <summary>
    /// Ends the battle even when the caller made it and passed it in.
    /// </summary>
    public void Dispose() => Battle.Dispose();
}
