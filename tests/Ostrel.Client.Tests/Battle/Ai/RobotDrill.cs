using System.Numerics;
using Hawser;
using Keel;
using Orvanta.Common.proto;
using Ostrel.Client.Battle;

namespace Ostrel.Client.Tests.Battle;

/// <summary>An enemy robot with a tree that the test writes, among ships that lie still. It records what the battle reports.</summary>
internal sealed class RobotDrill : IBattleReports, IDisposable
{
    private readonly IBattleReports _rules;

    public RobotDrill(SkirmishShip robot, SkirmishShip[] against, string map = TestBattle.OpenSea, params SkirmishShip[] friends)
    {
        Battle = new TestBattle(new SkirmishSetup(map, against, [robot, .. friends]) { RobotsThink = false });
        (_rules, Battle.Manager.Reports) = (Battle.Manager.Reports, this);
        Robot = Battle.Enemy;
        // The own side starts out spotted for a second.
        Battle.Play(1.5, frameLength: 0.1);
    }

    public TestBattle Battle { get; }

    public GameShip Robot { get; }

    public Node? Target => Robot.Captain.Tree!.Variable<Node>("target")!.Value;

    public List<WireMessage> Reported { get; } = [];

    public static SkirmishShip At(string ship, float x, float z, float heading = 0) => new(ship, new Vector3(x, 0, z), heading);

    /// <summary>The robot, or another ship, thinks with this tree from now on; she sails only once <c>Helm</c> is enabled.</summary>
    public BehaviorTree Think(string tree, GameShip? ship = null)
    {
        ship ??= Robot;
        Battle.Engine.Assets.Replace([new ContentFile("Drill.behavior", () => new MemoryStream(System.Text.Encoding.UTF8.GetBytes(tree)))]);
        ship.Captain.Load(Battle.Engine.Assets.Get<BehaviorSource>("Drill")!);
        ship.Captain.Enabled = true;
        return ship.Captain.Tree!;
    }

    public void Send(HawserPacket.Packet id, WireMessage? message = null)
    {
        if (message is not null)
            Reported.Add(message);
        _rules.Send(id, message);
    }

    public void SendId(HawserPacket.Packet id, long playerId) => _rules.SendId(id, playerId);

    public void Dispose() => Battle.Dispose();
}
