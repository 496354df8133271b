/*
 * Checks the items a ship carries: when they may be used, what they do, and how talents and free
 * uses change them. The constructor gives both ships the same slots; Use then tries an item and
 * returns the error code, while Call runs the handler of a talent directly on our ship. Uses,
 * cooldowns and statuses depend on the clock of TestBattle, so the calls to Pass between two uses
 * decide the result.
 */
using static Orvanta.Common.Battle.ShipPropertyId;

namespace Ostrel.Rules.Tests;

public sealed class ItemTests
{
    private static readonly ConsumableItem s_pump = ConsumableItem.Parse(
        501,
        "pump",
        33,
        """{"cd": 30, "usage-times": 2, "effects": [{"eff": [5, 10, 1, 0, 0.05, 0]}]}"""
    );

    /// <summary>
    /// No number of uses is written here, which is read as -1.
    /// </summary>
    private static readonly ConsumableItem s_extinguisher = ConsumableItem.Parse(
        503,
        "extinguisher",
        34,
        """{"cd": 10, "effects": [{"eff": [1, 0, 0, 0, 0, 0]}, {"eff": [2, 20, 1, 0, 0, 0]}]}"""
    );

    private readonly TestBattle _battle = new(null, s_pump, s_extinguisher);

    public ItemTests()
    {
        // The query is not turned into an array, so each player's enumeration makes slot objects
        // of its own. 0 and 999 match no item of the tables.
        IEnumerable<PlayerShipConsumeSlot> slots = new[] { 0, 501, 503, 999 }.Select(id => new PlayerShipConsumeSlot
        {
            ConsumeItemId = id,
        });
        foreach (PlayerBattleData player in _battle.Players)
            player.ItemData = new PlayerItemData(_battle.Rules.Tables.Items, slots);
    }

    private PlayerBattleData Us => _battle.Us;

    [Fact]
    public void A_repair_item_works_on_a_damaged_ship_as_often_as_it_may_and_not_too_soon()
    {
        Assert.Equal("E_CONSUME_INVALID_ITEM_ID", Use(999));
        // At full durability the pump is refused, and this attempt does not count as one of its
        // two uses.
        Assert.Equal("E_NOT_ADD_BLOOD", Use(501));
        Us.ShipData.Durability = 100;
        Assert.Equal("", Use(501));
        _battle.Pass(29.5);
        Assert.Equal("E_CONSUME_ITEM_NOT_READY", Use(501));
        _battle.Pass(0.5);
        // A single tick after 30 seconds pays all the outstanding repairs: 100 + 10 * 50 = 600.
        Us.ProcessShipBuffs([]);
        Assert.Equal(600, Us.ShipData.Durability); // ten times a twentieth, paid at the end
        Assert.Equal("", Use(501));
        // Long enough to rule out the cooldown, so the refusal comes from the number of uses.
        _battle.Pass(1000);
        Assert.Equal("E_CONSUME_ITEM_REACH_USE_LIMIT", Use(501));
    }

    [Fact]
    public void An_extinguisher_needs_a_debuff_and_then_protects()
    {
        Us.ShipData.AddBuffStatus(_battle.Status(BuffStatus.debuff_collision, 60));
        // A collision is not among the debuffs that the item ends, nor does HasDebuff count it at
        // the end of the test.
        Assert.Equal("E_CONSUEM_DEBUFF_NOT_EXIST", Use(503));
        Us.ShipData.AddBuffStatus(_battle.Status(BuffStatus.debuff_fire, 60));
        ShipChangedInfo change = Us.UseItem(503, out _)!;
        Assert.Equal(BuffStatus.debuff_fire, Assert.Single(change.EndBuffStatus).BuffStatus);
        Assert.Equal(BuffStatus.buff_immune_debuff_1, Assert.Single(change.ChgBuffStatus).BuffStatus);
        Assert.True(Us.ShipData.ImmuneDeffBuff(BuffStatus.debuff_fire));
        Assert.False(Us.ShipData.HasDebuff());
    }

    [Fact]
    public void Talents_change_the_items_of_their_own_ship()
    {
        // Talent 102 picks items by their kind: 33 is the pump, which goes from 2 uses to 3.
        // Talent 103 shortens all cooldowns by 15 %: 25.5 becomes 26 and 8.5 becomes 9, where
        // rounding to even would give 8.
        BuffManager.GetEffect(BuffType.BuffType102)!.Handler(Call(new BuffParams(33) { Z = ValueInfo.Numerical(1) }));
        BuffManager.GetEffect(BuffType.BuffType103)!.Handler(Call(new BuffParams { Z = ValueInfo.Ratio(-0.15) }));
        Assert.Equal([(3, 26), (-1, 9)], Us.ItemData.UsedItems.Values.Select(used => (used.Item.UsageTimes, used.Item.CdTime)));
        // The other ship keeps the old values, so a talent must not write to the item shared
        // through the tables.
        Assert.Equal([(2, 30), (-1, 10)], _battle.Them.ItemData.UsedItems.Values.Select(used => (used.Item.UsageTimes, used.Item.CdTime)));
        Assert.Equal(3, Us.ConsumableItemInfos.Items.Count);

        Us.ShipData.Durability = 100;
        Use(501);
        ShipChangedInfo ready = BuffManager
            .GetEffect(BuffType.BuffType603)!
            .Handler(Call(new BuffParams(100, 50) { Z = ValueInfo.Numerical(33) }))!;
        Assert.Equal([1.0, 501, 0], Assert.Single(ready.ChgBuffStatus).Data);
        // No time has passed since the last use, so only the talent can have ended the cooldown.
        Assert.Equal("", Use(501));
    }

    [Fact]
    public void An_item_used_for_free_is_not_used_up()
    {
        Us.ShipData.Durability = 100;
        Assert.Single(_battle.Rules.Buffs.UseConsumeItemFree(501, Us)!.ChgBuffStatus);
        Assert.Equal(0, Us.ItemData.UsedItems[501].UsedTimes);
        Assert.Null(_battle.Rules.Buffs.UseConsumeItemFree(999, Us));
    }

    /// <summary>
    /// The value 150 of privilege 201 becomes 1.5, while 249 and 102 keep theirs unchanged.
    /// </summary>
    [Theory]
    [InlineData(201, 150, 1.5)]
    [InlineData(249, 150, 150)]
    [InlineData(102, 20, 20)]
    public void Shares_of_rewards_are_written_in_percent(int id, int value, float result) =>
        Assert.Equal(result, new VipPrivilege(id, PrivilegeValueType.Add, 0, value).Value);

    private BuffCall Call(BuffParams parameters) => new(new BuffHook(Us, null, HandlingType.HandlingAtker, null), parameters);

    /// <summary>
    /// An empty string means that the item was used.
    /// </summary>
    private string Use(long item)
    {
        Us.UseItem(item, out string? error);
        return error;
    }
}
