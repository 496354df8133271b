/*
 * Checks which gains the player is still told of after the answer to a call was lost. Each test
 * names unanswered commands with Remember, changes the player's data directly, then runs Compare
 * and reads the outcome with Take. A game of its own serves each test case and is disposed after
 * it.
 */
using Orvanta.Common.proto;

namespace Ostrel.Client.Tests.Data;

public sealed class UnseenGainsTests : IDisposable
{
    private readonly TestGame _game = new();

    public void Dispose() => _game.Dispose();

    [Fact]
    public void What_came_of_a_lost_answer_is_new_once()
    {
        UserData player = _game.Player;
        UnseenGains.Remember([Commands.Player.ExchangeCode.Name]);
        player.SetItem("gold", player.GetItem("gold") + 300, 0, "");
        // Neither this loss nor the refilled fuel may appear below: the list holds just the gold
        // and the ship.
        player.SetItem("diamond", player.GetItem("diamond") - 10, 0, "");
        // By the next day the tank has filled by itself.
        _game.Time.Advance(TimeSpan.FromDays(1));
        (player.Fuel!.Value, player.Fuel.UpdatedAt) = (player.Fuel.Max, OnlineManager.ServerNowTimestamp);
        player.Ships!.Ships.Add(TestGame.NewShip(3, TestGame.TypeOf("Hood")));

        UnseenGains.Instance.Compare();
        Assert.Equal(
            [(ItemId.Gold, 300), (TestGame.TypeOf("Hood").ShipProtoId, 1)],
            UnseenGains.Instance.Take().Select(static item => (item.Id, item.Value))
        );
        // Nothing has changed since the last Compare, so the same gains must not come twice.
        UnseenGains.Instance.Compare();
        Assert.Empty(UnseenGains.Instance.Take());
    }

    /// <param name="unanswered">Separated by spaces.</param>
    [Theory]
    [InlineData("", 0)]
    [InlineData("Player.GetTasks Player.OpenPackage", 0)]
    [InlineData("Player.ExchangeCode", 1)]
    public void What_is_shown_elsewhere_is_not_shown_again(string unanswered, int battles)
    {
        UserData player = _game.Player;
        // The empty string splits into no commands at all, not into one empty name.
        UnseenGains.Remember(unanswered.Split(' ', StringSplitOptions.RemoveEmptyEntries));
        player.SetItem("gold", player.GetItem("gold") + 300, 0, "");
        player.SetItem("regular_battle", battles, 0, "");
        UnseenGains.Instance.Compare();
        Assert.Empty(UnseenGains.Instance.Take());
    }
}
