using Orvanta.Common.proto;
using Ostrel.Client.Live;
using Ostrel.Rules.Shop;
using Ostrel.Server.Live;
using Ostrel.Server.Tests;
using Ostrel.Server.World;

namespace Ostrel.Client.Tests;

/// <remarks>This part talks to the server, and has a hand on the player there.</remarks>
public sealed partial class PlayedGame
{
    /// <summary>Between two tries to connect.</summary>
    private static readonly TimeSpan s_try = TimeSpan.FromSeconds(2);

    /// <summary>The running server's.</summary>
    public GameWorld World => Server!.World;

    /// <summary>Sends a call and waits for its reply: all that was sent before has been served by then.</summary>
    public T Call<T>(string command, object? body = null)
        where T : class
    {
        Enter();
        T? reply = null;
        OnlineManager.ServiceConnection.RequestAsync<T>(command, body, answer => reply = answer);
        PlayUntil(() => reply is not null, $"the reply to {command}");
        return reply!;
    }

    /// <summary>Until all is answered that was asked, and also what the answers led to.</summary>
    public void AwaitServer()
    {
        Call<PlayerInfo>("Player.GetPlayerInfo");
        PlayUntil(() => !OnlineManager.ServiceConnection.IsAwaitingReply, "the last reply");
    }

    /// <summary>The player stays in port until an event runs, whatever day that is.</summary>
    /// <returns>How long it goes on.</returns>
    public TimeSpan AwaitEvent(Predicate<Activity> isMeant)
    {
        Activity? meant;
        for (int days = 0; (meant = OnServer(player => player.World.Get<ActivityOffice>().Events.Find(IsOn))) is null; days++)
        {
            Assert.True(days < 60, "There is no such event");
            Clock.Skip(TimeSpan.FromDays(1));
        }
        Pass(TimeSpan.Zero);
        return TimeSpan.FromMilliseconds(meant.BeginTime + meant.EndTime - World.Clock.UnixNow);

        bool IsOn(Activity any) => isMeant(any) && EventOffers.IsRunning(any, World.Clock.UnixNow, 0);
    }

    /// <summary>The player stays in port, where the events, tasks and prices of the new day are then known.</summary>
    public void Pass(TimeSpan time)
    {
        Clock.Skip(time);
        PlayUntil(() => ActivityManager.Instance.AskedAt.Date == OnlineManager.ServerNow.Date, "the new day");
        AwaitServer();
    }

    /// <summary>From the icon to the hub, over a network that the test can cut or slow down.</summary>
    public Cable LogInByCable()
    {
        Enter();
        var cable = new Cable(Server!);
        GameSettings.Current = GameSettings.Current with { Gate = cable.Gate };
        LogIn();
        return cable;
    }

    /// <summary>Lets time pass in the steps of the tries to connect, each of which comes to its end. What they take counts.</summary>
    public void PassTries(int seconds)
    {
        DateTimeOffset end = Clock.GetUtcNow() + TimeSpan.FromSeconds(seconds);
        while (end - Clock.GetUtcNow() is { Ticks: > 0 } left)
        {
            PlayUntil(() => !OnlineManager.ServiceConnection.IsConnecting);
            Clock.Skip(left < s_try ? left : s_try);
            Play(seconds: 0.05);
        }
        PlayUntil(() => !OnlineManager.ServiceConnection.IsConnecting);
    }

    /// <summary>After the link has broken.</summary>
    public void StayAway(int seconds)
    {
        PlayUntil(() => !OnlineManager.ServiceConnection.IsConnected, "the loss");
        PassTries(seconds);
    }

    /// <summary>The link stays away until the player has to log in again.</summary>
    public void ReturnTooLate(Cable cable)
    {
        StayAway(seconds: 45);
        ConfirmPanel end = Message("ServiceNdeeRelogin");
        cable.Mend();
        end.OkButton.Click();
        PlayUntil(OffersLogin, "the login");
        LogIn();
    }

    /// <summary>Before the first login: this machine's player has all lessons and guides behind him.</summary>
    public void Graduate()
    {
        Enter();
        long id = TestPurse.OpenAccount(World, DeviceLogin.GetUUID());
        World.Do(
            id,
            static player =>
            {
                if (player.Items["newbie_step"] == 0)
                    player.Items.Set("newbie_step", long.MaxValue);
                return true;
            }
        );
    }

    public T OnServer<T>(Func<Player, T> work)
    {
        Enter();
        return World.Do(UserData.Instance.Info!.Id, work);
    }

    public void OnServer(Action<Player> work) =>
        OnServer(player =>
        {
            work(player);
            return true;
        });

    public void SetItem(string item, long count)
    {
        // After a refusal the client asks how things stand: an answer from before would come last.
        PlayUntil(() => !OnlineManager.ServiceConnection.IsAwaitingReply, "the last reply");
        OnServer(player => player.Items.Set(item, count, ItemChangedReason.ReasonBuyGood));
        PlayUntil(() => UserData.Instance.GetItem(item) == count);
    }

    /// <summary>As a task's reward. With a link, the player has it by the end of the call.</summary>
    public void Give(string item, long count)
    {
        OnServer(player =>
            player.World.Grants.Give(
                player,
                new PlayerItem { Id = player.World.Tables.ItemId(item), Value = count },
                ItemChangedReason.ReasonTaskRewad
            )
        );
        if (OnlineManager.ServiceConnection.IsConnected)
            Call<PlayerInfo>("Player.GetPlayerInfo");
    }
}
