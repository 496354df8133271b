/*
 * Plays the accessory screen of a new player against the local server: fitting, merging, sorting,
 * recycling, upgrading, resetting and comparing. Most tests set the player's items, let Open hand
 * out accessories and enter the screen, then click and wait until the client's data or a label
 * shows the result. AssertStored then compares client and server. Prices are read from the
 * server's tables, and each test adds a small remainder to them, so that a wrong charge shows in
 * what is left. Two tests act on the server while the link is being reset, to see that the client
 * catches up.
 */
using System.Text.RegularExpressions;
using Keel;
using Orvanta.Common.proto;
using Ostrel.Client.Gear;
using Ostrel.Rules.Catalogue;
using Ostrel.Rules.Gear;
using Ostrel.Server.Gear;
using Ostrel.Server.Tests;

namespace Ostrel.Client.Tests.Gear;

public sealed class AccessoryScreenTests : IDisposable
{
    private readonly PlayedPort _port = new();

    /// <summary>
    /// Read anew at each use, as the client's list changes with what the server sends. Tests index
    /// it in the order in which Open gave the accessories.
    /// </summary>
    private static List<PlayerAccessory> Held => UserData.Instance.PlayerAccessories!.Accessories;

    /// <summary>
    /// Null as long as nothing is fitted in the Erie's power slot.
    /// </summary>
    private static PlayerAccessory? Fitted => PlayedPort.Own("Erie")!.Fitted(AccessoryType.accessories_power);

    private AccessoryTables Rules => _port.Game.World.Get<Workshop>().Tables;

    public void Dispose() => _port.Dispose();

    [Fact]
    public void Replacing_puts_the_old_accessory_back_into_the_bag_and_a_closed_slot_takes_none()
    {
        Open(("turbine_1", 1), ("gearbox_2", 1), ("bulkhead_1", 1));
        // No cell was chosen, so this fits what the screen shows first, which is gearbox_2, the
        // one of highest quality.
        _port.Click("Shown/Equip");
        _port.Game.PlayUntil(() => Fitted?.Kind.KeyName == "gearbox_2");
        _port.Click("Cells/turbine_1/Item");
        _port.Click("Shown/Replace");
        _port.Game.PlayUntil(() => Fitted?.Kind.KeyName == "turbine_1");
        Assert.Equal(["gearbox_2", "bulkhead_1"], AccessoryManager.Spare.Select(spare => spare.Kind.KeyName));

        // Goes straight to the manager, past the screen. Held[2] is bulkhead_1, the third that was
        // given.
        AccessoryManager.SetShipInuseAccessory(PlayedPort.Own("Erie")!.Id, AccessoryType.accessories_armor, Held[2]);
        _port.Confirm(Constants.SetShipInuseAccessoryInvalid);
        Assert.False(Held[2].IsFitted);
    }

    [Fact]
    public void A_merge_uses_five_of_the_lowest_quality_that_has_enough_and_adds_its_result_once()
    {
        _port.SetItem("gold", 3000 + Rules.Merges[1].Cost.Value);
        // Five of quality 2 and six of quality 1 could both fill a merge; the lower quality must
        // be taken.
        Open(("turbine_2", 5), ("bulkhead_1", 6));
        long merges = _port.Game.World.Tables.Number("compose_accessory_max_count");
        _port.Game.Shown<AccessoryPanel>().Modes.Current = 1;
        _port.Click("Merge/Fill");
        _port.Click("Merge/Start");
        _port.Game.PlayUntil(() => _port.TextOf("Merge/Left") == Localized.Text("今日剩余次数:{0}", merges - 1));

        // Of eleven, five of quality 1 go and one of quality 2 comes, which leaves seven. A result
        // added twice would make eight.
        Assert.Equal([1, 2, 2, 2, 2, 2, 2], Held.Select(held => held.Kind.QualityId).Order());
        AssertStored(("gold", 3000));
    }

    [Fact]
    public void A_merge_over_a_dying_link_empties_the_slots_and_marks_what_it_made_as_new()
    {
        // Without this the errors that a cut connection logs would fail the test.
        _port.Game.Logged.ExpectLostLink();
        _port.SetItem("gold", Rules.Merges[1].Cost.Value);
        Open(("bulkhead_1", 5));
        AccessoryPanel screen = _port.Game.Shown<AccessoryPanel>();
        screen.Modes.Current = 1;
        _port.Click("Merge/Fill");
        // Copied before the link is reset, since the slots are to be emptied later.
        long[] used = [.. screen.Merge.Set.Placed.Select(placed => placed.Id)];
        OnlineManager.ServiceConnection.ResetConnection();
        // The merge is made on the server itself, so the client has sent no request whose reply
        // could tell it; it must learn of the change by other means.
        _port.Game.OnServer(player => player.World.Get<GearOffice>().Merge(player, used));

        _port.Game.PlayUntil(() => Held.Count == 1 && screen.Merge.Set.Placed.Count == 0);
        Assert.Contains(Held[0].Id, UserData.Instance.NewAccessoryIds);
    }

    [Theory]
    [InlineData("turbine_2", "bulkhead_1", "AccessorySystemLabel15")]
    [InlineData("turbine_6", "bulkhead_6", "LocalizeString314")]
    public void The_merge_slots_refuse_what_the_server_would(string first, string second, string reason)
    {
        Open((first, 1), (second, 1));
        var set = new MergeSet();
        set.Add(Held[0]);
        Assert.Equal(reason, set.Add(Held[1]));
        // Two accessories can never make up the five that a merge needs, so filling fails in both
        // cases.
        Assert.False(set.AddFull5MergingAccessory(Held));
    }

    [Fact]
    public void An_order_is_kept_when_the_bag_is_sorted_by_something_else()
    {
        Open(("turbine_2", 1), ("bulkhead_4", 1), ("gearbox_3", 1));
        AccessoryFilterAndSort filter = _port.Game.Shown<AccessoryPanel>().Filter;
        Assert.Equal([4, 3, 2], Qualities());

        Pick("Choice1", "Choice1");
        // This is the order in which they were given; by quality it neither rises nor falls.
        Assert.Equal([2, 4, 3], Qualities());
        Pick("Choice2");
        Assert.Equal([2, 3, 4], Qualities());

        IEnumerable<long> Qualities() => filter.GetFiltResult(Held).Select(one => one.Kind.QualityId);

        void Pick(params string[] choices)
        {
            Press<AccessoryFilterAndSort>("By");
            foreach (string choice in choices)
            {
                // Gives the selector time to open, or to move on to its next list, before the
                // choice is pressed.
                _port.Game.Play(0.3);
                Press<ChoiceSelector>(choice);
            }
            _port.Game.Play(0.3);
            // A selector that is still open after the last choice is removed, so that the next
            // Pick starts with a new one.
            _port.Game.Find<ChoiceSelector>()?.Node.Destroy();
        }
    }

    [Fact]
    public void Recycling_gives_what_was_promised_and_warns_of_parts_that_do_not_fit_the_box()
    {
        Open(("turbine_1", 1), ("gearbox_4", 1), ("bulkhead_1", 1));
        List<PlayerItem> yield = Rules.RecycleYield(Held.Where(held => held.Kind.KeyName != "bulkhead_1"));
        long room = Rules.PartsBox[1].MaximumCapacity;
        // Leaves the box one part short of room for the yield: with a capacity of 100 and a yield
        // of 30 the player starts with 71, would reach 101, and is warned of 1 too many.
        _port.SetItem("precision_parts", room + 1 - _port.Game.World.Amount("precision_parts", yield));
        _port.Game.Shown<AccessoryPanel>().Modes.Current = 2;
        _port.Click("Cells/turbine_1/Item");
        _port.Click("Cells/gearbox_4/Item");
        Assert.Equal(Localized.Text("gear_recycle_overflow", 1), _port.TextOf("Recycle/Overflow"));
        _port.Click("Recycle/Start");
        _port.Confirm("AccessoriesRecoveryConfirmTips");
        _port.Game.PlayUntil(() => Held.Count == 1);

        // The parts stop at the capacity, while the other item of the yield arrives in full.
        AssertStored(("precision_parts", room), ("item_310001", _port.Game.World.Amount("item_310001", yield)));
    }

    [Fact]
    public void An_upgrade_takes_all_its_steps_or_nothing_and_reaches_the_ship_that_wears_it()
    {
        Open(("turbine_3", 1));
        List<PlayerItem> costs = Rules.GetAccessoryUpgradeCosts(Held[0], targetLevel: 2)!;
        (long gold, long parts) = (_port.Game.World.Amount("gold", costs), _port.Game.World.Amount("precision_parts", costs));
        _port.SetItem("gold", gold + 2000);
        // One part too few for level 2, though there is gold enough, so a charge for only some of
        // the steps would show.
        _port.SetItem("precision_parts", parts - 1);
        _port.Click("Shown/Equip");
        _port.Game.PlayUntil(() => Fitted is not null);
        // Changes nothing, but makes the server report the ship again, so the upgrade has to reach
        // the ship as the client knows it after that.
        _port.Change("Erie", _ => { });
        _port.Click("Work/Upgrade");
        Press<AccessoryUpgrade>("More");
        Press<AccessoryUpgrade>("Start");
        _port.Game.Message("gear_precision_short").Node.Destroy();
        // Asks for the same upgrade past the screen, whose own check has just stopped it.
        AccessoryManager.UpgradeAccessory(Held[0], targetLevel: 2, done: () => { });
        _port.Confirm(Constants.CostNotEnough);
        AssertStored(("gold", gold + 2000), ("precision_parts", parts - 1));

        _port.SetItem("precision_parts", parts + 1);
        double before = Fitted!.Values[0].Value;
        // Takes both ends of the promised range without the sign: "+1.2~3.4%" yields 1.2 and 3.4.
        Match promised = Regex.Match(_port.Game.Shown<AccessoryUpgrade>().Growth.Text, @"[+-]([\d.]+)~([\d.]+)%");
        Press<AccessoryUpgrade>("Start");
        _port.Game.PlayUntil(() => Fitted.Level == 2);
        // Values are fractions and the text is in percent. The absolute value is needed because
        // some properties have negative values: from -0.05 to -0.07 is a gain of 2.
        double gain = Math.Abs(Fitted.Values[0].Value - before) * 100;
        Assert.InRange(gain, double.Parse(promised.Groups[1].Value), double.Parse(promised.Groups[2].Value));
        AssertStored(("gold", 2000), ("precision_parts", 1));
    }

    [Fact]
    public void Each_reset_costs_more_and_asks_first_until_the_player_declines_the_question()
    {
        Open(("turbine_3", 1));
        // The price rises with each reset, so the costs of the first two are put together and paid
        // from one sum.
        List<PlayerItem> costs = [.. Rules.Rolls[Held[0].PiAccessoryId].ResetConsumes.Take(2).SelectMany(cost => cost)];
        _port.SetItem("gold", 40_000 + _port.Game.World.Amount("gold", costs));
        _port.SetItem("precision_parts", 5 + _port.Game.World.Amount("precision_parts", costs));
        _port.Click("Work/Reset");
        Press<AccessoryReset>("Start");
        _port.Confirm("gear_reset_ask");
        _port.Game.PlayUntil(() => Held[0].ResetCount == 1);
        // No Confirm follows the next press. If the question still came, the count would stay at 1
        // and the wait would give up.
        _port.Game.Shown<AccessoryReset>().DontAskToday.IsOn = true;
        Press<AccessoryReset>("Start");
        _port.Game.PlayUntil(() => Held[0].ResetCount == 2);

        AssertStored(("gold", 40_000), ("precision_parts", 5));
    }

    [Fact]
    public void What_was_paid_over_a_dying_link_shows_when_it_is_back()
    {
        _port.Game.Logged.ExpectLostLink();
        Open(("turbine_3", 1));
        _port.SetItem("gold", 1_000_000);
        _port.SetItem("precision_parts", 1000);
        _port.Click("Work/Reset");
        AccessoryReset panel = _port.Game.Shown<AccessoryReset>();
        long id = Held[0].Id;
        OnlineManager.ServiceConnection.ResetConnection();
        // Returns the accessory as the server rolled it, from which the text that the panel must
        // show is worked out.
        PlayerAccessory rolled = _port.Game.OnServer(player => player.World.Get<GearOffice>().Reset(player, id));

        string property = rolled.Kind.GetAccessoryInfo(rolled.Values.FindAll(static value => value.IsMain));
        _port.Game.PlayUntil(() => panel.CurMainPropLabel.Text == property);
        Press<AccessoryReset>("Start");
        _port.Confirm("gear_reset_ask");
        // A count of 2 shows that the reset made during the break was counted as well.
        _port.Game.PlayUntil(() => Held[0].ResetCount == 2);
        Assert.Equal(Held[0].Kind.GetAccessoryInfo(Held[0].Values.FindAll(static value => value.IsMain)), panel.CurMainPropLabel.Text);
    }

    [Fact]
    public void The_parts_box_grows_by_one_level_for_its_price()
    {
        _port.SetItem("diamond", 10 + Rules.PartsBox[1].UpgradeItems.Single().Value);
        Open(("turbine_3", 1));
        _port.Click("Work/Upgrade");
        Press<AccessoryUpgrade>("Enlarge");
        Press<PrecisionPartsBoxUpgradePanel>("Start");
        // The player holds no parts, so only the capacity in the label changes.
        _port.Game.PlayUntil(() => _port.TextOf("PartsBox/BoxFill") == $"0/{Rules.PartsBox[2].MaximumCapacity}");

        Assert.Equal(2, _port.Game.OnServer(player => player.Info.PrecisionPartsBoxLevel));
        AssertStored(("diamond", 10));
    }

    [Fact]
    public void A_bag_of_five_hundred_makes_only_the_cells_in_view()
    {
        Open([.. Enumerable.Repeat(("turbine_3", 50), 10)]);
        _port.Game.PlayUntil(() => _port.Shows("Cells/turbine_3"));
        // The lower bound shows that the view is filled, the upper one that far fewer than 500
        // cells were made.
        Assert.InRange(_port.Find("Bag/Cells").Children.Count(), 20, 100);
    }

    [Fact]
    public void Accessories_are_compared_by_their_fixed_and_rolled_values_together()
    {
        var rolled = new PlayerAccessory { PiAccessoryId = ItemId.Get("turbine_3") };
        rolled.Values.Add(
            new PropertyValue
            {
                PropertyId = ItemManager.GetPropertyTypeByKeyName("max_acceleration")!.Id,
                PropertyType = 1,
                Value = -0.05,
            }
        );
        var plain = new PlayerAccessory { PiAccessoryId = ItemId.Get("turbine_2") };

        // The roll of -0.05 gives the -5%, and the fixed values of the two kinds give the +1%.
        // Both have the same colour, so the sign alone does not tell better from worse; swapping
        // the two turns signs and colour.
        Assert.Equal(["[33FFBB]+1%", "[33FFBB]-5%"], Amounts(rolled, plain));
        Assert.Equal(["[FF6A4D]-1%", "[FF6A4D]+5%"], Amounts(plain, rolled));

        static IEnumerable<string> Amounts(PlayerAccessory a, PlayerAccessory b) =>
            Regex.Matches(AccessoryTexts.GetComparedAccessoryPropertiesInfo(a, b), @"\[\w{6}\][^%]+%").Select(match => match.Value);
    }

    private void Open(params (string Key, int Count)[] accessories)
    {
        foreach ((string key, int count) in accessories)
            _port.Game.Give(key, count);
        // Counts the whole bag, so it must be empty before; a second call in one test would wait
        // in vain.
        _port.Game.PlayUntil(() => Held.Count == accessories.Sum(one => one.Count));
        _port.Click("EquipedView/Fittings");
    }

    private void Press<T>(string button)
        where T : Component => _port.Game.Press<T>(button);

    /// <summary>The server and the client agree on the accessories, and both have the amounts.</summary>
    private void AssertStored(params (string Item, long Count)[] amounts)
    {
        // Each side has objects of its own, so their texts are compared, and in order: the same
        // accessories in another order would fail.
        Assert.Equal(
            _port.Game.OnServer(player => player.Get<PlayerAccessories>().Accessories.Select(one => one.ToString()).ToList()),
            Held.Select(one => one.ToString())
        );
        foreach ((string item, long count) in amounts)
        {
            long id = ItemId.Get(item);
            Assert.Equal((count, count), (_port.Game.OnServer(player => player.Items.Count(id)), UserData.Instance.GetItem(id)));
        }
    }
}
