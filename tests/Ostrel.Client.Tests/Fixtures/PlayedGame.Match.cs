using Hawser;
using Keel;
using Orvanta.Common.proto;
using Ostrel.Client.Battle;
using Ostrel.Client.Hub;
using Ostrel.Rules.Catalogue;
using Ostrel.Server.Battles;

namespace Ostrel.Client.Tests;

/// <remarks>This part fights matches on the server.</remarks>
public sealed partial class PlayedGame
{
    public long PlayerId
    {
        get
        {
            Enter();
            return UserData.Instance.Info?.Id ?? 0;
        }
    }

    /// <summary>Null outside a battle scene.</summary>
    public BattleManager? Battle => Engine.Singles.Get<BattleManager>();

    /// <summary>The server's side of this player's running match.</summary>
    public Match? Match => World.Get<Matches>().Of(PlayerId);

    /// <summary>Gives the player a ship with a full crew, and makes her the one that fights next.</summary>
    public void Board(string ship)
    {
        long id = 0;
        OnServer(player =>
        {
            ShipProto type = player.World.Tables.Catalogue.ShipOf(ship)!;
            PlayerShip given = player.World.Harbour.Hand(player, type);
            foreach (int station in player.World.Crew.FreeStations(given))
                player.World.Crew.Assign(
                    player,
                    player.World.Crew.CallUp(player, type.NationId, type.SailorStaions[station]),
                    given,
                    station
                );
            id = given.Id;
        });
        PlayUntil(() => UserData.Instance.GetShip(id) is not null);
        UserData.Instance.SetEquipedShipId(id);
    }

    public void PressToBattle() => Shown<StartButton>().Start.Click();

    /// <summary>From the hub into the open fight.</summary>
    public Match StartMatch()
    {
        PressToBattle();
        return ReachFight();
    }

    /// <summary>On from the queue. The countdown is skipped, for all games of the test.</summary>
    public Match ReachFight()
    {
        PlayUntil(() => Match?.Schedule is not null, "the schedule");
        Match match = Match!;
        // A skip while the relay greets a client would set his clock wrong.
        PlayUntil(AreAllLinked, "the relay");
        if (match.Schedule!.StartAt - Clock.GetUtcNow().ToUnixTimeMilliseconds() is > 0 and var left)
            Clock.Skip(TimeSpan.FromMilliseconds(left));
        PlayUntil(() => Battle is { GamePrepareFinished: true }, "the fight");
        return match;

        bool AreAllLinked()
        {
            bool areLinked = _world.Games.TrueForAll(game => game.IsLinkedTo(match));
            Enter();
            return areLinked;
        }
    }

    /// <summary>After a restart of his game the player logs in, and takes back the ship that he has in a running fight.</summary>
    public Match Rejoin()
    {
        LogIn();
        PlayUntil(() => Find<ConfirmPanel>() is { } question && IsOnTop(question.OkButton));
        Find<ConfirmPanel>()!.OkButton.Click();
        Match match = ReachFight();
        PlayUntil(() => GameShip.playerShip is { Driver: ShipDriver.Player });
        return match;
    }

    /// <summary>Tells the server that this player's shell has struck.</summary>
    public void Hit(long victim) => TestBattle.ReportHit(Battle!, PlayerId, victim);

    /// <summary>Until the relay has served all that this client has sent, and the client what was sent to it before.</summary>
    public void AwaitRelay()
    {
        Enter();
        object listener = new();
        bool isServed = false;
        NotificationCenter center = NotificationCenter.DefaultCenter;
        center.AddObserver(listener, BattleLoadingScene.RefreshBattleLoadingStatusNotify, _ => isServed = true);
        HWManager.client.Flush();
        // Whoever is ready already is only told who else is.
        Battle!.Reports.Send(HawserPacket.Packet.Ready, new ProtoInt32 { Value = 100 });
        PlayUntil(() => isServed || Battle is not { IsBattleEnd: false }, "the relay's answer");
        center.RemoveObserver(listener);
    }

    /// <summary>The server sinks one side. Returns the player's summary once his client has acknowledged it.</summary>
    public BattleSummarize EndMatch(bool isVictory = true)
    {
        Match match = Match!;
        long side = match.People.First(seat => seat.Id == PlayerId).Side;
        match.WinBy(isVictory ? PlayerId : match.Seats.First(seat => seat.Side != side).Id);
        return AwaitSummary(match);
    }

    public BattleSummarize AwaitSummary(Match match)
    {
        PlayUntil(() => UserData.Instance.ReadReportBattleIds.Contains(match.Id), "the summary");
        return Call<BattleSummarize>("Player.GetSummarizeDetail", match.Id);
    }

    /// <summary>Or has no part in the match.</summary>
    private bool IsLinkedTo(Match match)
    {
        Enter();
        return Match != match || HWManager.isConnected;
    }
}
