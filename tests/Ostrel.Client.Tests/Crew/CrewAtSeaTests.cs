/*
 * Takes the crew into a match and compares both sides of it: what skills and talents add to the
 * ship, and what losses cost the crew. Each test prepares the crew on its screen, goes back to the
 * hub and starts the match from there.
 */
using Keel;
using Orvanta.Common.Battle;
using Orvanta.Common.proto;
using Ostrel.Client.Crew;
using Ostrel.Server.Crew;

namespace Ostrel.Client.Tests.Crew;

/// <summary>What a crew does in a match, and a match to a crew.</summary>
public sealed class CrewAtSeaTests : CrewScreen
{
    [Fact]
    public void Skills_and_talents_reach_the_players_own_ship_in_a_match()
    {
        Give("sailor_wheeler", 1);
        PlayerSailor wheeler = Select(ashore => ashore.HasTalent);
        Port.SetItem("battle_experience", 1000);
        Click("InfoPage/Appoint", "Station0", "InfoPage/Practise", "Many/All", "SailorPractice(Clone)/Confirm");
        // Values without the effects of the crew, by which the match's values are divided below.
        var bare = UserData.GetPlayerShipProperties(Crew.Ship).Items.ToDictionary(property => property.Id, property => property.Value);
        SkillValue speed = wheeler.Skills()[0];
        double range = wheeler.TalentLevel()!.Share;
        MainUISwitchContrller.Instance.Back();

        Game.StartMatch();
        PlayerShipData ship = Game.Battle!.PlayerBattleDatas[Game.PlayerId].ShipData;
        // The talent takes effect only once the match runs. The margin of 0.1 percent keeps
        // rounding from ending the wait.
        Game.PlayUntil(() => ship.GetProertyValue(ShipPropertyId.GunMaxRange) > bare[ShipPropertyId.GunMaxRange] * 1.001);

        Assert.Equal(1 + range, ship.GetProertyValue(ShipPropertyId.GunMaxRange) / bare[ShipPropertyId.GunMaxRange], precision: 4);
        Assert.Equal(1 + speed.Share, ship.GetProertyValue(ShipPropertyId.MaxVelocity) / bare[ShipPropertyId.MaxVelocity], precision: 4);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Losses_cost_either_gold_or_what_the_station_learns(bool isReplaced)
    {
        Port.Find("Stations/Supply").Need<Toggle>().IsOn = isReplaced;
        Settle();
        PlayerSailor sailor = Crew.SailorAt(0)!;
        MainUISwitchContrller.Instance.Back();
        long id = Game.PlayerId;
        Server.Battles.Seat seat = Game.StartMatch().Seats.Single(seat => seat.Id == id);
        // Stands in for losses in battle by emptying the formation of the sailors on the player's
        // ship.
        Game.OnServer(_ => seat.Ship.SailorData!.Sailors.ForEach(served => served.CurFormation = 0));

        long wages = Game.EndMatch().Summarize!.Rewards!.SailorSupplyGold;

        // Both parts follow the switch: with supply on, wages are paid and the sailor learns; with
        // it off, neither happens.
        Assert.Equal(
            (isReplaced, isReplaced),
            (wages > 0, Game.OnServer(player => Academy.Find(player, sailor.PlayerSailorId).Proficiency) > 0)
        );
    }
}
