using Keel;
using Ostrel.Client.App;
using Ostrel.Client.Ui;

namespace Ostrel.Client.Tests.App;

public static class PlayedGameExtensions
{
    /// <summary>Waits for the message of a key, and gives its panel.</summary>
    public static ConfirmPanel Message(this PlayedGame game, string key)
    {
        game.PlayUntil(() => ConfirmPanel.current is { } panel && panel.Exists()
            && panel.TextLabel.Text.StartsWith(game.Engine.Texts[key]));
        Assert.False(game.Engine.Ui.Locks.IsLocked);
        return ConfirmPanel.current!;
    }

    /// <summary>Sends a call and waits for its reply: all that was sent before has been served by then.</summary>
    public static T Call<T>(this PlayedGame game, string command, object? body = null) where T : class
    {
        T? reply = null;
        OnlineManager.ServiceConnection.RequestAsync<T>(command, body, answer => reply = answer);
        game.PlayUntil(() => reply is not null);
        return reply!;
    }

    public static bool OffersLogin(this PlayedGame game) =>
        game.Engine.Scenes.Find(GameUtil.UIRoot)?.GetBelow<ServerSelectionPanel>() is not null;
}
