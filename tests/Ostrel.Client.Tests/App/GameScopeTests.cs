/*
 * Checks that what looks global belongs to one game and, for some managers, to one login.
 * UserData.Instance gives the player of the game that the test last drove, so two games can run
 * side by side. Manager and Broken are probes: the first records in Events what reaches it, the
 * second throws when it starts.
 */
using Keel;
using Ostrel.Client.Hub;
using Xunit.Sdk;

namespace Ostrel.Client.Tests.App;

public class GameScopeTests
{
    [Fact]
    public void Two_clients_play_on_one_server_and_each_has_its_own_player()
    {
        using var first = new PlayedGame();
        first.LogIn();
        UserData firstPlayer = UserData.Instance;
        PlayedGame second = first.AnotherGame();
        second.LogIn();
        UserData secondPlayer = UserData.Instance;
        long gold = secondPlayer.GetItem("gold");
        Assert.NotEqual(firstPlayer.Info!.Id, secondPlayer.Info!.Id);

        // The push reaches the first game while the test waits in the second.
        first.Give("gold", 77);
        // Both players are new and start with equal gold, which is why the second's amount serves
        // to check the first's.
        second.PlayUntil(() => firstPlayer.GetItem("gold") == gold + 77);
        second.AwaitServer();
        Assert.Equal(gold, UserData.Instance.GetItem("gold"));

        ChannelManager.Logout();
        second.PlayUntil(second.OffersLogin);
        Assert.Null(UserData.Instance.Info);
        // Driving the first game makes its objects current again; the second's logout must not
        // have touched them.
        first.AwaitServer();
        Assert.Same(firstPlayer, UserData.Instance);
        Assert.Same(first.Engine, MainScene.Instance!.Engine);
    }

    [Fact]
    public void Logout_drops_the_managers_with_their_timers_and_observers()
    {
        using var game = new PlayedGame();
        Timeout.Lasting = new Timeout(game.Clock);
        game.LogIn();
        Manager manager = Scope.Login.Get<Manager>();

        ChannelManager.Logout();
        game.PlayUntil(game.OffersLogin);
        NotificationCenter.DefaultCenter.Announce(Manager.Topic);
        // Goes well past the hour that Manager's timer was set for, and the short play afterwards
        // lets due timers run. Events must then hold neither the timer nor the topic.
        game.Clock.Skip(TimeSpan.FromHours(2));
        game.Play(seconds: 0.1);

        Assert.Equal(["disposed"], manager.Events);
        Assert.NotSame(manager, Scope.Login.Get<Manager>());
    }

    [Fact]
    public void An_exception_that_the_engine_catches_fails_the_test()
    {
        // Not in a using statement, since Dispose itself reports the caught exception and is
        // called by the assertion.
        var host = new TestEngine();
        new Node("Broken").Add<Broken>();
        host.Engine.Play(seconds: 0.05);
        Assert.Contains("aground", Assert.Throws<FailException>(host.Dispose).Message);
    }

    private sealed class Manager : IDisposable
    {
        public const string Topic = "Tide";

        public Manager()
        {
            NotificationCenter.DefaultCenter.AddObserver(this, Topic, () => Events.Add("heard"));
            Timeout.Instance.Add(3_600_000, () => Events.Add("timer"));
        }

        public List<string> Events { get; } = [];

        public void Dispose() => Events.Add("disposed");
    }

    private sealed class Broken : Component
    {
        protected override void OnStarted() => throw new InvalidOperationException("aground");
    }
}
