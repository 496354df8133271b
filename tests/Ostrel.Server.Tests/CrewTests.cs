/*
 * Checks the rules for sailors and accessories, mostly by sending named calls as a logged-in
 * player and then reading the answers, pushes and holdings. xUnit builds the class anew for each
 * test, so every test has its own server and player. States that calls would reach only slowly are
 * written straight into the player's data with World.Do, and tests of prices and talent odds ask
 * the server's tables directly. Refused returns the error of a call that was turned down, while
 * some calls answer normally and carry the failure in the Error of their response. Time passes
 * when a test advances the server's clock.
 */
using Orvanta.Common.Battle;
using Orvanta.Common.proto;
using Ostrel.Rules.Catalogue;
using Ostrel.Rules.Shop;

namespace Ostrel.Server.Tests;

public sealed class CrewTests : IDisposable
{
    private readonly TestServer _server = new();
    private readonly TestPlayer _player;

    public CrewTests() => _player = _server.LogIn();

    public void Dispose() => _server.Dispose();

    [Fact]
    public void A_recruit_takes_a_station_and_who_sat_there_goes_ashore()
    {
        PlayerShip ship = _player.Ships[0];
        // Read before the exchange, so its PlayerSailorId still names the sailor who is about to
        // be relieved.
        PlayerShipSailorSlot slot = ship.SailorSlots[0];
        PlayerSailor recruit = _player
            .Call<CallUpResponse>("Sailor.CallUp", new CallUpRequest { playerShipId = ship.Id, Pos = slot.Index })
            .Sailor!;
        // Takes away the pushes gathered so far, so that the one read below is the answer to
        // LoadSailor and not to the call-up.
        _player.TakePushes();
        _player.Do(
            "Sailor.LoadSailor",
            new LoadSailorRequest
            {
                PlayerSailorId = recruit.PlayerSailorId,
                PlayerShipId = ship.Id,
                EquippedPos = slot.Index,
            }
        );

        var moved = _player.Push<PlayerSailors>().Sailors.ToDictionary(sailor => sailor.PlayerSailorId, sailor => sailor.EquippedPos);
        // One push must tell of both sailors: the recruit now has the station's index, and the one
        // he relieved has -1, which stands for no station.
        Assert.Equal((slot.Index, -1), (moved[recruit.PlayerSailorId], moved[slot.PlayerSailorId]));
        Assert.Equal(recruit.PlayerSailorId, _player.Ships[0].SailorSlots.Single(taken => taken.Index == slot.Index).PlayerSailorId);

        // Emptying one station leaves exactly one to fill, so the first CallUpFull brings a single
        // sailor and the second finds the ship full.
        _player.Do("Sailor.UnloadSailor", new UnloadSailorRequest { PlayerShipId = ship.Id, Pos = slot.Index });
        Assert.Single(_player.Call<CallUpFullResponse>("Sailor.CallUpFull", ship.Id).Sailors);
        Assert.Equal(Constants.SailorShipSailorFull, _player.Call<CallUpFullResponse>("Sailor.CallUpFull", ship.Id).Error);
    }

    [Fact]
    public void Sailors_of_a_nation_share_no_name_or_face_while_unused_ones_are_left()
    {
        // Twelve sailors at once make shared names and faces likely if the server draws them
        // blindly. In each nation the number of different names and of different faces must equal
        // the number of sailors. Books are left out, as they are items held among the sailors.
        _server.Give(_player, ("sailor_gunner_1", 12));

        Assert.All(
            _player.Sailors.Where(sailor => !sailor.IsBook).GroupBy(sailor => sailor.Nation),
            nation =>
                Assert.Equal(
                    (nation.Count(), nation.Count()),
                    (nation.DistinctBy(sailor => sailor.I18nName).Count(), nation.DistinctBy(sailor => sailor.Avatar).Count())
                )
        );
    }

    [Theory]
    [InlineData(0, false, "gold", 25_000)]
    [InlineData(2, false, "diamond", 25)]
    [InlineData(9, false, "diamond", 100)]
    [InlineData(1, true, "season_pass_point_2", 40)]
    public void A_price_follows_the_repeats_and_an_event_halves_it_except_for_rented_sailors(
        int changes,
        bool isRented,
        string item,
        long amount
    )
    {
        // The sale is on in every row. The rows for sailors who aren't rented therefore hold
        // halved prices: 25,000 gold stands for a full price of 50,000, and 25 and 100 diamonds
        // for 50 and 200. The rented sailor's row holds the full 40, paid in the season pass's own
        // points.
        var sale = new Activity { Type = (int)CrewDiscount.sailorTransNation, Levels = { new() { TargetValue = 50 } } };
        var sailor = new PlayerSailor { NationResetCount = changes, Attributes = isRented ? """{"type":"season_pass","number":2}""" : "" };

        PlayerItem price = _server.Server.World.Tables.CrewPrices.Nation(sailor, new EventOffers([sale], now: 1, joinedAt: 0));

        Assert.Equal((_server.Id(item), amount), (price.Id, price.Value));
    }

    [Fact]
    public void Restoring_the_price_of_a_talent_costs_less_than_the_change_it_spares_even_while_that_is_halved()
    {
        Tables.GameTables tables = _server.Server.World.Tables;
        // The halved price is the hardest case: if restoring costs less than the change even now,
        // it also does at the full price.
        var sale = new Activity { Type = (int)CrewDiscount.sailorResetTalent, Levels = { new() { TargetValue = 50 } } };
        // One kind for each quality is enough for a check that goes through the qualities.
        foreach (SailorInfoPrototype kind in tables.Careers.Records.Values.DistinctBy(kind => kind.Quality))
        {
            PlayerSailor sailor = kind.ToSailor();
            // Empty attributes make him an owned sailor, as in the price test above, where the
            // rented one carries a season pass entry.
            sailor.Attributes = "";
            // Four changes are the count at which the next test sees a restoration accepted; at
            // three it is refused.
            sailor.TalentResetCount = 4;
            PlayerItem change = tables.CrewPrices.ResetTalent(sailor, new EventOffers([sale], now: 1, joinedAt: 0)),
                restoring = tables.CrewPrices.CleanTalentResetCount(sailor)!;
            // The ids are compared too, because a smaller amount means a lower price only in the
            // same currency.
            Assert.True(restoring.Id == change.Id && restoring.Value < change.Value, $"quality {kind.Quality}");
        }
    }

    [Fact]
    public void The_price_of_a_talent_is_restored_only_once_it_has_risen()
    {
        _server.Give(_player, ("diamond", 1000));
        long sailor = _player.Sailors[0].PlayerSailorId,
            diamonds = _player.Count(_server.Id("diamond"));
        // At three changes there is nothing to restore yet. The diamonds are counted again after
        // the refusal, to show that a refused call takes no payment.
        SetResets(3);
        Assert.Equal("crew_talent_cheap", _player.Refused("Sailor.CleanTalentResetCount", sailor));
        Assert.Equal(diamonds, _player.Count(_server.Id("diamond")));

        // The fourth change makes the restoration possible. It must set the count back to 0 and
        // cost diamonds, whose exact number is left to the price tables.
        SetResets(4);
        _player.Do("Sailor.CleanTalentResetCount", sailor);
        Assert.Equal(0, _player.Sailors[0].TalentResetCount);
        Assert.True(_player.Count(_server.Id("diamond")) < diamonds);

        // Writes the count on the server itself, which spares the test paying for real changes. It
        // picks the first sailor, the same one whose id was read above.
        void SetResets(int resets) =>
            _server.Server.World.Do(_player.Id, owner => owner.Get<PlayerSailors>().Sailors[0].TalentResetCount = resets);
    }

    [Fact]
    public void Books_teach_a_sailor_until_he_can_take_another_job()
    {
        _server.Give(_player, ("sailor_book_5", 5), ("gold", 10_000_000));
        PlayerSailor sailor = _player.Sailors.First(held => held.SailorTitleId == 21);
        // The five books are one entry with a Count and not five sailors, which is why Single
        // finds them.
        PlayerSailor books = _player.Sailors.Single(held => held.Type == NewbieSailorType.ExperienceSailor);
        var navigator = new SailorTransferRequest { PlayerSailorId = sailor.PlayerSailorId, TargetSailor = 22 };
        // Asked before the lesson to show that the level is what stands in the way; the same
        // request succeeds once the books are used.
        Assert.Equal(Constants.SailorTransLevelLow, _player.Refused("Sailor.Transfer", navigator));

        var lesson = new ExperienceAbsorbRequest
        {
            TargetSailorId = sailor.PlayerSailorId,
            SourceSailors =
            {
                new SailorAbsorb { PlayerSailorId = books.PlayerSailorId, Count = 4 },
            },
        };
        // Four of the five books are spent, so the entry stays with a Count of 1 and no id is
        // reported as deleted. Sending the same lesson again asks for four where one is left, and
        // so fails.
        Assert.Empty(_player.Call<ExperienceAbsorbResponse>("Sailor.ExperienceAbsorb", lesson).DeleteSailorIds);
        Assert.Equal(1, _player.Sailors.Single(held => held.PlayerSailorId == books.PlayerSailorId).Count);
        Assert.Equal(Constants.SailorExperienceNotEnough, _player.Call<ExperienceAbsorbResponse>("Sailor.ExperienceAbsorb", lesson).Error);

        _player.Do("Sailor.Transfer", navigator);
        // Battle experience has to be held before it can be exchanged for proficiency, so it is
        // given first.
        _server.Give(_player, ("battle_experience", 1000));
        _player.Do(
            "Sailor.ExchangeProficiency",
            new ExchangeProficiencyRequest { PlayerSailorId = sailor.PlayerSailorId, BattleExperience = 100 }
        );
        int talent = _player.Call<SailorTalentWakeResponse>("Sailor.TalentWake", sailor.PlayerSailorId).TalentId;
        // The talent that the answer names must also be stored with the sailor, at level 1. If he
        // has none, the pair falls back to (0, 0) and the comparison fails.
        Assert.Equal(
            (talent, 1),
            _player.Sailors.Single(held => held.PlayerSailorId == sailor.PlayerSailorId) is { Talent: { } woken }
                ? (woken.Id, woken.Level)
                : default
        );
    }

    [Fact]
    public void Every_talent_can_be_traded_for_another_however_often()
    {
        Tables.GameTables tables = _server.Server.World.Tables;
        foreach (SailorTemplate job in tables.Sailors.Templates.Values.Where(job => job.Quality >= SailorCareers.FirstJobQuality))
        foreach (SailorInfoPrototype kind in tables.Careers.Records.Values.Where(kind => kind.Type != NewbieSailorType.ExperienceSailor))
        {
            // Made anew for each pair of job and kind, because the draws below change his talent
            // and his reset count.
            PlayerSailor sailor = kind.ToSailor();
            sailor.SailorTitleId = job.Id;
            // Holds every talent that he could have by now. A sailor without one starts from what
            // he can draw with nothing to lose, hence Draw(0).
            HashSet<int> held = sailor.HasTalent ? [sailor.Talent!.Id] : Draw(0);
            // Each round replaces the set by all that can be drawn from its members, up to a reset
            // count of 4. As a set it can't outgrow the number of talents, whereas a list of all
            // paths would multiply. The brackets run the draws at once, so they still see this
            // round's count.
            for (; sailor.TalentResetCount < 4; sailor.TalentResetCount++)
                held = [.. held.SelectMany(Draw)];

            HashSet<int> Draw(int talent)
            {
                // The odds are asked of the sailor himself, so he must hold the talent to be
                // traded before TalentOdds is called.
                sailor.Talent = new SailorTalent { Id = talent };
                List<(SailorTalentTemplate Talent, double Chance)> odds = tables.Careers.TalentOdds(sailor);
                Assert.True(odds.Count > 0, $"{job.I18NTitle} of quality {kind.Quality} cannot lose talent {talent}");
                return [.. odds.Select(entry => entry.Talent.Id)];
            }
        }
    }

    [Fact]
    public void A_day_has_so_many_changes_of_nation_as_the_VIP_level_allows()
    {
        _server.Give(_player, ("sailor_gunner_1", 1), ("gold", 10_000_000), ("diamond", 10_000));
        // The gunner just given is expected at the end of the list; books are skipped, as they
        // have no nation to change.
        long sailor = _player.Sailors.Last(held => !held.IsBook).PlayerSailorId;
        // Two changes fit into the first day and the third is refused. The VIP level gained below
        // allows one more, so the fourth is refused. A day later the count starts afresh.
        Assert.Equal([3, 4], Move(3, 4));
        Assert.Equal("crew_day_limit", _player.Refused("Sailor.TransferNation", To(5)));

        _server.Give(_player, ("vip_experience", _server.Server.World.Vip.Levels[0].Experience));
        Assert.Equal([5], Move(5));
        Assert.Equal("crew_day_limit", _player.Refused("Sailor.TransferNation", To(6)));

        _server.Time.Advance(TimeSpan.FromDays(1));
        Assert.Equal([6], Move(6));

        SailorTransferNationRequest To(long nation) => new() { PlayerSailorId = sailor, TargetNationId = (int)nation };
        // The brackets carry out the changes on the spot and in order. Each entry is the nation
        // read back after its own change, so a change that was accepted but not stored would show.
        IEnumerable<long> Move(params long[] nations) =>
            [
                .. nations.Select(nation =>
                {
                    _player.Do("Sailor.TransferNation", To(nation));
                    return (long)_player.Sailors.Single(held => held.PlayerSailorId == sailor).Nation;
                }),
            ];
    }

    [Fact]
    public void A_change_of_nation_costs_no_more_than_was_agreed()
    {
        _server.Give(_player, ("sailor_gunner_1", 1), ("gold", 10_000_000));
        // Counted after the gift, which is large enough that lack of gold can't be the reason for
        // the refusal.
        long gold = _player.Count(FixedItemIds.Gold);
        var request = new SailorTransferNationRequest
        {
            PlayerSailorId = _player.Sailors.Last(held => !held.IsBook).PlayerSailorId,
            TargetNationId = 3,
            AgreedPrice = 1,
        };
        Assert.Equal("price_changed", _player.Refused("Sailor.TransferNation", request));
        Assert.Equal(gold, _player.Count(FixedItemIds.Gold));
    }

    [Fact]
    public void What_is_lent_is_taken_back_only_when_its_time_is_over_by_the_servers_clock()
    {
        // The loan starts now by the server's clock and lasts one day. The time comes from that
        // clock and not from the machine's, since the test moves only the former.
        string lent = $$"""{"type":"season_pass","time":"{{_server.Time.GetLocalNow():yyyy-MM-dd HH:mm:ss}}","valid_days":1}""";
        (Ints accessories, SailorRecoverRequest sailors) = (new Ints(), new SailorRecoverRequest());
        // Two turbines, of which one is lent below and the other stays the player's own, so that
        // the request mixes both.
        _server.Give(_player, ("turbine_1", 2));
        _server.Server.World.Do(
            _player.Id,
            owner =>
            {
                List<PlayerAccessory> gear = owner.Get<PlayerAccessories>().Accessories;
                PlayerSailor sailor = owner.Get<PlayerSailors>().Sailors[0];
                (gear[1].Attributes, sailor.Attributes, sailor.EquippedShipId) = (lent, lent, 0);
                accessories.Values.AddRange(gear.Select(accessory => accessory.Id));
                sailors.SailorIds.Add(sailor.PlayerSailorId);
                return true;
            }
        );

        // One lent piece is enough to refuse the whole request: both accessories must still be
        // there afterwards, the owned one included.
        Assert.Equal(Constants.PlayerItemIsRent, _player.Refused("Player.RecoverAccessory", accessories));
        Assert.Equal(Constants.PlayerItemIsRent, _player.Call<SailorRecoverResponse>("Sailor.SailorRecover", sailors).Error);
        Assert.Equal(2, _player.Call<PlayerAccessories>("Player.GetPlayerAccessories").Accessories.Count);

        // Moves the clock by exactly the length of the loan, so reaching its end must be enough.
        // The same two requests now succeed.
        _server.Time.Advance(TimeSpan.FromDays(1));
        _player.Do("Player.RecoverAccessory", accessories);
        Assert.True(_player.Call<SailorRecoverResponse>("Sailor.SailorRecover", sailors).Success);
    }

    [Fact]
    public void Full_barracks_keep_a_sailor_on_board_unless_his_lease_is_over()
    {
        PlayerShip ship = _player.Ships[0];
        PlayerShipSailorSlot slot = ship.SailorSlots[0];
        var relieve = new UnloadSailorRequest { PlayerShipId = ship.Id, Pos = slot.Index };
        // Enough sailors to fill the barracks, so nobody who comes ashore would find a place.
        _server.Give(_player, ("sailor_gunner_1", 200));
        Lend(days: 1);
        Assert.Equal(Constants.SailorBarracksFull, _player.Refused("Sailor.UnloadSailor", relieve));

        // The barracks are as full as before. What has changed is that the one-day lease ran out,
        // so he needs no place and may leave.
        _server.Time.Advance(TimeSpan.FromDays(2));
        _player.Do("Sailor.UnloadSailor", relieve);

        // Replaces the attributes of the sailor at the station, with the lease counted from the
        // server's time at the moment of the call.
        void Lend(int days) =>
            _server.Server.World.Do(
                _player.Id,
                owner =>
                    owner.Get<PlayerSailors>().Sailors.Find(sailor => sailor.PlayerSailorId == slot.PlayerSailorId)!.Attributes =
                        $$"""{"type":"season_pass","time":"{{_server.Time.GetLocalNow():yyyy-MM-dd HH:mm:ss}}","valid_days":{{days}}}"""
            );
    }

    [Fact]
    public void Nobody_and_nothing_leaves_a_ship_that_is_at_sea()
    {
        PlayerShip ship = _player.Ships[0];
        _server.Give(_player, ("turbine_1", 1));
        var gear = new SetShipAccessoryRequest
        {
            PlayerShipId = ship.Id,
            PlayerAccesoryId = _player.Call<PlayerAccessories>("Player.GetPlayerAccessories").Accessories[0].Id,
        };
        // The turbine is fitted and the relief called up while the ship is still in port, so that
        // later there is something to remove and someone to load.
        _player.Do("Player.SetShipInuseAccessory", gear);
        int station = ship.SailorSlots[0].Index;
        PlayerSailor relief = _player
            .Call<CallUpResponse>("Sailor.CallUp", new CallUpRequest { playerShipId = ship.Id, Pos = station })
            .Sailor!;
        // Puts the ship to sea by marking her with an expedition, without starting a real one.
        // This must come after the preparations above.
        _server.Server.World.Do(_player.Id, owner => owner.FindShip(ship.Id)!.ExpeditionId = 1);

        var ashore = new UnloadSailorRequest { PlayerShipId = ship.Id, Pos = station };
        Assert.Equal(Constants.PlayerShipInExpedition, _player.Refused("Sailor.UnloadSailor", ashore));
        var aboard = new LoadSailorRequest
        {
            PlayerSailorId = relief.PlayerSailorId,
            PlayerShipId = ship.Id,
            EquippedPos = station,
        };
        Assert.Equal(Constants.PlayerShipInExpedition, _player.Refused("Sailor.LoadSailor", aboard));
        // The request is used again with accessory 0, which asks for the slot to be emptied.
        gear.PlayerAccesoryId = 0;
        Assert.Equal(Constants.PlayerShipInExpedition, _player.Refused("Player.SetShipInuseAccessory", gear));
    }

    [Fact]
    public void Accessories_are_fitted_merged_and_taken_apart()
    {
        // Seven turbines cover the whole test: the first is fitted, the next five are merged and
        // the seventh is left over.
        _server.Give(_player, ("turbine_1", 7), ("gold", 10_000_000));
        long[] ids = [.. _player.Call<PlayerAccessories>("Player.GetPlayerAccessories").Accessories.Select(accessory => accessory.Id)];
        PlayerShip ship = _player.Ships[0];
        _player.Do(
            "Player.SetShipInuseAccessory",
            new SetShipAccessoryRequest
            {
                PlayerShipId = ship.Id,
                Index = 0,
                PlayerAccesoryId = ids[0],
            }
        );
        // A second turbine of the same kind is refused although it would go into another slot.
        Assert.Equal(
            Constants.SetShipInuseAccessoryInvalid,
            _player.Refused(
                "Player.SetShipInuseAccessory",
                new SetShipAccessoryRequest
                {
                    PlayerShipId = ship.Id,
                    Index = 1,
                    PlayerAccesoryId = ids[1],
                }
            )
        );

        // The first five include the fitted one, which can't be used up.
        Assert.Equal(CommonErrorCode.ComposeAccessoryEquippedOnShip, Merge(ids[..5]).Error);
        // Five entries but only four different accessories, so naming one twice doesn't make up
        // the number. Neither failure may consume anything, as the merge that follows needs these
        // same pieces.
        Assert.Equal(CommonErrorCode.ComposeAccessoryInsufficient, Merge([ids[1], ids[1], ids[2], ids[3], ids[4]]).Error);
        // The range takes ids 1 to 5, the five that are free, and yields one accessory of quality
        // 2.
        PlayerAccessory better = Merge(ids[1..6]).Accessory!;
        Assert.Equal(2, _server.Server.World.Tables.Catalogue.Items[better.PiAccessoryId].QualityId);

        // With the merged piece given back, the fitted turbine and the seventh must be what
        // remains, in that order.
        _player.Do("Player.RecoverAccessory", new Ints { Values = { better.Id } });
        Assert.Equal(
            [ids[0], ids[6]],
            _player.Call<PlayerAccessories>("Player.GetPlayerAccessories").Accessories.Select(accessory => accessory.Id)
        );

        ComposeAccessoryResponse Merge(long[] used)
        {
            var request = new Ints();
            request.Values.AddRange(used);
            return _player.Call<ComposeAccessoryResponse>("Player.ComposeAccessory", request);
        }
    }
}
