/*
 * Drives the battle screen with known events and reads back what it shows: the feed, score, icons,
 * notices, supplies, torpedo arrows, capture bar and pause panel. A TestBattle runs the skirmish,
 * the extensions in HudBattle cause hits, sinkings and fires and read the visible texts, and Play
 * lets the displays catch up before each check. The robots are kept from thinking, so that what
 * happens comes from the test.
 */
using System.Numerics;
using Keel;
using Orvanta.Common.proto;
using Ostrel.Client.Battle;

namespace Ostrel.Client.Tests;

public sealed class BattleDisplayTests : IDisposable
{
    /// <summary>
    /// Ships lists the own side first and then the enemies, in the order given here: Ships[1] is
    /// the Fletcher, Ships[2] the Fubuki, Ships[3] the Kongo and Ships[4] the Takao. Tests rely on
    /// these places, and on the repair kit being the last supply.
    /// </summary>
    private readonly TestBattle _battle = new(
        new SkirmishSetup(
            "TwinIslands",
            [
                new("Iowa", new Vector3(1024, 0, 650)) { Supplies = ["damage_control", "repair_kit"] },
                new("Fletcher", new Vector3(1060, 0, 700)),
            ],
            [new("Fubuki", new Vector3(1144, 0, 650)), new("Kongo", new Vector3(1024, 0, 800)), new("Takao", new Vector3(980, 0, 800))]
        )
        {
            RobotsThink = false,
        }
    );

    public BattleDisplayTests()
    {
        // The secondary guns would open fire by themselves.
        Own.HoldFire(this);
        _battle.Play(2);
    }

    /// <summary>
    /// Looked up on each use and not stored, because a test may start another battle, after which a
    /// kept ship would belong to the old one.
    /// </summary>
    private GameShip Own => _battle.Own;

    private List<GameShip> Ships => _battle.Manager.GetAllShips();

    public void Dispose() => _battle.Dispose();

    [Fact]
    public void Sinkings_reach_the_feed_the_score_the_icons_and_the_scoreboard()
    {
        (GameShip ally, GameShip first, GameShip second, GameShip third) = (Ships[1], Ships[2], Ships[3], Ships[4]);
        // The order matters: the player's first sinking gives first blood, the enemy's sinking of
        // the ally falls between, and the player's second one completes the double kill. That
        // makes two sinkings against one.
        first.SinkBy(Own);
        ally.SinkBy(second);
        second.SinkBy(Own);
        _battle.Play(0.2);

        Assert.Equal(
            [
                Localized.Text("MyFirstBloof"),
                Localized.Text("KillTheEnemy", Name(second), Name(ally)),
                Localized.Text("MyKillTheEnemy", Name(second)),
                $"{Name(Own)} · {Localized.Text("DoubleKill")}",
            ],
            _battle.Shown("KillFeed").Texts().TakeLast(4)
        );
        Assert.Contains(Localized.Text("KillNumLabel2"), _battle.Shown("InfoLines/Kill").Texts());
        Assert.Equal(["2", "07:58", "1"], _battle.Shown("BattleTopMenu/Score").Numbers());
        Color sunk = BattleTopMenu.Instance!.SunkColor;
        Assert.Equal([true, true, false], _battle.Shown("RightPart").AllBelow<Sprite>().Select(icon => icon.Color == sunk));

        BattleTopMenu.Instance.OnSituationButtonClicked();
        Node enemies = _battle.Engine.Scenes.Find(UiRoot.Name)!.GetBelow<BattleSituationPanel>()!.Enemies;
        // The survivor heads the list. Of the two sunk ships, the one that went down later, with a
        // sinking of its own, stands above the other.
        Assert.Equal([Name(third), Name(second), Name(first)], enemies.AllBelow<NamePlate>().Select(plate => plate.Name.Text));

        string Name(GameShip ship) => _battle.Manager.GetPlayerName(ship.playerId);
    }

    [Fact]
    public void Lines_are_not_repeated_make_room_for_new_ones_and_expire()
    {
        // Five calls give four different lines, since the repeated "two" is dropped, and only
        // three have room, so "one" gives way. Markup is off, which keeps the colour code and the
        // open brace as plain text.
        Node lines = _battle.Shown("InfoLines/Lines");
        foreach (string text in (string[])["one", "two", "two", "[FF0000]three", "four {"])
            BattleInfoManager.Instance!.AddInfo(text);
        _battle.Play(0.1);
        Assert.Equal(["two", "[FF0000]three", "four {"], lines.Texts());
        Assert.All(lines.AllBelow<Label>(), label => Assert.False(label.Markup));

        _battle.Play(4);
        Assert.Empty(lines.Texts());
    }

    [Fact]
    public void Hits_and_piercings_count_up_while_they_keep_coming()
    {
        (Node hits, Node pierced) = (_battle.Shown("Medals/Hits"), _battle.Shown("Medals/Pierced"));
        void Salvo(int shells)
        {
            for (int i = 0; i < shells; i++)
            {
                // The two counters have different sources: hits come from this event, piercings
                // from the damage packet sent by the next call. Both are needed for each shell.
                ProjectilesContainer.Instance.PlayerHit.Raise(new PlayerHit(Ships[3], BattleMedal.BulletHitEnemy));
                Ships[3].Hit(Own, 10, armour: BreakdownType.Breakdwon);
            }
            // Friendly fire is no feat.
            Ships[1].Hit(Own, 10, armour: BreakdownType.Breakdwon);
            _battle.Play(1);
        }

        Salvo(3);
        Salvo(2);
        Assert.Equal(["×5", "×5"], [.. hits.Numbers(), .. pierced.Numbers()]);

        // With the second that ended the last salvo this makes a pause of three seconds, long
        // enough for the counts to start again at 1. A pause of one second had let 3 + 2 run on to
        // 5.
        _battle.Play(2);
        Salvo(1);
        Assert.Equal(["×1", "×1"], [.. hits.Numbers(), .. pierced.Numbers()]);
        // One medal is kept for each shell on the enemy, 3 + 2 + 1 = 6; the hits on the ally add
        // none.
        Assert.Equal(6, _battle.Manager.BattleMedals.Count);
    }

    [Fact]
    public void The_fire_icon_counts_fires_and_stays_until_the_last_is_out()
    {
        Node icons = _battle.Shown("BuffIconMenu");
        // The fires need different fire points to burn side by side. After two seconds only the
        // longer one is left, and the notice that the fire is out must wait for it.
        Own.SetOnFire(firePoint: 0, seconds: 1);
        Own.SetOnFire(firePoint: 1, seconds: 3);
        Assert.Equal(["2"], icons.Texts());

        _battle.Play(2);
        Assert.Equal(["1"], icons.Texts());
        Assert.DoesNotContain(Localized.Text("BattleInfoRemoveBuffdebuff_fire"), _battle.Shown("InfoLines/Lines").Texts());

        _battle.Play(1.5);
        Assert.Empty(icons.Texts());
        Assert.Contains(Localized.Text("BattleInfoRemoveBuffdebuff_fire"), _battle.Shown("InfoLines/Lines").Texts());
    }

    [Fact]
    public void A_new_players_first_fire_points_at_damage_control_while_it_burns()
    {
        Node guide = _battle.Shown("BattleSupply/Guide");
        Own.SetOnFire(firePoint: 0, seconds: 1);
        _battle.Play(0.1);

        Assert.True(guide.Active);
        // Damage control is the first of the ship's supplies, so the guide has to stand above or
        // below the first button.
        Assert.Equal(_battle.Shown("BattleSupply/Buttons").Children[0].Position.X, guide.Position.X, tolerance: 1);
        _battle.Play(1.5);
        Assert.False(guide.Active);
    }

    [Fact]
    public void A_ship_without_damage_control_is_told_of_her_repair_kit_until_she_is_repaired()
    {
        _battle.Start(
            new SkirmishSetup("TwinIslands", [new("Fletcher") { Supplies = ["repair_kit"] }], [new("Fubuki")]) { RobotsThink = false }
        );
        _battle.Play(2);
        Node guide = _battle.Shown("BattleSupply/Guide");
        // Durability is written directly, without a packet from the server, so Damaged is raised
        // by hand to let the listeners know.
        Own.CurDurability = Own.durability / 2;
        Own.Damaged.Raise(new DamagePacket());
        _battle.Play(1);
        Assert.True(guide.Active);
        Own.CurDurability = Own.durability;
        _battle.Play(0.1);
        Assert.False(guide.Active);
    }

    [Fact]
    public void A_consumable_is_used_only_when_it_helps_and_its_button_survives_a_rebuild()
    {
        // The button is searched for again each time, because the announcement below rebuilds the
        // row and a kept node would be the old one.
        Node Supply() => _battle.Shown("BattleSupply/Buttons").Children[^1];
        long Uses() => _battle.Manager.GetPlayerBattleData(Own.playerId)!.ItemData.UsedItems.Values.Sum(item => item.UsedTimes);

        // At full durability the repair kit has nothing to mend, so the click must not use it up.
        // Once the ship is damaged, the first of two clicks uses it and the second falls into the
        // cooldown.
        Supply().Need<Button>().Click();
        Assert.Equal(0, Uses());

        Own.Hit(Ships[3], (int)Own.durability / 2);
        Supply().Need<Button>().Click();
        Supply().Need<Button>().Click();
        NotificationCenter.DefaultCenter.Announce(PVPBattleController.OnInitSupplyItem);
        _battle.Play(10.5);

        Assert.Equal(1, Uses());
        Orvanta.Common.Battle.ConsumableItem rules = Supply().Need<ItemCooldown>().Item!.Item;
        // The remaining time is rounded up: with a cooldown of 60 seconds, 49.5 would be left
        // after 10.5 and the button would show 50. A rebuilt button that began anew would show
        // more.
        Assert.Equal([$"{rules.CdTime - 10}"], Supply().Numbers());
        Assert.Contains($"{rules.UsageTimes - 1}", Supply().Texts());
    }

    [Fact]
    public void Torpedoes_from_starboard_share_an_arrow_on_the_right_until_they_are_gone()
    {
        Ships[2].Body.Teleport(new Vector3(1100, 0, 650), Quaternion.Identity);
        LSTurret tubes = Ships[2].Weapons.TorpedoTubes[0];
        tubes.SetTarget(Own.Node);
        // The tubes must first train on the target and be loaded, which can take a good while;
        // firing earlier would launch nothing to warn of.
        _battle.PlayUntil(() => tubes.IsTargetLocked() && tubes.IsReloadReady(), seconds: 120);
        tubes.Fire();
        _battle.PlayUntil(() => BattleInfoManager.Instance!.TorpedoCount > 1);
        _battle.Play(0.1);

        Vector3 arrow = _battle.Shown("InfoLines/Arrows/Arrow").Position;
        // The arrow lies to the right and at most about 18 degrees off the horizontal, since its
        // height is less than a third of its width.
        Assert.True(arrow.X > 3 * MathF.Abs(arrow.Y), $"The arrow is at {arrow}");
        int arrows = _battle.Shown("InfoLines/Arrows").Children.Count(static threat => threat.Child("Arrow")!.Active);
        // Fewer arrows than torpedoes proves that at least two share one. With two torpedoes,
        // exactly one arrow is allowed, which is why the test waited for more than one.
        Assert.InRange(arrows, 1, BattleInfoManager.Instance!.TorpedoCount - 1);
        Assert.Contains(Localized.Text("LocalizeString186"), _battle.Shown("InfoLines/Lines").Texts());

        _battle.PlayUntil(() => BattleInfoManager.Instance!.TorpedoCount == 0);
        _battle.Play(0.1);
        Assert.Empty(_battle.Shown("InfoLines/Arrows").Children);
    }

    [Fact]
    public void Capture_scores_run_on_between_notices_and_stop_at_the_total()
    {
        // Scheduled work of the skirmish is stopped, so that the scores come from the notice
        // raised here alone.
        _battle.Skirmish.UnscheduleAll();
        var notice = new BattleCapture();
        notice.Score.Add(
            new AllianceScore
            {
                Alliance = Own.Alliance,
                Score = 100,
                Increment = 2.9f,
            }
        );
        notice.Score.Add(
            new AllianceScore
            {
                Alliance = Ships[2].Alliance,
                Score = 995,
                Increment = 3,
            }
        );
        notice.Area.Add(new Orvanta.Common.proto.CaptureArea { Number = 2, OWnerAlliance = Ships[2].Alliance });
        _battle.Manager.CaptureChanged.Raise(notice);
        _battle.Play(3.5);

        Node bar = _battle.Shown("CaptureBar");
        // Three whole seconds have passed in 3.5. The fraction of the increment is dropped at each
        // step, so 100 grows by 2 three times to 106, and 995 + 9 is cut off at the total of 1000.
        Assert.Equal(["106", "1000"], bar.Numbers());
        Assert.Equal(["", "plate-enemy", ""], bar.AllBelow<CaptureIcon>().Select(icon => icon.Face.Name));
    }

    [Fact]
    public void Leaving_a_campaign_battle_pauses_it_until_the_player_goes_on()
    {
        // The mode is static and is set before the menu opens, as it is a campaign battle that
        // leaving pauses.
        BattleManager.Mode = BattleManager.BattleMode.PVE;
        GameScene.Instance!.Mission = () => new MissionBrief("Chapter III", "Strait", [("Sink two ships", true)]);
        _battle.Engine.Ui.Escaped.Raise();
        _battle.Play(0.1);
        _battle.Shown("DropOut").Need<Button>().Click();
        _battle.Play(0.1);
        Node panel = _battle.Engine.Scenes.Find(UiRoot.Name)!.GetBelow<PauseGamePanel>()!.Node;
        Assert.Equal(0, _battle.Engine.Time.Scale);
        Assert.Equal(["Chapter III", "Strait", "Sink two ships"], panel.Texts().Take(3));

        panel.Descendant("Continue")!.Need<Button>().Click();
        // Frames still run at a time scale of 0, otherwise the click on "Continue" could not take
        // effect.
        _battle.Play(0.1);
        Assert.Equal(1, _battle.Engine.Time.Scale);
    }

    [Fact]
    public void The_displays_allocate_nothing_while_nothing_happens()
    {
        // The world has its own rare events, such as loading a piece of music.
        long Allocated() => Allocations.Least(runs: 8, () => _battle.Play(1.5));
        // Measured first with all displays on. The second measurement, with the interface and the
        // ships' displays switched off, gives what the world allocates by itself, and the first
        // may not exceed it.
        long shown = Allocated();

        _battle.Engine.Scenes.Find(UiRoot.Name)!.Active = false;
        Ships.ForEach(static ship => ship.Node.Need<ShipHud>().Enabled = false);

        Assert.InRange(shown, 0, Allocated());
    }
}
