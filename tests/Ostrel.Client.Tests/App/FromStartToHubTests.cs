using Ostrel.Client.App;
using Ostrel.Client.Data;

namespace Ostrel.Client.Tests.App;

public sealed class FromStartToHubTests : IDisposable
{
    private readonly PlayedGame _game = new();

    public void Dispose() => _game.Dispose();

    [Fact]
    public void A_new_player_is_in_the_hub_after_one_click_and_again_after_a_restart()
    {
        _game.LogIn();
        long player = UserData.Instance.Info!.Id;
        Assert.NotEmpty(UserData.Instance.Ships!.Ships);

        _game.Restart();
        _game.LogIn();
        Assert.Equal(player, UserData.Instance.Info!.Id);
    }
}
