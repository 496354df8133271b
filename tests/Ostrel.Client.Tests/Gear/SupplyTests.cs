/*
 * Plays the loading of consumables through the port's panels, with client and server both running.
 * A test clicks its way by the paths of the controls, plays on until the answer shows, and then
 * compares the client's slot, and at times the server's store, with what is expected. The tests of
 * the automatic supply switch start from LoadLargeKit, which leaves the large kit loaded, the
 * switch on and the store empty.
 */
using Keel;
using Orvanta.Common.proto;
using Ostrel.Client.Gear;

namespace Ostrel.Client.Tests.Gear;

public sealed class SupplyTests : IDisposable
{
    private readonly PlayedPort _port = new();

    /// <summary>
    /// Looked up anew at each access, so a wait that reads it sees the slot change. It needs the
    /// Erie to be in the player's possession.
    /// </summary>
    private static PlayerShipConsumeSlot Slot => SupplyManager.GetPlayerConsumeSlot(PlayedPort.Own("Erie")!, 0);

    private static long LargeKit => ItemId.Get("repair_kit_2");

    public void Dispose() => _port.Dispose();

    [Fact]
    public void A_bought_consumable_is_paid_once_and_loaded_with_the_switch_as_it_stood()
    {
        _port.SetItem("repair_kit_2", 0);
        _port.Click("EquipedView/Supplies");
        _port.Click("SupplyPanel(Clone)/repair_kit_2");
        _port.Find("SupplyPanel(Clone)/Auto").Need<Toggle>().IsOn = true;
        // The price and 500 more: exactly 500 left over proves a single payment. The kit is still
        // counted once in the store after it has been loaded.
        _port.SetItem("gold", ItemManager.ItemDictionaryByKey["repair_kit_2"].SyntheticPrices[0].PriceValue + 500);
        _port.Click("SupplyPanel(Clone)/Info/Buy");
        _port.Game.PlayUntil(() => _port.Shows("SupplyPanel(Clone)/Installed"));

        Assert.Equal((LargeKit, true), (Slot.ConsumeItemId, Slot.AutoSupply));
        Assert.Equal((500, 1), _port.Game.OnServer(player => (player.Items.Count(ItemId.Gold), player.Items.Count(LargeKit))));
    }

    [Fact]
    public void The_storage_shows_supplies_and_leads_to_where_they_are_loaded()
    {
        _port.Click("Storage");
        _port.Click("ItemStorageScene(Clone)/smoke_generator_2/Item");
        Assert.EndsWith(PlayedPort.TypeOf("Erie").ShipTypeFamily.LocalName, _port.TextOf("ItemStorageScene(Clone)/About/Text"));
        _port.Click("ItemStorageScene(Clone)/Use");
        Assert.Equal(MainUIMenu.SupplyPanel, MainUISwitchContrller.Instance.CurrentMenu);
        Assert.Equal(Localized.Text("item_smoke_generator_2"), _port.TextOf("SupplyPanel(Clone)/Info/Name"));
    }

    [Fact]
    public void Whoever_fetches_diamonds_for_a_consumable_finds_it_chosen_when_he_comes_back()
    {
        _port.Click("EquipedView/Supplies");
        _port.Click("SupplyPanel(Clone)/smoke_generator_2");
        MainUISwitchContrller.Instance.ChangeMenu(MainUIMenu.ShopPrefab);
        _port.Game.Play(seconds: 0.3);
        MainUISwitchContrller.Instance.Back();
        _port.Game.Play(seconds: 0.3);
        Assert.Equal(Localized.Text("item_smoke_generator_2"), _port.TextOf("SupplyPanel(Clone)/Info/Name"));
    }

    [Fact]
    public void What_another_ship_has_used_up_need_not_be_bought_again()
    {
        Toggle auto = LoadLargeKit();

        // With the switch off and none in store, the kit is offered for sale again; with the
        // switch on, it counts as installed without a purchase.
        auto.IsOn = false;
        _port.Game.PlayUntil(() => _port.Shows("SupplyPanel(Clone)/Info/Buy"));
        Assert.False(Slot.AutoSupply);
        auto.IsOn = true;
        _port.Game.PlayUntil(() => _port.Shows("SupplyPanel(Clone)/Info/Installed"));
        Assert.True(Slot.AutoSupply);
    }

    [Fact]
    public void A_refused_switch_says_why_and_goes_back()
    {
        Toggle auto = LoadLargeKit();
        // The server's slot now holds the small kit, and the client isn't told. It still takes the
        // large one for loaded, so it sends a wish that the server refuses.
        _port.Change("Erie", static ship => ship.ConsumeSlots[0].ConsumeItemId = ItemId.Get("repair_kit"), tell: false);

        auto.IsOn = false;
        _port.Confirm(Constants.ConsuemItemNotEnough);
        Assert.Equal((true, true), (auto.IsOn, Slot.AutoSupply));
    }

    [Fact]
    public void A_switch_whose_answer_was_lost_with_the_link_shows_what_the_server_has()
    {
        _port.Game.Logged.ExpectLostLink();
        Toggle auto = LoadLargeKit();
        OnlineManager.ServiceConnection.ResetConnection();
        // Changed on the server alone, and the test never touches the switch itself: it can only
        // go off if the client takes over the server's state after the link was reset.
        _port.Change("Erie", static ship => ship.ConsumeSlots[0].AutoSupply = false, tell: false);

        _port.Game.PlayUntil(() => !auto.IsOn);
    }

    /// <summary>To be bought again, and with none left in store. Returns the switch for that.</summary>
    private Toggle LoadLargeKit()
    {
        _port.Click("EquipedView/Supplies");
        _port.Click("SupplyPanel(Clone)/repair_kit_2");
        Toggle auto = _port.Find("SupplyPanel(Clone)/Auto").Need<Toggle>();
        auto.IsOn = true;
        _port.Click("SupplyPanel(Clone)/Info/Replace");
        _port.Game.PlayUntil(() => Slot.ConsumeItemId == LargeKit);
        // Emptied only once the slot holds the kit, since loading it comes first.
        _port.SetItem("repair_kit_2", 0);
        return auto;
    }
}
