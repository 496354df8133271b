/*
 * Exercises the player's items, equipped ship, fuel, season pass and ranks on a fresh TestGame for
 * each test. The constructor registers an observer that records item changes as an id and a
 * difference, so a test can compare what was announced with what it set. Expected numbers build on
 * the login that TestGame makes up, such as 50,000 gold, and time passes when a test advances the
 * game's clock.
 */
using Orvanta.Common.proto;

namespace Ostrel.Client.Tests.Data;

public sealed class PlayerItemTests : IDisposable
{
    private readonly TestGame _game = new();
    private readonly List<(long Id, long Change)> _told = [];

    public PlayerItemTests() =>
        NotificationCenter.DefaultCenter.AddObserver(this, PlayerTopics.ItemChanged, news => _told.Add(((long)news[0]!, (long)news[1]!)));

    private UserData Player => _game.Player;

    public void Dispose() => _game.Dispose();

    [Fact]
    public void Whoever_listens_is_told_of_every_real_change()
    {
        _game.Logged.Expect("no such item");
        long gold = ItemId.Gold;
        // Gold starts at 50,000, so this call and the next leave its value alone, and just one of
        // the two is told, with a change of 0. The third gives 49,000 - 50,000 = -1000, and
        // crystal, which the login did not bring, goes from 0 to 7.
        Player.SetItem("gold", 50_000, 0, "");
        Player.SetItem("gold", 50_000, 10, "");
        Player.SetItem("gold", 49_000, 10, "");
        Player.SetItem("crystal", 7, 0, null);
        Player.SetItem("no such item", 7, 0, null);
        Assert.Equal([(gold, 0), (gold, -1000), (ItemId.Crystal, 7)], _told);
    }

    [Fact]
    public void A_resumed_session_replaces_the_items_only_when_it_brings_some()
    {
        Player.Refresh(new RecheckSessionResponse { Success = true });
        Assert.Equal(50_000, Player.GetItem("gold"));
        // Success stays unset here and the items are taken all the same.
        Player.Refresh(
            new RecheckSessionResponse
            {
                PlayerItems = new()
                {
                    Items =
                    {
                        new PlayerItem { Id = ItemId.Gold, Value = 7 },
                    },
                },
            }
        );
        Assert.Equal(7, Player.GetItem("gold"));
    }

    [Fact]
    public void Boxes_are_marked_when_there_are_more_of_them()
    {
        (long silver, long bronze) = (TestGame.ItemOf("silver_crate").Id, TestGame.ItemOf("bronze_crate").Id);
        // The login brought 2 silver crates and 5 bronze ones. Silver rises to 3 and then 4 but is
        // listed once as new, bronze falls to 0 and is not listed, and gold is no box, so it stays
        // out of mBagItems too.
        Player.SetItem(silver, 3, 0, "");
        Player.SetItem(silver, 4, 0, "");
        Player.SetItem(bronze, 0, 0, "");
        Player.SetItem("gold", 1, 0, "");
        Assert.Equal(new Dictionary<long, long> { [silver] = 4, [bronze] = 0 }, Player.mBagItems);
        Assert.Equal($"[{silver}]", _game.Engine.Preferences.GetText($"new_items@{TestGame.PlayerId}"));
    }

    [Fact]
    public void The_current_ship_is_one_that_the_player_has()
    {
        Player.SetEquipedShipId(TestGame.SecondShip);
        Assert.Equal(TestGame.SecondShip, Player.EquipedShipId);
        // The player has no ship 99, so the earlier choice stands.
        Player.SetEquipedShipId(99);
        Assert.Equal(TestGame.SecondShip, Player.EquipedShipId);
        // Takes away the equipped ship itself, so the id falls back to the ship that is left, and
        // to 0 when none is.
        Player.Ships!.Ships.RemoveAt(1);
        Assert.Equal(TestGame.FirstShip, Player.EquipedShipId);
        Player.Ships.Ships.Clear();
        Assert.Equal(0, Player.EquipedShipId);
    }

    [Fact]
    public void Fuel_grows_back_up_to_its_limit_and_keeps_the_bonus()
    {
        long period = GameDataManager.ShareManager.GetGameOption(GameOptionType.FuelIncreaseSecond);
        // The login's 40 plus its bonus of 5. Three periods add 3, and after 1000 more the growth
        // stops at the limit of 100, with the bonus on top: 105.
        Assert.Equal(45, Player.CurrentFuel);
        _game.Time.Advance(TimeSpan.FromSeconds(period * 3));
        Assert.Equal(48, Player.CurrentFuel);
        _game.Time.Advance(TimeSpan.FromSeconds(period * 1000));
        Assert.Equal(105, Player.CurrentFuel);
    }

    [Fact]
    public void A_season_pass_can_be_used_for_a_week_after_its_end()
    {
        Rules.Catalogue.SeasonPassProto pass = ItemManager.GetVaildSeasonPassConfigs().First();
        SetPass(daysSinceEnd: 6);
        Assert.NotNull(Player.GetValidPlayerSeasonPass(pass.SeasonPassItemID));
        SetPass(daysSinceEnd: 8);
        Assert.Null(Player.GetValidPlayerSeasonPass(pass.SeasonPassItemID));

        void SetPass(int daysSinceEnd)
        {
            // For daysSinceEnd 6 the pass began 16 days ago and ran for 10, so it ended 6 days ago
            // and is still within the week; for 8 it began 18 days ago and is past it.
            DateTimeOffset begin = _game.Time.GetLocalNow().AddDays(-daysSinceEnd - 10);
            Player.SetItem(
                pass.SeasonPassItemID,
                1,
                0,
                $$"""{"type":"season_pass","time":"{{begin:yyyy-MM-dd HH:mm:ss}}","valid_days":10}"""
            );
        }
    }

    [Fact]
    public void Ranks_and_vip_levels_follow_from_experience()
    {
        GameDataManager ranks = GameDataManager.ShareManager;
        PlayerRank second = ranks.GetNextRank(0);
        Assert.Equal((1, 2), (Player.PlayerLevel, second.Level));
        Player.SetItem("experience", second.RequiredExperience, 0, "");
        Assert.Equal(2, Player.PlayerLevel);
        // Past the last rank there is no higher one, so the next rank is the current one.
        Assert.Equal(ranks.GetNextRank(long.MaxValue), ranks.GetCurrentRank(long.MaxValue));

        IReadOnlyList<VipLevel> vip = ranks.VipLevels;
        // One point below the first threshold is level 0, the threshold itself is already level 1,
        // and the highest level equals the number of entries.
        Assert.Equal(
            [0, 1, vip.Count],
            new[] { vip[0].Exprience - 1, vip[0].Exprience, long.MaxValue }.Select(Player.GetCurrentPlayerVipLevel)
        );
    }
}
