using Keel;
using Ostrel.Client.Social;
using Ostrel.Server.Social;
using Ostrel.Server.World;

namespace Ostrel.Client.Tests.Mishaps;

/// <summary>Brings another player into a trial, who has a game of his own.</summary>
internal static class Company
{
    /// <summary>The other player's id.</summary>
    public static long MateId(this PlayedPort port)
    {
        long id = port.Game.All[1].PlayerId;
        port.Game.Enter();
        return id;
    }

    /// <summary>The other player does something in his game.</summary>
    public static void AsMate(this PlayedPort port, Action<PlayedGame> act)
    {
        PlayedGame mate = port.Game.All[1];
        mate.Enter();
        act(mate);
        port.Game.Enter();
    }

    /// <summary>He logs in.</summary>
    /// <param name="relate">Gets the player and him on the server, before his client asks for what they have to do with each other.</param>
    public static void Meet(this PlayedPort port, Action<Player, Player>? relate = null)
    {
        PlayedGame mate = port.Game.AnotherGame();
        mate.Graduate();
        mate.LogIn();
        long id = mate.PlayerId;
        if (relate is null)
        {
            port.Game.Enter();
            return;
        }
        port.Game.OnServer(player => relate(player, player.Transaction[id]));
        foreach (PlayedGame game in port.Game.All)
        {
            game.Enter();
            foreach (Feature feature in Feature.All)
                feature.OnConnected();
            game.AwaitServer();
        }
        port.Game.Enter();
    }

    public static void Befriend(Player player, Player mate)
    {
        player.Get<Friendship>().Friends.Add(mate.Id);
        mate.Get<Friendship>().Friends.Add(player.Id);
    }

    /// <summary>Clicks a button on the row of the other player.</summary>
    /// <param name="list">The page or panel that has the row.</param>
    public static void ClickRow(this PlayedPort port, string list, string button) => port.Click($"{list}/{port.MateId()}/{button}");

    public static void Turn(this PlayedPort port, string tab)
    {
        port.Game.PlayUntil(() => port.Shows(tab), tab);
        port.Find(tab).Need<Toggle>().IsOn = true;
        port.Game.AwaitServer();
    }

    /// <summary>Sends a line from the open chat.</summary>
    public static void Say(this PlayedPort port, string line)
    {
        ChatScene chat = port.Game.Shown<ChatScene>();
        port.Game.PlayUntil(() => chat.SendButton.CanPress);
        chat.Input.Text = line;
        port.Click("ChatScene/Send");
    }
}
