/*
 * Sends server pushes to ServicePushHandlers and checks what they leave in the player's state. The
 * constructor puts that component on a node, and Push broadcasts a body under the handler's name,
 * which is OnService_ followed by the command with an underscore for its dot. The helpers at the
 * end build the bodies, and the nested PlayerService answers the one call to the server that a
 * push sets off here. The first test needs no push: it compares the handlers' signatures with the
 * table of commands.
 */
using System.Reflection;
using Keel;
using Orvanta.Common.Net.Service;
using Orvanta.Common.proto;

namespace Ostrel.Client.Tests.Data;

public sealed class PushTests : IDisposable
{
    private readonly TestGame _game = new();

    /// <summary>
    /// The game is already set up here, since field initialisers run before the constructor's body.
    /// Without this node a broadcast would reach no handler.
    /// </summary>
    public PushTests() => new Node("pushes").Add<ServicePushHandlers>();

    private UserData Player => _game.Player;

    public void Dispose() => _game.Dispose();

    [Fact]
    public void Every_handler_takes_what_its_command_sends()
    {
        // Handlers are found by prefix among the non-public instance methods, so a public one
        // would escape this check.
        IEnumerable<MethodInfo> handlers = typeof(ServicePushHandlers)
            .GetMethods(BindingFlags.Instance | BindingFlags.NonPublic)
            .Where(m => m.Name.StartsWith("OnService_", StringComparison.Ordinal));
        Assert.All(
            handlers,
            handler =>
            {
                // Turns a method name into a command name: OnService_Player_ItemChanged becomes
                // Player.ItemChanged.
                ServiceFile.Command command = BuiltTables.Commands[handler.Name["OnService_".Length..].Replace('_', '.')];
                Assert.True(command.IsPush);
                // A handler without parameters passes, as there is nothing to compare; one that
                // takes a body must take the command's own type.
                Assert.All(handler.GetParameters(), body => Assert.Equal(command.InputType, body.ParameterType));
            }
        );
    }

    [Fact]
    public void Items_are_taken_and_told_once()
    {
        int told = 0;
        NotificationCenter.DefaultCenter.AddObserver(this, PlayerTopics.InfoChanged, () => told++);
        // Two items in one push, yet the observer is called once.
        Push("Player_ItemChanged", Items(("gold", 7), ("crystal", 3)));
        Assert.Equal((7, 3, 1), (Player.GetItem("gold"), Player.GetItem("crystal"), told));
    }

    [Fact]
    public void Season_pass_experience_goes_into_the_pass_at_once()
    {
        long pass = TestGame.ItemOf("season_pass_1").Id;
        Player.SetItem(pass, 1, 0, "{}");
        // The push makes the client ask the server to put the experience into the pass. The
        // service writes the amount it received into the pass's attributes, so "50" there shows
        // that the request went out and that its answer was taken.
        using var server = new TestServer(new PlayerService(pass));
        Push("Player_ItemChanged", Items(("season_pass_exp_1", 50)));
        server.RunUntil(() => Player.GetItemData(pass)!.Attributes == "50");
        Assert.Null(Player.GetItemData(TestGame.ItemOf("season_pass_exp_1").Id));

        // With an amount of 0 the item is kept as it came, whereas the 50 above left no item
        // behind.
        Push("Player_ItemChanged", Items(("season_pass_exp_1", 0)));
        Assert.NotNull(Player.GetItemData(TestGame.ItemOf("season_pass_exp_1").Id));
    }

    [Fact]
    public void A_ship_takes_only_the_supplies_that_changed()
    {
        PlayerShip ship = Player.GetShip(TestGame.FirstShip)!;
        ship.ConsumeSlots.AddRange([
            new PlayerShipConsumeSlot { Index = 0, ConsumeItemId = 501 },
            new PlayerShipConsumeSlot { Index = 1, ConsumeItemId = 505 },
        ]);
        // Slot 0 is not mentioned and keeps 501, slot 1 goes from 505 to 506, and slot 2 is new.
        Push(
            "Player_ShipConsumeChanged",
            new ShipConsumeChange
            {
                PlayerShipId = ship.Id,
                ConsumeSlots =
                {
                    new PlayerShipConsumeSlot { Index = 1, ConsumeItemId = 506 },
                    new PlayerShipConsumeSlot { Index = 2, ConsumeItemId = 509 },
                },
                ConsumeItems =
                {
                    new PlayerShipConsumeItem { ConsumeId = 506, Count = 4 },
                },
            }
        );
        Assert.Equal([501, 506, 509], ship.ConsumeSlots.Select(slot => slot.ConsumeItemId));
        Assert.Equal(4, Assert.Single(ship.ConsumeItems).Count);
    }

    [Fact]
    public void A_sailor_who_changes_ships_leaves_his_station_and_takes_the_others()
    {
        (PlayerShip first, PlayerShip second) = (Player.GetShip(TestGame.FirstShip)!, Player.GetShip(TestGame.SecondShip)!);
        // The free sailor takes position 0 of the second ship first, so that the next push has
        // someone to displace.
        Push("Sailor_SailorChanged", Sailor(TestGame.FreeSailor, TestGame.SecondShip));
        Push("Sailor_SailorChanged", Sailor(TestGame.StationedSailor, TestGame.SecondShip));

        Assert.Empty(first.SailorSlots);
        // Position 0 is the bridge, and it holds one sailor at a time: the later arrival.
        Assert.Equal(
            (TestGame.StationedSailor, SailorStationId.BridgeStation),
            Assert.Single(second.SailorSlots.Select(slot => (slot.PlayerSailorId, slot.StationId)))
        );
        PlayerSailor ashore = Player.PlayerSailors[TestGame.FreeSailor];
        // A sailor ashore has ship 0 and position -1; position 0 would be a real station.
        Assert.Equal((0, -1), (ashore.EquippedShipId, ashore.EquippedPos));
    }

    [Fact]
    public void Task_steps_before_the_tasks_are_known_change_nothing()
    {
        long seasonTask = BuiltTables.TaskOf(TaskCategory.SeasonPass);
        var steps = new ChangedTasks
        {
            TaskSteps =
            {
                new TaskStep { TaskId = seasonTask, CurrentVal = 1 },
                new TaskStep { TaskId = BuiltTables.TaskOf(TaskCategory.Daily), CurrentVal = 1 },
            },
        };
        // The task list has not been set yet, so the steps are dropped instead of starting a list.
        Push("Task_TaskStepChanged", steps);
        Assert.Empty(Player.TaskList);

        // An empty list counts as known, unlike one that was never set. The same steps now add the
        // season pass task, while the daily one, which has no task to go with, is left out.
        Player.SetTaskList([]);
        Push("Game_PlayerDataChanged", new PlayerDataChanged { Tasks = steps });
        Assert.Equal(seasonTask, Assert.Single(Player.TaskList).Id);
    }

    [Fact]
    public void An_activity_takes_the_levels_that_changed()
    {
        Push("Player_ActivitiesChanged", Change(val: 5, (1, 10), (2, 20)));
        // Levels are merged by number: 1 is kept, 2 goes from 20 to 21 and 3 is added. The
        // activity's own value stays at 5 although this push says 9.
        Push("Player_ActivitiesChanged", Change(val: 9, (2, 21), (3, 30)));
        PlayerActivity activity = Assert.Single(Player.PlayerActivitys);
        Assert.Equal(5, activity.CurrentVal);
        Assert.Equal([(1, 10), (2, 21), (3, 30)], activity.Levels.Select(level => (level.Level, level.Data[0])));

        static ChangedActivities Change(long val, params (long Level, long Data)[] levels)
        {
            var change = new ActivityChange { ActivityId = 1, CurrentVal = val };
            change.Levels.AddRange(levels.Select(level => new PlayerActivityLevel { Level = level.Level, Data = { level.Data } }));
            return new ChangedActivities { changes = { change } };
        }
    }

    [Fact]
    public void A_new_leader_stands_behind_the_old_one()
    {
        Player.FleetInfo = Fleet(1, 2, 3);
        Push("Fleet_LeaderChanged", new FleetMember { PlayerId = 2, RoleId = 1 });
        // The old leader drops to role 2, and both move to the end of the list with the new leader
        // last, so 1, 2, 3 becomes 3, 1, 2.
        Assert.Equal(
            [(3, 2), (1, 2), (2, 1)],
            Player.FleetInfo!.Members!.Members.Select(member => ((int)member.PlayerId, (int)member.RoleId))
        );
        Assert.Equal(2, Player.FleetInfo.Fleet!.LeaderId);
    }

    [Theory]
    [InlineData(FleetMemberChanged.ChangeType.Leave, 2, true)]
    [InlineData(FleetMemberChanged.ChangeType.Kick, 2, true)]
    [InlineData(FleetMemberChanged.ChangeType.Kick, (int)TestGame.PlayerId, false)]
    public void Who_is_thrown_out_has_no_fleet(FleetMemberChanged.ChangeType type, int who, bool stays)
    {
        Player.FleetInfo = Fleet(1, 2, TestGame.PlayerId);
        Push(
            "Fleet_MemberChanged",
            new FleetMemberChanged
            {
                Type = type,
                Member = new FleetMember { PlayerId = who },
            }
        );
        // Taking out member 2 leaves two of three. Taking out the player would leave two as well
        // if he were merely removed from the list, so the last case proves that the fleet itself
        // is gone.
        Assert.Equal(stays, Player.FleetInfo is { Members.Members.Count: 2 });
    }

    private static FleetInfo Fleet(params long[] members)
    {
        var fleet = new FleetInfo
        {
            Fleet = new FleetItem { Id = 5, LeaderId = members[0] },
            Members = new FleetMembers(),
        };
        // The first id is the leader with role 1, matching LeaderId above; the others get role 2.
        fleet.Members.Members.AddRange(members.Select((id, i) => new FleetMember { PlayerId = id, RoleId = i == 0 ? 1 : 2 }));
        return fleet;
    }

    private static PlayerSailors Sailor(long id, long ship) =>
        new()
        {
            Sailors =
            {
                new PlayerSailor
                {
                    PlayerSailorId = id,
                    SailorTitleId = 1,
                    EquippedShipId = ship,
                    EquippedPos = 0,
                },
            },
        };

    private static ItemChanged Items(params (string KeyName, long Value)[] items)
    {
        var changed = new ItemChanged();
        changed.infos.AddRange(
            items.Select(item => new ItemChangedInfo
            {
                Item = new PlayerItem { Id = TestGame.ItemOf(item.KeyName).Id, Value = item.Value },
            })
        );
        return changed;
    }

    /// <summary>
    /// Exactly one receiver must take the command, so a misspelt name fails here and not later as a
    /// missing change.
    /// </summary>
    private void Push(string command, object body) => Assert.Equal(1, _game.Engine.Receivers.Broadcast("OnService_" + command, body));

    private sealed class PlayerService(long pass)
    {
        [BeforeLogin]
        public UseSeasonPassExpResponse UseSeasonPassExp(PlayerItem experience) =>
            new()
            {
                Success = true,
                SeasonPass = new PlayerItem
                {
                    Id = pass,
                    Value = 1,
                    Attributes = experience.Value.ToString(),
                },
            };
    }
}
