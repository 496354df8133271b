/*
 * Strips a new player of fuel, crew and sound ships, leaves him 30 gold, and checks that he can
 * still repair, fight and earn through the ordinary calls.
 */
using Orvanta.Common.proto;
using Ostrel.Rules.Catalogue;
using static Orvanta.Common.proto.CommonErrorCode;

namespace Ostrel.Server.Tests;

public sealed class LastResortTests : IDisposable
{
    private readonly Arena _arena = new();

    public void Dispose() => _arena.Dispose();

    [Fact]
    public void A_player_without_sound_ship_crew_gold_and_fuel_gets_into_battle_and_earns_again()
    {
        TestPlayer player = _arena.Server.LogIn();
        _arena.Change(
            player,
            (owner, _) =>
            {
                (owner.Get<PlayerFuel>().Value, owner.Get<PlayerFuel>().Bonus) = (0, 0);
                // Far below the 36,000 that each repair costs.
                owner.Items.Set("gold", 30);
                owner.Items.Set("diamond", 0);
                owner.Get<PlayerSailors>().Sailors.Clear();
                foreach (PlayerShip ship in owner.Ships)
                {
                    ship.SailorSlots.Clear();
                    ship.RepairGold = 36_000;
                }
            }
        );
        RepairShipResponse Repair(PlayerShip ship) =>
            player.Call<RepairShipResponse>("Game.RepairShip", new RepairShipRequest { PlayerShipId = ship.Id });
        PlayerShip chosen = _arena.ShipOf(player);

        // Shows that the damage does bar him, so the repair below is what lets him in.
        Assert.Equal(Constants.ShipNotHasRepaired, _arena.Queue(player, Arena.Regular).Error);
        // The repair runs before the gold is counted. It succeeds for the 30 he has, which leaves
        // him nothing, so another ship is then refused.
        Assert.Equal((ErrorNone, 30), (Repair(chosen).Error, (int)(30 - player.Count(FixedItemIds.Gold))));
        Assert.Equal(GoldInsufficient, Repair(player.Ships.First(ship => ship.Id != chosen.Id)).Error);

        Fighter own = _arena.Fight(Arena.Regular, player)[0];
        // He loses on purpose: with no gold before the match, any amount afterwards is pay for a
        // defeat.
        _arena.MatchOf(player)!.WinBy(own.Enemies[0].Id);
        _arena.Summary(own);
        Assert.True(player.Count(FixedItemIds.Gold) > 0);
    }
}
