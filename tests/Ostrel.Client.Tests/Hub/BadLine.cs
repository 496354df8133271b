using Orvanta.Common.Net.Service;
using Orvanta.Common.proto;
using Ostrel.Client.Tests.Mishaps;
using Ostrel.Rules.Ships;
using Ostrel.Server.Players;
using Ostrel.Server.World;

namespace Ostrel.Client.Tests.Hub;

/// <summary>
/// Breaks the line of a careless player just as he asks the server for something, restarts the server, lets days pass, and changes what he
/// has a moment before the server hears of his wish: then it refuses what he was offered.
/// </summary>
internal sealed class BadLine(PlayedGame game, Cable cable, CarelessPlayer player, Random random)
{
    /// <summary>Until he asks the server for something.</summary>
    private const int MostSteps = 100;

    /// <summary>Before a day's news is there.</summary>
    private const int HastySteps = 5;

    /// <summary>Seconds that the last news may take.</summary>
    private const int Patience = 5;

    /// <summary>Seconds. After 40 the player has to log in again.</summary>
    private const int Short = 10,
        Long = 45;

    private const long Fortune = 5_000_000;

    /// <summary>What the client asks without a click of the player.</summary>
    private static readonly string[] s_byItself = [Commands.Player.RecheckSession.Name, Commands.Player.EnterScene.Name];

    private static readonly (string What, Action<Player> Do)[] s_changes =
    [
        ("an empty purse", static owner => SetMoney(owner, 0)),
        ("a full purse", static owner => SetMoney(owner, Fortune)),
        (
            "a lost ship",
            static owner =>
            {
                if (owner.Ships.FindAll(ShipReserve.IsInPort) is not [_, .., var last])
                    return;
                owner.World.Harbour.Release(owner, last, ShipStatus.Sold);
                owner.ShipChanged(last);
            }
        ),
        ("a damaged ship", static owner => ChangeShip(owner, static ship => ship.RepairGold = 100)),
        (
            "a crew ashore",
            static owner =>
                ChangeShip(
                    owner,
                    ship =>
                    {
                        foreach (PlayerShipSailorSlot slot in ship.SailorSlots.ToList())
                            owner.World.Crew.Relieve(owner, ship, slot);
                    }
                )
        ),
    ];

    /// <summary>Plays on until something goes wrong just as the server is asked for something.</summary>
    public void MakeTrouble()
    {
        switch (random.Next(10))
        {
            case < 5:
                Break();
                Return(random.Next(1, Short + 1));
                break;
            case 5:
                Break();
                Return(Long);
                break;
            case 6:
                Break();
                player.Note("a restarted server");
                game.EndServer();
                game.StartServer();
                Return(random.Next(1, Short + 1));
                break;
            case 7:
                var time = TimeSpan.FromHours(random.Next(1, 24 * 20));
                // A call that is on its way would time out.
                AwaitServer();
                player.Note($"{time} later");
                game.Clock.Skip(time);
                for (int i = 0; i < HastySteps; i++)
                    player.Step();
                break;
            default:
                (string what, Action<Player> change) = s_changes[random.Next(s_changes.Length)];
                (GameWorld world, long id) = (game.World, game.PlayerId);
                AtNextOrder(
                    what,
                    isHeard: false,
                    () =>
                        world.Do(
                            id,
                            owner =>
                            {
                                change(owner);
                                return true;
                            }
                        )
                );
                break;
        }
    }

    /// <summary>The client knows of its player what the server does.</summary>
    public void CheckKnowledge()
    {
        string[] faults = [];
        for (int second = 0; second < Patience; second++)
        {
            AwaitServer();
            faults =
            [
                .. StateText.Differences(
                    "the client",
                    game.OnServer(static owner => StateText.Of(owner.World.Get<PlayerState>().Read(owner))),
                    StateText.Of(UserData.Instance)
                ),
            ];
            if (faults.Length == 0)
                return;
            game.Play(seconds: 1, frameLength: 0.1);
        }
        Assert.Fail($"{string.Join('\n', faults)}\nafter {player.Steps}");
    }

    /// <summary>A link that was too long without news is made anew, and after days the server asks for a new login.</summary>
    private void AwaitServer()
    {
        bool isAnswered = false;
        OnlineManager.ServiceConnection.RequestAsync(Commands.Player.GetPlayerInfo, _ => isAnswered = true);
        game.PlayUntil(
            () => isAnswered && !OnlineManager.ServiceConnection.IsAwaitingReply || !OnlineManager.ShareManager().LoginSuccess,
            $"the server after {player.Steps}"
        );
        if (isAnswered)
            return;
        player.GoHome();
        AwaitServer();
    }

    /// <summary>The server may have heard of the last click, or not.</summary>
    private void Break()
    {
        AtNextOrder("a broken line", isHeard: random.Next(2) == 0, cable.Cut);
        cable.Cut();
    }

    /// <param name="isHeard">
    /// It happens on the way back, when the server has done what was asked. What it pushed on account of it is lost, too.
    /// </param>
    private void AtNextOrder(string what, bool isHeard, Action strike)
    {
        string? order = null;
        bool isGiven = false;
        cable.Intercept = bytes =>
        {
            var packet = ServicePacket.ReadHeader(bytes.AsSpan(sizeof(int)), out _, out _);
            ServiceFile.Command command = Service.CommonService[packet.Cmd];
            if (order is not null || !IsOrder(command))
                return isGiven && command.IsPush ? null : bytes;
            isGiven = isHeard;
            if (packet.Response == isHeard)
            {
                order = command.FullName;
                strike();
            }
            return bytes;
        };
        for (int step = 0; step < MostSteps && order is null; step++)
            player.Step();
        cable.Intercept = null;
        player.Note($"{what} {(isHeard ? "after" : "before")} {order ?? "nothing"}");
        player.Step();
    }

    /// <summary>The client tries to connect every two seconds.</summary>
    private void Return(int seconds)
    {
        player.Note($"{seconds} s without a line");
        for (int i = 0; i < seconds; i++)
        {
            game.PlayUntil(static () => !OnlineManager.ServiceConnection.IsConnecting);
            game.Clock.Skip(TimeSpan.FromSeconds(1));
            if (random.Next(3) == 0)
                player.Step();
            else
                game.Play(seconds: 0.1);
        }
        cable.Mend();
        game.PlayUntil(
            () =>
            {
                game.Clock.Skip(TimeSpan.FromSeconds(0.1));
                return OnlineManager.ServiceConnection.IsConnected || !OnlineManager.ShareManager().LoginSuccess;
            },
            $"the link after {player.Steps}"
        );
    }

    /// <summary>The server could refuse it. Whoever asks how things stand can't lose anything.</summary>
    private static bool IsOrder(ServiceFile.Command command) =>
        !command.IsPush && typeof(IRefusable).IsAssignableFrom(command.OutputType) && !s_byItself.Contains(command.FullName);

    private static void SetMoney(Player owner, long amount)
    {
        foreach (string money in new[] { "gold", "diamond" })
            owner.Items.Set(money, amount, ItemChangedReason.ReasonBuyGood);
    }

    private static void ChangeShip(Player owner, Action<PlayerShip> change)
    {
        PlayerShip ship = owner.OwnShip(owner.Items["equiped_ship_id"]);
        change(ship);
        owner.ShipChanged(ship);
    }
}
