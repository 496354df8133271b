/*
 * Checks the capture circles from their data to the victory they bring. The first tests compare
 * BattleDataManager with the scene's SeaMap; the others move a ship, raise a server notice or call
 * the skirmish's referee, play on and read the areas again. Area numbers start at 1 while lists
 * start at 0, so area 2 is Circles[1]. The robots are switched off, so that no ship sails into a
 * circle by itself.
 */
using System.Numerics;
using Hawser;
using Keel;
using Ostrel.Client.Battle;
using Proto = Orvanta.Common.proto;

namespace Ostrel.Client.Tests.Battle;

public sealed class CaptureTests : IDisposable
{
    private readonly TestBattle _battle = new(new SkirmishSetup("TwinIslands", ["Gato"], ["Fletcher"]) { RobotsThink = false });

    private SeaMap Map => _battle.Engine.Singles.Need<SeaMap>();

    public void Dispose() => _battle.Dispose();

    [Fact]
    public void The_database_has_the_circles_and_patrol_points_of_the_map()
    {
        BattleDataManager data = BattleDataManager.Instance!;

        Assert.Equal(1000, data.CurCaptureInfo.TotalScore);
        // Compared in order, because the numbers below follow the same sequence.
        Assert.Equal(Map.Circles, data.GetCaptureAreaList().Select(area => new MapCircle(area.Position, area.Radius)));
        Assert.Equal([1, 2, 3], data.GetCaptureAreaList().Select(area => area.Number));
        Assert.Equal([new Vector3(1024, 0, 1024)], data.GetBattleAreaBySceneName("TwinIslands"));

        // An unknown map gives empty lists rather than an error.
        OnlineManager.ShareManager().BattleData!.FieldKeyname = "Nowhere";
        Assert.Empty(data.InitCaptureInfo().CaptureAreaList);
        Assert.Empty(data.GetBattleAreaBySceneName("Nowhere"));
    }

    [Fact]
    public void In_a_sprint_race_each_side_owns_the_flag_at_its_start()
    {
        // The game mode is read when the capture info is built, so it has to be set before
        // InitCaptureInfo is called.
        OnlineManager.ShareManager().BattleData!.GameGo = new Proto.GameGo { Channel = new Proto.ChannelItem { GameMode = "sprint_race" } };

        List<CaptureArea> areas = BattleDataManager.Instance!.InitCaptureInfo().CaptureAreaList;

        Assert.Equal([(1, 1L), (2, 2L)], areas.Select(area => (area.Number, area.OwnerAlliance)));
        // The area nearest to the ship must belong to her side, whichever end she starts from.
        Assert.Equal(_battle.Own.Alliance, areas.MinBy(area => Vector3.Distance(area.Position, _battle.Own.Node.Position))!.OwnerAlliance);
    }

    [Fact]
    public void A_ship_reports_entering_a_circle_once_and_leaving_it_by_diving()
    {
        var reports = new RecordedReports();
        _battle.Manager.Reports = reports;

        _battle.Own.Body.Teleport(Map.Circles[1].Center, Quaternion.Identity);
        _battle.Play(1);
        // She does not move away: going deep alone takes her out of the circle.
        TestBattle.TakeHelm(_battle.Own).Depth = 3;
        _battle.PlayUntil(() => _battle.Own.IsDeep);
        // Leaves a moment after she is deep for the exit to be reported.
        _battle.Play(0.1);

        // A whole second inside brings a single entry, not one for each frame.
        Assert.Equal([(HawserPacket.Packet.CaptureEnter, 0, 2), (HawserPacket.Packet.CaptureExit, 0, 2)], reports.Captures);
    }

    [Fact]
    public void A_circle_follows_the_server_and_fills_on_between_its_notices()
    {
        BattleDataManager data = BattleDataManager.Instance!;
        _battle.Play(1);
        var notice = new Proto.BattleCapture();
        notice.Area.Add(
            new Proto.CaptureArea
            {
                Number = 3,
                OWnerAlliance = 2,
                CaptureingAlliance = 1,
                Point = 20,
                Increment = 10,
            }
        );

        _battle.Manager.CaptureChanged.Raise(notice);
        // The notice gives 20 points and 10 more each second, so two seconds lead to 40, shown as
        // a progress of 0.4.
        _battle.Play(2);

        Assert.Equal((2, 1), (data.GetCaptureAreaList()[2].OwnerAlliance, data.GetCaptureAreaList()[2].CapturingAlliance));
        Assert.Equal([0, 0, 0.4], data.Circles.Select(circle => Math.Round(circle.Progress, 1)));
    }

    [Fact]
    public void A_skirmish_is_won_by_holding_a_circle()
    {
        Skirmish skirmish = _battle.Engine.Singles.Need<Skirmish>();
        // Enters the ship with the referee directly, so she need not sail to area 2.
        skirmish.Referee!.Enter(_battle.Own.playerId, 2);
        _battle.Play(26);
        Assert.Equal(_battle.Own.Alliance, BattleDataManager.Instance!.GetCaptureAreaList()[1].OwnerAlliance);

        // Moves the score on by 500 seconds without playing them; the second played after it lets
        // the skirmish notice its end.
        skirmish.Referee.Advance(seconds: 500);
        _battle.Play(1);
        Assert.Equal((true, _battle.Own.Alliance), (skirmish.IsOver, skirmish.Winner));
    }

    /// <summary>
    /// Keeps the capture packets in the order sent and drops every other message.
    /// </summary>
    private sealed class RecordedReports : IBattleReports
    {
        public List<(HawserPacket.Packet Id, long Player, int Area)> Captures { get; } = [];

        public void Send(HawserPacket.Packet id, Proto.WireMessage? message = null)
        {
            if (message is Proto.CapturePacket capture)
                Captures.Add((id, capture.PlayerId, capture.CaptureAreaNumber));
        }

        public void SendId(HawserPacket.Packet id, long playerId) { }
    }
}
