/*
 * Plays the wheel's one open place through the player's own calls: picking an item, changing it,
 * being refused, and then opening wheels to see the pick come out. Every pick goes through Choose,
 * and the diamonds are counted before and after, so the order of the picks matters: each
 * successful one changes what the next costs.
 */
using Orvanta.Common.proto;
using Ostrel.Rules.Catalogue;

namespace Ostrel.Server.Tests;

public sealed class WheelTests : IDisposable
{
    private const int ChoicePlace = 9;

    private readonly TestServer _server = new();
    private readonly TestPlayer _player;

    public WheelTests() => _player = _server.LogIn();

    public void Dispose() => _server.Dispose();

    [Fact]
    public void A_place_of_the_wheel_gives_what_the_player_picked_and_each_change_of_mind_costs_more()
    {
        // The diamonds must cover both paid changes, and the wheels all 200 openings below.
        _server.Give(_player, ("diamond", 100), ("treasure_wheel", 200));
        long before = _player.Count(FixedItemIds.Diamond);
        Assert.True(Choose("turbine_4").Success);
        // A refused price must leave both the diamonds and the pick alone. The default of 0 is
        // accepted even where the change costs something.
        Assert.Equal("price_changed", Choose("rangefinder_4", agreedPrice: -1).Error);
        Assert.Equal(before, _player.Count(FixedItemIds.Diamond));
        Assert.True(Choose("rangefinder_4").Success);
        Assert.True(Choose("armour_belt_4").Success);
        // Three picks succeeded: the first was free, the second cost 20 and the third 40.
        Assert.Equal(before - 20 - 40, _player.Count(FixedItemIds.Diamond));

        // Refused in turn: the item already picked, one that is not on offer, and a good item at
        // two wrong places.
        Assert.Equal(Constants.InvalidItem, Choose("armour_belt_4").Error);
        Assert.Equal(Constants.InvalidItem, Choose("gold_crate").Error);
        Assert.Equal(Constants.InvalidItem, Choose("turbine_4", place: 1).Error);
        Assert.Equal(Constants.InvalidItem, Choose("turbine_4", place: int.MaxValue).Error);

        // The pick comes up by chance, so many wheels are opened. It must appear itself, never the
        // choose_crate whose place it takes.
        OpenPackageResponse opened = _player.Call<OpenPackageResponse>(
            "Player.OpenPackage",
            new OpenPackageReq { ItemId = _server.Id("treasure_wheel"), Count = 200 }
        );
        Assert.Contains(opened.Items, item => item.Id == _server.Id("armour_belt_4"));
        Assert.DoesNotContain(opened.Items, item => item.Id == _server.Id("choose_crate"));
    }

    private OpenPackageResponse Choose(string item, int place = ChoicePlace, long agreedPrice = 0) =>
        _player.Call<OpenPackageResponse>(
            "Player.SetOptionalWheelPackage",
            new SetOptionalWheelPackageRequest
            {
                PackageId = _server.Id("treasure_wheel"),
                OptionalPackageSelectInfo = new OptionalPackageSelectItem
                {
                    SelectItemId = _server.Id(item),
                    OptionalPackage = new PlayerItem { Id = _server.Id("choose_crate"), Order = place },
                },
                AgreedPrice = agreedPrice,
            }
        );
}
