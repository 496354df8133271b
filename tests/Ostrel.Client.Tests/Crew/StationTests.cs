using Keel;
using Orvanta.Common.proto;
using Ostrel.Client.Crew;
using Ostrel.Server.Crew;

namespace Ostrel.Client.Tests.Crew;

/// <summary>Who has which station on board.</summary>
public sealed class StationTests : CrewScreen
{
    [Fact]
    public void Recruits_take_free_stations_and_sailors_swap_stations_with_the_barracks()
    {
        PlayerSailor first = Crew.curPlayerSailor!;
        // He looks for somebody in the barracks first, and then rather takes a recruit.
        Click("Relieve", "Station0", "Vacancy/Appoint", "Vacancy/Hire", "Ways/One");
        Pay("SailorRecruitPanel(Clone)", "gold", "Confirm");
        Assert.False(Port.Shows("Barracks/Appointing"));
        PlayerSailor recruit = Crew.SailorAt(0)!;
        Assert.NotEqual((first.I18nName, first.Avatar), (recruit.I18nName, recruit.Avatar));

        Click("GetSailorInfoTips(Clone)/Ok");
        Select(ashore => ashore == first);
        Click("InfoPage/Appoint", "Station0");

        Assert.Equal((first, false), (Crew.SailorAt(0), recruit.HasStation));
        AssertSameAsServer();
    }

    [Fact]
    public void The_hub_shows_the_face_of_the_first_sailor_on_board()
    {
        MainUISwitchContrller.Instance.Back();
        Assert.Equal(Crew.SailorAt(0)!.Avatar, Port.Find("ShipButtons/Crew/Portrait").Need<Sprite>().Name);

        Port.RelieveCrew();
        Settle();
        Assert.Equal((false, true), (Port.Shows("ShipButtons/Crew/Face"), Port.Shows("ShipButtons/Crew/Icon")));
    }

    [Fact]
    public void A_new_ship_is_offered_the_crew_of_her_predecessor()
    {
        PlayerShip erie = Crew.Ship;
        PlayerSailor captain = Crew.SailorAt(0)!;
        Rules.Catalogue.ShipProto next = SuccessorOf(erie);
        MainUISwitchContrller.Instance.Back();
        Port.Give(next.KeyName);

        GameUtil.ShowItemsPanel([new PlayerItem { Id = next.ShipProtoId, Value = 1 }], "test");
        Game.Press<ShowItemsFormBoxControl>("Ok");
        Game.Press<SailorInheritancePanel>("Inherit");
        Settle();

        long ship = PlayedPort.Own(next.KeyName)!.Id;
        Assert.Equal((ship, ship), (captain.EquippedShipId, UserData.Instance.EquipedShipId));
        AssertSameAsServer();
    }

    [Fact]
    public void A_new_ship_gets_nobody_who_is_on_an_expedition_with_her_predecessor()
    {
        string next = SuccessorOf(Crew.Ship).KeyName;
        Port.Change("Erie", ship => ship.ExpeditionId = 1);
        Port.Give(next);
        PlayerShip ship = PlayedPort.Own(next)!;

        Assert.False(SailorInheritancePanel.Show(ship)!.Inherit.Active);
        var request = new SailorInheritRequest { PlayerShipId = ship.Id };
        Assert.Equal(Constants.PlayerShipInExpedition, Game.Call<SimpleResponse>("Sailor.Inherit", request).Error);
    }

    [Fact]
    public void A_sailor_who_moves_within_his_ship_leaves_his_old_station()
    {
        PlayerSailor captain = Crew.SailorAt(0)!;
        Crew.LoadSailor(captain, 1, () => { });
        Settle();

        Assert.Equal((null, captain), (Crew.SailorAt(0), Crew.SailorAt(1)));
        AssertSameAsServer();
    }

    [Fact]
    public void The_supply_switch_goes_back_when_it_is_flipped_too_soon()
    {
        Toggle supply = Port.Find("Stations/Supply").Need<Toggle>();
        supply.IsOn = false;
        // Any longer, and a busy machine would take more than the pause.
        Game.PlayUntil(() => !Crew.Ship.SailorAutoSupply);
        supply.IsOn = true;
        Assert.False(supply.IsOn || Game.OnServer(player => player.Ships.Exists(ship => ship.Id == Crew.Ship.Id && ship.SailorAutoSupply)));

        Game.Play(seconds: 3);
        supply.IsOn = true;
        Settle();
        Assert.True(Crew.Ship.SailorAutoSupply);
    }

    [Fact]
    public void The_supply_switch_holds_although_news_of_the_ship_arrive_meanwhile()
    {
        long id = Crew.Ship.Id;
        Game.OnServer(player => player.ShipChanged(player.FindShip(id)!));
        Port.Find("Stations/Supply")!.Need<Toggle>().IsOn = false;
        Settle();
        Assert.False(Crew.Ship.SailorAutoSupply);
    }

    private static Rules.Catalogue.ShipProto SuccessorOf(PlayerShip ship) =>
        GameTables.Catalogue.Ships.First(type =>
            type.PreShipProtos.FirstOrDefault()?.ShipProtoId == ship.PiShipId && PlayedPort.Own(type.KeyName) is null
        );
}
