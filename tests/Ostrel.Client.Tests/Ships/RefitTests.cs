/*
 * Plays the refit menu and the screens around it: research, purchase and sale of ships, conversion
 * of experience, links and ship details. PressFor chooses a ship or component and presses the
 * action, Confirm answers the question that follows, and AwaitButton waits until the action's
 * label and the server are up to date. Prices are read from the labels with LastNumber before the
 * action, then compared with what the purse has lost, so a test fails if the shown and the charged
 * price differ. The labels change with each step, which makes the order of reading and pressing
 * matter.
 */
using System.Globalization;
using Keel;
using Orvanta.Common.proto;
using Ostrel.Client.Battle;
using Ostrel.Client.Hub;
using Ostrel.Client.Live;
using Ostrel.Client.Models;
using Ostrel.Client.Ships;
using Ostrel.Client.Shop;
using Ostrel.Rules.Shop;
using static Ostrel.Client.Tests.PlayedPort;

namespace Ostrel.Client.Tests;

public sealed class RefitTests : IDisposable
{
    private readonly PlayedPort _port = new();

    private PlayedGame Game => _port.Game;

    private static UserData Player => UserData.Instance;

    public void Dispose() => _port.Dispose();

    [Fact]
    public void A_researched_hull_costs_what_was_shown_shows_in_port_and_gives_the_promised_durability_in_battle()
    {
        (long gold, long experience) = (Player.GetItem("gold"), Player.BattleExperience);
        // Taken before the refit, to make sure that the promised durability is a real gain and not
        // the present value.
        double before = UserData.GetShipBasePropertyNameDict(TypeOf("Erie"), Own("Erie"))["durability"];
        _port.Click("ShipButtons/Refit");
        _port.Click("Parts/Erie_body_2");
        // It leads to the Albany too, which the player has.
        Assert.Equal(Localized.Text("refit_opens", TypeOf("Sampson").Name), _port.Find("Action/Note").Need<Label>().Text);
        // All three are read before the confirmation, since afterwards the panel shows the next
        // action.
        long price = LastNumber("Action/gold/Amount"),
            cost = LastNumber("Action/Research/Amount"),
            promised = LastNumber("Attributes/Lines/Value");

        Confirm();
        AwaitButton("ShipAttributePanelLabel0");

        Assert.Equal((gold - price, experience - cost), (Player.GetItem("gold"), Player.BattleExperience));
        Assert.True(promised > before);
        ShipFit refitted = ShipFit.New with { Body = 2 };
        // The model in the harbour is exchanged after the purchase, so its plan is awaited. The
        // ship in battle is compared with the same fit further down.
        Game.PlayUntil(() => _port.InHarbour!.Node.GetBelow<ShipView>()!.Model!.Plan.Fit == refitted);
        MainUISwitchContrller.Instance.Back();
        Game.StartMatch();
        GameShip ship = Game.Battle!.GetGameShip(Game.PlayerId)!;
        // The label holds a whole number, while the durability in battle may have a fraction.
        Assert.Equal(promised, ship.durability, tolerance: 1);
        Assert.Equal(refitted, ship.Model.Plan.Fit);
    }

    [Fact]
    public void The_next_ship_is_researched_with_her_predecessors_experience_first_then_bought_and_sold()
    {
        // Leaves the Erie 50 short of the cost. Her own experience is used up first, and the
        // missing 50 come out of the player's 100, which leaves 0 and 50.
        _port.GrantComponents("Erie", experience: TypeOf("Sampson").ResearchExperience - 50);
        _port.Click("ShipButtons/Research");
        _port.Click("ShipsTree(Clone)/Sampson");
        Confirm();
        AwaitButton("ShipAttributePanelLabel7");
        Assert.Equal((0, 50), (Own("Erie")!.Experience, Player.BattleExperience));
        Assert.Equal("Erie", Game.Shown<EliteShipTips>().ShipIcon.ShipProto.KeyName);
        // Takes the tip about the Erie out of the way of the next clicks.
        Game.Find<EliteShipTips>()!.Node.Destroy();

        // Works out the balance after the purchase while the label still shows the price. The same
        // label shows the proceeds of a sale once she is owned, which is why it is read again
        // below.
        long gold = Player.GetItem("gold") - LastNumber("Action/gold/Amount");
        Confirm();
        AwaitButton("ShipAttributePanelLabel4");
        Assert.Equal(gold, Player.GetItem("gold"));
        Assert.Contains("Sampson", _port.ShownCards);

        gold += LastNumber("Action/gold/Amount");
        Confirm("Sell");
        Game.AwaitServer();
        Game.Message("SellShipSuccess");
        Assert.Equal(gold, Player.GetItem("gold"));
        Assert.DoesNotContain("Sampson", _port.ShownCards);
        Assert.Equal(MainUIMenu.Main, MainUISwitchContrller.Instance.CurrentMenu);
        Assert.NotNull(MainSceneData.Instance.CurrentPlayerShip);
    }

    [Fact]
    public void Selling_the_equipped_ship_frees_her_crew_and_the_last_ship_is_kept()
    {
        foreach (string ship in new[] { "Erie", "Albany" })
        {
            long id = Own(ship)!.Id;
            RefitPanel.Open(TypeOf(ship));
            Confirm("Sell");
            Game.AwaitServer();
            _port.Confirm("SellShipSuccess");
            // Compares with the id taken before the sale, because the ship can no longer be looked
            // up by then.
            Assert.DoesNotContain(Player.PlayerSailors.Values, sailor => sailor.EquippedShipId == id);
        }
        Assert.Equal(Own("UI")!.Id, Player.EquipedShipId);

        RefitPanel.Open(TypeOf("UI"));
        // Pressed without Confirm, as no question comes for the last ship: the warning takes its
        // place.
        _port.Click("Action/Go");

        Game.Message("CanNotSellShipWarning");
    }

    [Fact]
    public void After_a_sale_a_ship_that_is_in_port_takes_over()
    {
        // The Albany is away on an expedition and may not take over, so the UI is the only ship
        // left to choose.
        _port.Change("Albany", static ship => ship.ExpeditionId = 1);
        // The record that changed last is the last of all.
        _port.Change("UI", static ship => ship.Experience = 1);
        RefitPanel.Open(TypeOf("Erie"));
        Confirm("Sell");
        Game.AwaitServer();
        _port.Confirm("SellShipSuccess");

        Assert.Equal((Own("UI")!.Id, "UI"), (Player.EquipedShipId, MainSceneData.Instance.CurrentShip!.KeyName));
    }

    [Fact]
    public void What_is_missing_is_named_before_any_question()
    {
        _port.Give("Benson");
        // As many berths as ships, so there is no room for another. The Kaba is researched on the
        // server first, so that the lack of a berth is what stops her purchase.
        _port.SetItem("ship_seats", Player.BerthsTaken);
        Game.OnServer(player => player.World.Harbour.Research(player, player.World.Tables.Catalogue.ShipOf("Kaba")!));
        Game.AwaitServer();
        // Each case names a ship, a component or null for the ship herself, and the message that
        // has to come. They are chosen so that a different thing is missing in each.
        foreach (
            (string ship, string? component, string message) in new[]
            {
                ("Wickes", null, "LocalizeString222"),
                ("Wickes", "Wickes_gun_2", "ShipAttributePanelLabel5"),
                ("Benson", "Benson_gun_3", "ShipAttributePanelLabel6"),
                ("Hood", null, "DiamondNotEnoughTips"),
                ("Kaba", null, "LackOfShipSeat"),
            }
        )
        {
            PressFor(ship, component);
            // The message is removed so that the next round cannot take it for its own.
            Game.Message(message).Node.Destroy();
        }

        PressFor("Benson", "Benson_gun_2");

        Assert.Equal(Localized.Text("LockOfShipExp"), Game.Shown<LackResourcePanel>().Detail.Text);
        // The player must not be asked to confirm something that he cannot pay for.
        Assert.Null(Game.Find<RefitTipsPanel>());
    }

    [Fact]
    public void A_refused_research_shows_the_reason_and_changes_nothing()
    {
        PressFor("Erie", "Erie_gun_2");
        Game.Shown<RefitTipsPanel>();
        // The gold goes after the question has opened. The client's own check has passed by then,
        // and the refusal has to come from the server.
        _port.SetItem("gold", 0);

        Game.Press<RefitTipsPanel>("Yes");

        Game.Message("E_ResearchError_InsufficientBalance");
        // The experience that the player began with is untouched, and the button offers the
        // research again.
        Assert.Equal(100, Player.BattleExperience);
        AwaitButton("ShipAttributePanelLabel2");
    }

    [Fact]
    public void A_research_that_is_asked_for_twice_before_the_reply_is_charged_once()
    {
        // Enough experience that a second charge would not fail for want of it and so go
        // unnoticed.
        _port.SetItem("battle_experience", 5000);
        long gold = Player.GetItem("gold");
        PressFor("Erie", "Erie_body_2");
        long price = LastNumber("Action/gold/Amount");

        // The buttons are clicked directly, one straight after the other, so that the second
        // confirmation is given before the first is answered.
        Game.Shown<RefitTipsPanel>().ConfirmButton.Need<Button>().Click();
        _port.Find("Action/Go").Need<Button>().Click();
        Game.Find<RefitTipsPanel>()!.ConfirmButton.Need<Button>().Click();

        AwaitButton("ShipAttributePanelLabel0");
        // Gives a second charge the time to arrive before the gold is compared.
        Game.AwaitServer();
        Assert.Equal(gold - price, Player.GetItem("gold"));
    }

    [Fact]
    public void Whoever_is_given_the_ship_that_he_is_about_to_buy_is_not_asked_to_sell_her()
    {
        _port.SetItem("diamond", 50_000);
        PressFor("Hood", component: null);
        Game.Shown<RefitTipsPanel>();
        // She arrives while the question about buying her is open. From then on the same action
        // would mean a sale.
        _port.Give("Hood");

        Game.Press<RefitTipsPanel>("Yes");
        Game.Play(seconds: 0.5);
        // Neither a sale is offered nor a purchase made: no question is left, and the diamonds are
        // still there.
        Assert.Null(Game.Find<RefitTipsPanel>());
        Assert.Equal(50_000, Player.GetItem("diamond"));
    }

    [Fact]
    public void A_research_that_is_confirmed_without_a_link_is_done_once_when_the_link_is_back()
    {
        Game.Logged.ExpectLostLink();
        long gold = Player.GetItem("gold");
        PressFor("Erie", "Erie_body_2");
        long price = LastNumber("Action/gold/Amount");

        Game.EndServer();
        // Waits until the client has noticed the loss, so that the confirmation is given without a
        // link.
        Game.PlayUntil(() => LoadingScreen.Instance.InternetConnect.Active);
        Game.Shown<RefitTipsPanel>().ConfirmButton.Need<Button>().Click();
        Game.StartServer();

        AwaitButton("ShipAttributePanelLabel0");
        // One price is gone: the request was neither lost nor sent twice.
        Assert.Equal(gold - price, Player.GetItem("gold"));
    }

    [Fact]
    public void A_ship_on_loan_is_bought_at_the_discount_that_is_shown()
    {
        _port.Give("Hood", TimeSpan.FromHours(100));
        _port.SetItem("diamond", 50_000);
        MainUISwitchContrller.Instance.ChangeMenu(MainUIMenu.ShipsTree);
        Game.PlayUntil(() => _port.Shows("ShipsTree(Clone)/Hood"));
        string saved = _port.Find("ShipsTree(Clone)/Hood").Need<ResearchCard>().Discount.Text;
        RefitPanel.Open(TypeOf("Hood"));
        long price = LastNumber("Action/diamond/Amount");

        Confirm();

        // An expiry of 0 marks a ship that is the player's for good.
        Game.PlayUntil(() => Own("Hood")!.ExpiredAt == 0);
        Game.AwaitServer();
        // At least 1 and less than the full price, or there would be no discount to compare.
        Assert.InRange(price, 1, TypeOf("Hood").PriceValue - 1);
        // The card shows the saving in whole per cent. A price of 800 out of 1000 is 80 per cent,
        // which gives -20%.
        Assert.Equal($"-{100 - Math.Round(price * 100.0 / TypeOf("Hood").PriceValue)}%", saved);
        Assert.Equal(50_000 - price, Player.GetItem("diamond"));
    }

    [Fact]
    public void Experience_is_converted_from_one_elite_ship_after_the_other()
    {
        _port.Give("Hood");
        _port.Give("Atlanta");
        _port.GrantComponents("Hood", experience: 100);
        _port.GrantComponents("Atlanta", experience: 500);
        // The Erie has by far the most experience but is not elite, so her 9000 must not count.
        _port.Change("Erie", ship => ship.Experience = 9000);
        _port.Click("Currencies/9");
        ExchangeBattleExperiencePanel panel = Game.Shown<ExchangeBattleExperiencePanel>();
        long rate = Game.World.Tables.Number("exchange_battle_experience_rate");
        // The Hood's 100 and the Atlanta's 500 make 600. The division drops what is not enough for
        // a whole diamond.
        Assert.Equal(600 / rate, panel.Diamonds.Most);

        // One point more than two diamonds buy, so the amount is rounded up to three diamonds and
        // 3 * rate experience.
        panel.Node.Send("InputExperienceChange", $"{(2 * rate) + 1}");
        Game.Press<ExchangeBattleExperiencePanel>("Yes");
        Game.Press<ShopGoodsBuyComfirmView>("Yes");

        Game.PlayUntil(() => Player.BattleExperience == 100 + (3 * rate));
        Game.AwaitServer();
        // Three of 200 diamonds are gone. The Hood is emptied first and the Atlanta gives the
        // rest, which leaves her 500 - (3 * rate - 100), the same as 600 - 3 * rate.
        Assert.Equal((197, 0, 600 - (3 * rate)), (Player.GetItem("diamond"), Own("Hood")!.Experience, Own("Atlanta")!.Experience));
    }

    [Fact]
    public void Experience_is_not_converted_at_the_rate_of_an_event_that_has_ended()
    {
        _port.Give("Hood");
        _port.GrantComponents("Hood", experience: 500);
        TimeSpan left = Game.AwaitEvent(static any => any.Type == ShipPrices.ExperienceRateType);
        _port.Click("Currencies/9");
        // The question opens while the event is on and thus holds its rate. The clock then passes
        // the end of the event before the answer.
        Game.Press<ExchangeBattleExperiencePanel>("Yes");
        Game.Clock.Skip(left);
        long usual = Game.World.Tables.Number("exchange_battle_experience_rate");
        Game.PlayUntil(() => Game.Shown<ExchangeBattleExperiencePanel>().RateLabel.Text == $"1 = {usual}");
        Game.Press<ShopGoodsBuyComfirmView>("Yes");
        // The old question is refused, and nothing is converted at either rate.
        Game.AwaitNotice("price_changed");

        Game.Press<ExchangeBattleExperiencePanel>("Yes");
        Game.Press<ShopGoodsBuyComfirmView>("Yes");
        // The second attempt goes through at the usual rate and takes one diamond's worth from the
        // ship.
        Game.PlayUntil(() => Own("Hood")!.Experience == 500 - usual);
    }

    [Fact]
    public void What_the_player_has_unfolded_stays_open_when_something_arrives()
    {
        RefitPanel.Open(TypeOf("Erie"));
        _port.Click("Attributes/body");
        // Any push would do; this one has nothing to do with the ship, yet it makes the screens
        // refresh.
        _port.SetItem("diamond", 1);
        Game.Play(seconds: 0.1);

        Assert.True(_port.Shows("Attributes/Lines/Value"));
    }

    [Fact]
    public void Links_open_the_tree_of_a_nation_and_the_refit_of_a_ship_with_her_skin()
    {
        ActivityLinks.Follow("ShipsTree.DE", -1);
        Game.PlayUntil(() => _port.Shows("ShipsTree(Clone)/Bismarck"));
        ActivityLinks.Follow("ShipsTree.JP", -1);
        // Both ships are checked, because the tree has to drop the first nation when it shows the
        // second.
        Game.PlayUntil(() => _port.Shows("ShipsTree(Clone)/Yamato") && !_port.Shows("ShipsTree(Clone)/Bismarck"));

        // It matters only for the ship in the link whether she is away.
        _port.Change("Erie", static ship => ship.ExpeditionId = 1);
        // The link holds the id of the ship's type and then that of the skin, parted by dots.
        ActivityLinks.Follow($"Refit.{TypeOf("Yamato").ShipProtoId}.800107", -1);
        _port.AwaitShip("Yamato");
        Assert.Equal(800107, Game.Shown<RefitPanel>().Choice.Skin?.Id);

        MainUISwitchContrller.Instance.ChangeMenu(MainUIMenu.Main);
        _port.AwaitShip("Erie");
    }

    [Fact]
    public void After_a_link_to_a_skin_the_strip_marks_her_ship()
    {
        _port.Give("Yamato");
        // Puts the mark on the Erie first, so that it has to move for the test to pass.
        _port.Choose("Erie");
        ActivityLinks.Follow($"Refit.{TypeOf("Yamato").ShipProtoId}.800107", -1);
        _port.AwaitShip("Yamato");
        MainUISwitchContrller.Instance.ChangeMenu(MainUIMenu.Main);

        // The whole list is compared, so a second marked card would fail the test as well.
        Assert.Equal(["Yamato"], _port.Strip.Cards.Where(static card => card.IsSelected).Select(static card => card.ShipProto.KeyName));
    }

    [Fact]
    public void The_details_and_the_yard_views_follow_the_current_ship()
    {
        _port.Click("ShipButtons/Details");
        UiRoot.Open<ShipInfoBar>("ShipYard");
        // The two ships have opposite weapons: what the one has, the other lacks. Each box
        // therefore has to appear and to vanish when the choice changes.
        foreach ((string ship, string has, string lacks) in new[] { ("UI", "mine", "vice_gun"), ("Albany", "vice_gun", "mine") })
        {
            _port.Choose(ship);
            Game.Play(seconds: 0.1);
            foreach (string screen in new[] { "ShipInformation(Clone)", "ShipYard(Clone)" })
                Assert.Equal((true, false), (_port.Shows($"{screen}/Boxes/{has}"), _port.Shows($"{screen}/Boxes/{lacks}")));
            // The cast drops the fraction, since the row shows a whole number.
            Assert.Equal((long)MainSceneData.Instance.CurrentShipProperties!["durability"], LastNumber("ShipYard(Clone)/Rows/Value"));
        }
    }

    /// <summary>
    /// Opens the refit menu for a ship and presses its action. Without a component the action
    /// concerns the ship herself, for example her purchase.
    /// </summary>
    private void PressFor(string ship, string? component)
    {
        RefitPanel.Open(TypeOf(ship));
        if (component is not null)
            _port.Click($"Parts/{component}");
        _port.Click("Action/Go");
    }

    /// <summary>
    /// Presses the action and answers the question that it raises. It does not wait for the result,
    /// so a caller that compares balances has to do that itself.
    /// </summary>
    private void Confirm(string button = "Yes")
    {
        _port.Click("Action/Go");
        Game.Press<RefitTipsPanel>(button);
    }

    /// <summary>What the action has cost is known then, too: the ship and the purse come in pushes of their own.</summary>
    private void AwaitButton(string text)
    {
        // The text is a key, which is translated before it is compared with the button.
        Game.PlayUntil(() => _port.TextOf("Action/Go/Text") == Localized.Text(text), text);
        Game.AwaitServer();
    }

    /// <summary>
    /// Gives the number after the last blank of a label: "1,200 1,350" gives 1350. The short play
    /// lets the label catch up first. Only digits and thousands separators are accepted, so a last
    /// word with a sign, a unit or a decimal point makes Parse throw.
    /// </summary>
    private long LastNumber(string label)
    {
        Game.Play(seconds: 0.05);
        return long.Parse(_port.TextOf(label).Split(' ')[^1], NumberStyles.AllowThousands, CultureInfo.InvariantCulture);
    }
}
