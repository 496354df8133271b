using Orvanta.Common.proto;
using Ostrel.Client.Battle;
using Ostrel.Server.Battles;

namespace Ostrel.Client.Tests.Battle;

public sealed class MatchTests : IDisposable
{
    private readonly PlayedGame _game = new();

    public void Dispose() => _game.Dispose();

    [Fact]
    public void A_new_player_presses_the_button_fights_and_is_paid()
    {
        _game.LogIn();
        long gold = UserData.Instance.GetItem("gold");

        Match match = _game.StartMatch();
        BattleManager battle = _game.Battle!;
        Assert.Equal("ladder", match.Mode.Key);
        Assert.Equal(match.Seats.Select(seat => seat.Id), battle.GetAllShips().Select(ship => ship.playerId));
        Assert.All(battle.GetAllShips(), ship => Assert.True(ship.identity.isMine));

        GameShip enemy = battle.GetAllShips().First(ship => !ship.isAlliance);
        battle.Reports.Send(
            Hawser.HawserPacket.Packet.UnderAttack,
            new UnderAttackPacket
            {
                AttackPlayerId = _game.PlayerId,
                UnderAttackPlayerId = enemy.playerId,
                AttackType = BattleAttackType.he_gun,
                Body = BattleShipBodyType.normalBody,
                Data = { 0, 0 },
            }
        );
        _game.PlayUntil(() => enemy.CurDurability < enemy.durability);

        BattleSummarize summary = _game.EndMatch();
        Assert.Equal((BattleResult.win, 3), (summary.Summarize!.Result, summary.Summarize.Sinks));
        Assert.True(UserData.Instance.GetItem("gold") > gold);
        _game.PlayUntil(() => battle.IsBattleEnd && !HWManager.isConnected);
    }
}
