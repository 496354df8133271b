/*
 * Breaks the link to the battle server as a chosen packet goes out, and checks that client and
 * server agree once it is back. A Deed names the ship, the packet and the act. The theory starts a
 * match, runs Prepare, arms the cable, runs Act and waits for the break, then disarms and mends
 * the cable and awaits the return. Known and Shown put the state of the server and of the client
 * into lines of the same form, so that one comparison covers ships, supplies and squadrons.
 */
using System.Numerics;
using Hawser;
using Keel;
using Orvanta.Common.Battle;
using Ostrel.Client.Battle;
using Ostrel.Server.Battles;

namespace Ostrel.Client.Tests.Mishaps;

/// <summary>What comes of a packet to the battle server when the link breaks as it is sent.</summary>
public sealed class BattleMishapTests : IDisposable
{
    /// <summary>
    /// The names must differ, as the theory finds its deed by name with Single.
    /// </summary>
    private static readonly Deed[] s_deeds =
    [
        new(
            "a supply",
            "Erie",
            HawserPacket.Packet.UseItem,
            static game =>
                game.Root.AllBelow<SupplyBattleItem>()
                    .First(static item => item.itemProto.SubFamilie.KeyName == "smoke_generator")
                    .OnBtnBattleItem()
        ),
        new("a dive", "Gato", HawserPacket.Packet.FloatDive, static game => game.Shown<SSControlPanel>().OnDiveButtonClicked()),
        new("a take-off", "Langley", HawserPacket.Packet.PlaneCommand, static _ => Fly(distance: 900)),
        new(
            "a landing",
            "Langley",
            HawserPacket.Packet.PlaneCommand,
            static game =>
            {
                Squadron.GoBack();
                FlyUntil(game, static () => Squadron.State == PlaneState.Landing);
            }
        )
        {
            Prepare = static game =>
            {
                Fly(distance: 200);
                FlyUntil(game, static () => Squadron.State == PlaneState.Flying);
            },
        },
    ];

    private readonly PlayedGame _game = new();

    /// <summary>The server has not heard of it, or only its answer is lost, which is played with EVERY_MISHAP=1.</summary>
    public static TheoryData<string, Mishap> Cases
    {
        get
        {
            var cases = new TheoryData<string, Mishap>();
            // Four deeds give four cases, or eight when the whole table is played.
            foreach (Deed deed in s_deeds)
            {
                cases.Add(deed.Name, Mishap.NeverArrived);
                if (MishapTable.IsWhole)
                    cases.Add(deed.Name, Mishap.AnswerLost);
            }
            return cases;
        }
    }

    private static GamePlane Squadron => GameShip.playerShip!.Node.Need<CarrierPlaneController>().Planes[0];

    public void Dispose() => _game.Dispose();

    [Theory]
    [MemberData(nameof(Cases))]
    public void Once_the_link_is_back_the_player_sees_what_the_server_knows(string name, Mishap mishap)
    {
        Deed deed = s_deeds.Single(deed => deed.Name == name);
        _game.Logged.ExpectLostLink();
        using Cable cable = _game.LogInByCable();
        _game.Board(deed.Ship);
        Match match = _game.StartMatch();
        // Robots that sail and fight on would change the durability that is compared at the end.
        foreach (GameShip robot in _game.Battle!.GetAllShips().Where(static ship => !ship.IsLocalPlayer))
            robot.Captain.Enabled = robot.Helm.Enabled = false;
        deed.Prepare(_game);
        // Whatever Prepare sent must be through before the cable is armed. A landing is prepared
        // by a take-off, which sends the same kind of packet and would otherwise be taken for the
        // deed.
        _game.AwaitRelay();
        bool isGiven = false,
            isLost = false;
        cable.TamperUp = frame =>
        {
            // The fifth byte marks a custom packet and the sixth is its id. Shorter frames do not
            // match, and once the packet has been seen the flag stays set.
            isGiven |= frame is [_, _, _, _, (byte)Packet.Custom, var id, ..] && id == (byte)deed.Packet;
            // If the packet must never arrive, its own frame is lost here. If only the answer is
            // to be lost, the frame passes, and the next one that comes down is lost instead.
            // After the first loss nothing more goes up.
            return isLost || isGiven && mishap == Mishap.NeverArrived ? Lose() : frame;
        };
        cable.Tamper = frame => isGiven ? Lose() : frame;

        deed.Act(_game);
        // The client has to notice the break itself before the cable is mended, or there would be
        // no return to test.
        _game.PlayUntil(() => isLost && !HWManager.isConnected);
        // Comes before the mending, because isGiven stays set and the first frame down would cut
        // the link again.
        cable.TamperUp = cable.Tamper = null;
        cable.Mend();
        AwaitReturn(match);

        Assert.Equal(Known(match), Shown(_game.Battle!));

        // Cuts only the wire to the relay and hands back an empty frame in place of the real one.
        byte[] Lose()
        {
            isLost = true;
            cable.Cut(Cable.Wires.Relay);
            return [];
        }
    }

    /// <summary>The second time the server lets him wait for a moment.</summary>
    [Fact]
    public void The_server_knows_that_a_boat_is_down_also_after_her_link_broke_twice_in_a_row()
    {
        _game.Logged.ExpectLostLink();
        _game.LogIn();
        _game.Board("Gato");
        Match match = _game.StartMatch();
        _game.Shown<SSControlPanel>().OnDiveButtonClicked();
        // The server must know of the dive before the first break, so that the test is about
        // keeping that state and not about delivering it.
        _game.PlayUntil(() => match.People[0].Ship.UnderWater);
        // The second break comes as soon as the client is back in the channel, without the time to
        // settle that AwaitReturn gives.
        for (int i = 0; i < 2; i++)
        {
            HWManager.Disconnect();
            _game.PlayUntil(static () => HWManager.isInChannel);
        }
        AwaitReturn(match);
        Assert.True(match.People[0].Ship.UnderWater);
    }

    /// <summary>
    /// Aims at a point straight ahead of the ship, measured from height 0. A ship at (10, 3, 20)
    /// whose Forward is (0, 0, 1) sends the squadron with distance 200 to (10, 0, 220).
    /// </summary>
    private static void Fly(float distance) =>
        Squadron.GoToAttack(GameShip.playerShip!.Node.Position with { Y = 0 } + GameShip.playerShip.Node.Forward * distance);

    /// <summary>Faster than the server, which would hold the game to real time.</summary>
    private static void FlyUntil(PlayedGame game, Func<bool> condition) =>
        game.PlayUntil(() =>
        {
            // Each check of the condition first plays one frame of 0.1 seconds, with the pacing
            // stopped anew before it.
            game.Battle!.StopPacing();
            game.Engine.Play(seconds: 0.1, frameLength: 0.1);
            return condition();
        });

    /// <summary>
    /// The lists are compared in order, so the lines here and in Shown must keep the same wording
    /// and sequence. A change to one needs the same change in the other. The server's squadron
    /// counts as in the air when its status is TakeOff.
    /// </summary>
    private static List<string> Known(Match match) =>
        [
            .. match.Seats.Select(static seat => $"{seat.Id}: {seat.Ship.Durability}, under water {seat.Ship.UnderWater}"),
            .. match.People[0].Data.ItemData.UsedItems.Select(static item => $"supply {item.Key} used {item.Value.UsedTimes} times"),
            .. match
                .People[0]
                .Data.AllPlanes.Values.Select(static plane =>
                    $"squadron {plane.ObdectId}: {plane.TeamDurability}, in the air {plane.Status == PlaneState.TakeOff}"
                ),
        ];

    private static List<string> Shown(BattleManager battle)
    {
        PlayerBattleData own = battle.PlayerBattleDatas[battle.LocalPlayerId];
        return
        [
            .. battle.GetAllShips().Select(static ship => $"{ship.playerId}: {ship.CurDurability}, under water {ship.isUnderWater}"),
            .. own.ItemData.UsedItems.Select(static item => $"supply {item.Key} used {item.Value.UsedTimes} times"),
            .. own
                .AllPlanes.Keys.Select(id => battle.GetGamePlane(id)!)
                .Select(static plane => $"squadron {plane.PlaneId}: {plane.Data.TeamDurability}, in the air {plane.IsAirborne}"),
        ];
    }

    /// <summary>
    /// Waits for the relay twice: once for what the return itself brings, and once more for what
    /// the half second of play after it has sent.
    /// </summary>
    private void AwaitReturn(Match match)
    {
        _game.PlayUntil(() => HWManager.isInChannel && match.People[0].IsPresent);
        _game.AwaitRelay();
        _game.Play(seconds: 0.5);
        _game.AwaitRelay();
    }

    /// <param name="Packet">What the act sends.</param>
    private sealed record Deed(string Name, string Ship, HawserPacket.Packet Packet, Action<PlayedGame> Act)
    {
        /// <summary>
        /// Runs after the match has started and before the cable is armed. By default it does
        /// nothing.
        /// </summary>
        public Action<PlayedGame> Prepare { get; init; } = static _ => { };
    }
}
