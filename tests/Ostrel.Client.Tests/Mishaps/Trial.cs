using System.Buffers.Binary;
using System.Collections.Concurrent;
using System.Text.RegularExpressions;
using Keel;
using Orvanta.Common.Net.Service;
using Orvanta.Common.proto;
using Ostrel.Client.Hub;
using Ostrel.Client.Live;
using Ostrel.Server.Players;
using Ostrel.Server.World;

namespace Ostrel.Client.Tests.Mishaps;

/// <summary>One command, given from its own screen as the player does it, and what comes of it when something goes wrong.</summary>
/// <param name="Command">Its full name. Another word behind it tells apart the trials of a command that is given from several screens.</param>
/// <param name="Open">Gives the player what he needs, and opens the screen.</param>
/// <param name="Act">Clicks until the command is on its way. After a refusal it runs once more.</param>
public sealed partial record Trial(string Command, Action<PlayedPort> Open, Action<PlayedPort> Act)
{
    /// <summary>Key of the text with which the trial has a command refused, where its reply can hold one.</summary>
    private const string Reason = Constants.MessageIntervalLimited;

    /// <summary>Rewards that the player sees as what they become: battles that he may fight, and experience.</summary>
    private static readonly string[] s_usedUp = ["day_remain_pvp_energy", "experience_card"];

    private static readonly ConcurrentDictionary<Trial, Lazy<Outcome>> s_undisturbed = new();

    /// <summary>What can't come out as if nothing had happened: after a new login, a command that follows on the answer is not given.</summary>
    public Mishap[] Except { get; init; } = [];

    /// <summary>What it is about, such as a team, ends with the link then. So it only matters that both ends know it.</summary>
    public Mishap[] UndoneBy { get; init; } = [];

    public override string ToString() => Command;

    /// <summary>
    /// What differs from the way that the same clicks take when nothing goes wrong. Nothing, if the player has paid once, got it once, seen it,
    /// and can go on.
    /// </summary>
    public IReadOnlyList<string> Play(Mishap mishap)
    {
        Outcome expected = s_undisturbed.GetOrAdd(this, static trial => new Lazy<Outcome>(() => trial.Run(null))).Value,
            outcome = Run(mishap);
        string[] faults = [.. expected.Faults.Select(static fault => $"even undisturbed: {fault}"), .. outcome.Faults];
        if (UndoneBy.Contains(mishap))
            return faults;
        return
        [
            .. faults,
            .. StateText.Differences("the server", expected.Server, outcome.Server),
            // A new login leads to the hub, and a server that was restarted knows no more what it answered.
            .. mishap is Mishap.BackTooLate or Mishap.Closed or Mishap.Restarted or Mishap.TakenAway
                ? []
                : StateText.Differences("the screen", expected.Screen, outcome.Screen),
            .. StateText.Differences("the other player's screen", expected.OtherScreen, outcome.OtherScreen),
            // Several gains may be shown together, so only what they are matters.
            .. expected.Rewards.Except(outcome.Rewards).Select(static reward => $"the player never sees that he got: {reward}"),
        ];
    }

    private Outcome Run(Mishap? mishap)
    {
        var game = new PlayedGame();
        Timeout.Lasting = new Timeout(game.Clock);
        using var port = new PlayedPort(game, byCable: true);
        game.Logged.ExpectLostLink();
        Open(port);
        Settle(game);
        var spoiler = new Spoiler(port.Cable!, Service.CommonService[Command.Split(' ')[0]], mishap);

        Act(port);
        if (mishap == Mishap.Twice)
            port.ClickAgain();
        game.PlayUntil(() => spoiler.HasStruck, $"{Command} to be sent");
        var faults = new List<string>();
        switch (mishap)
        {
            case Mishap.Refused:
                Settle(game);
                if (ConfirmPanel.current is { } message && message.Exists())
                    message.OkButton.Click();
                else if (game.Find<ContentTips>()?.Content.Text != Localized.Text(Reason))
                    faults.Add("nobody tells the player that he was refused");
                Settle(game);
                try
                {
                    Act(port);
                }
                catch (Exception stuck)
                {
                    faults.Add($"after a refusal he can't try again: {stuck.Message.Split('\n')[0]}");
                }
                break;
            case Mishap.AnswerLost or Mishap.NeverArrived or Mishap.Restarted:
                if (mishap == Mishap.Restarted)
                {
                    game.EndServer();
                    game.StartServer();
                }
                game.StayAway(seconds: 3);
                port.Cable!.Mend();
                game.StayAway(seconds: 2);
                game.PlayUntil(() => OnlineManager.ServiceConnection.IsConnected, "the link");
                break;
            case Mishap.TakenAway:
                SceneLoader.LoadScene(SceneLoader.Campaign);
                game.PlayUntil(static () => SceneLoader.loadedSceneName == SceneLoader.Campaign);
                game.Play(seconds: 0.5);
                spoiler.Release();
                break;
            case Mishap.BackTooLate:
                game.ReturnTooLate(port.Cable!);
                break;
            case Mishap.Closed:
                game.Restart();
                game.LogIn();
                break;
        }
        Settle(game);
        // A change of scenes takes a while, and brings news of its own.
        game.PlayUntil(() => !game.Engine.Ui.Locks.IsLocked, "a screen that takes clicks");
        Settle(game);
        long[] everybody = [.. game.All.Select(static any => any.PlayerId)];
        List<string> server = [];
        foreach (PlayedGame any in game.All)
        {
            string[] known = any.OnServer(static player =>
                (string[])[.. StateText.Of(player.World.Get<PlayerState>().Read(player)), .. PeopleText.Of(player)]
            );
            faults.AddRange(
                StateText.Differences(
                    $"the client of {any.PlayerId}, other than the server,",
                    known,
                    [.. StateText.Of(UserData.Instance), .. PeopleText.OfClient(everybody)]
                )
            );
            server.AddRange(known);
        }
        HashSet<string> rewards = [];
        string[] screen = [.. ReadAll(game, rewards)];
        // By now his game has asked again for what no push tells it, such as who is in his room.
        string[] otherScreen = [.. game.All.Where(any => any != game).SelectMany(Texts)];
        if (SceneLoader.loadedSceneName == SceneLoader.Campaign)
        {
            // What nobody could show him there, he sees when he is back in port.
            SceneLoader.LoadScene(SceneLoader.Main);
            game.ReachHub();
            ReadAll(game, rewards);
        }
        return new Outcome([.. server], screen, otherScreen, rewards, faults);
    }

    /// <summary>None in a fight: it goes on by itself.</summary>
    private static IEnumerable<string> Texts(PlayedGame game) =>
        game.Battle is { IsBattleEnd: false }
            ? []
            : game.View!.AllBelow<Label>(withInactive: false)
                .Where(static label => !ChangesByItself(label.Node))
                .Select(static label => label.Text.Split(" (")[0])
                .Where(static text => text != "" && !Times().IsMatch(text));

    /// <summary>Times, tips, news and notices.</summary>
    private static bool ChangesByItself(Node label) =>
        label.Name is "Seconds" or "Countdown" or "Tip"
        || label.GetAbove<CountDownLabel>() is not null
        || label.GetAbove<RevolvingDoorPanel>() is not null
        || label.GetAbove<ContentTips>() is not null;

    /// <summary>What the player is shown, with all that waits behind it.</summary>
    /// <param name="rewards">Gets the names of what panels of rewards show.</param>
    private static IEnumerable<string> ReadAll(PlayedGame game, HashSet<string> rewards)
    {
        // Until wheels and crates have stopped.
        game.Play(seconds: 5, frameLength: 0.05);
        List<string> texts = [];
        game.ClosePrompts(() =>
        {
            Await(game);
            texts.AddRange(Texts(game));
            rewards.UnionWith(Rewards(game));
        });
        return texts;
    }

    /// <summary>Also those that a new ship has pushed aside.</summary>
    private static IEnumerable<string> Rewards(PlayedGame game) =>
        game.View!.AllBelow<RewardShelf>()
            .Where(static shelf =>
                shelf.Node.GetAbove<ShowItemsFormBoxControl>() is not null || shelf.Node.GetAbove<UpgradeAwardsPanel>() is not null
            )
            .SelectMany(static shelf => shelf.Node.AllBelow<Label>())
            .Select(static label => label.Text)
            .Where(static text => text.Count(char.IsLetter) > 1)
            .Except(s_usedUp.Select(static item => Localized.Text(ItemManager.ItemDictionaryByKey[item].NameKey)));

    private static void Settle(PlayedGame game)
    {
        Await(game);
        game.Play(seconds: 1);
        Await(game);
    }

    /// <summary>Until everybody has his answers, and the ship that he looks at: other threads build her.</summary>
    private static void Await(PlayedGame game)
    {
        foreach (PlayedGame any in game.All)
        {
            any.AwaitServer();
            any.PlayUntil(
                static () => UIBackgroundScene.Instance is not { Node.ActiveInTree: true } harbour || harbour.TargetShip.Exists(),
                "the ship in the harbour"
            );
        }
        game.Enter();
    }

    [GeneratedRegex(@":|\d(天|小时|分钟|秒)")]
    private static partial Regex Times();

    /// <param name="Server">The records of all who play, as the server has them.</param>
    private sealed record Outcome(string[] Server, string[] Screen, string[] OtherScreen, HashSet<string> Rewards, List<string> Faults);

    /// <summary>Makes a mishap of the next call of a command.</summary>
    private sealed class Spoiler
    {
        private const int IdAt = 4,
            CommandAt = 6,
            FlagsAt = 8,
            BodyAt = 9;
        private const byte Reply = 0x10;

        /// <summary>In the number of every command that the server gives.</summary>
        private const ushort Push = 0x80;

        private readonly Cable _cable;
        private readonly ServiceFile.Command _command;
        private readonly Mishap? _mishap;
        private readonly ManualResetEventSlim _held = new();
        private ushort _refusedId;

        /// <summary>The server has the command. What it pushes on account of it has the answer's fate.</summary>
        private volatile bool _isGiven;

        public Spoiler(Cable cable, ServiceFile.Command command, Mishap? mishap)
        {
            (_cable, _command, _mishap) = (cable, command, mishap);
            cable.Intercept = Intercept;
        }

        public bool HasStruck { get; private set; }

        /// <summary>Lets the answer go on that was held back.</summary>
        public void Release() => _held.Set();

        private byte[]? Intercept(byte[] packet)
        {
            bool isReply = (packet[FlagsAt] & Reply) != 0;
            ushort id = BinaryPrimitives.ReadUInt16BigEndian(packet.AsSpan(IdAt));
            if (isReply && _refusedId != 0 && id == _refusedId)
            {
                _refusedId = 0;
                return Packet(id, _command.FullId, (byte)(Reply | (byte)BodyType.Protobuf), Refusal());
            }
            ushort command = BinaryPrimitives.ReadUInt16BigEndian(packet.AsSpan(CommandAt));
            if (_mishap == Mishap.TakenAway && _isGiven && !HasStruck && (isReply || (command & Push) != 0))
            {
                HasStruck = true;
                _held.Wait();
                return packet;
            }
            if (HasStruck || command != _command.FullId)
                return _isGiven && !HasStruck && _mishap != Mishap.TakenAway ? null : packet;
            switch (_mishap)
            {
                case Mishap.Refused:
                    // The server is asked something else in its place, and the answer is changed.
                    HasStruck = true;
                    _refusedId = id;
                    return Packet(id, Service.CommonService[Commands.Player.GetPlayerInfo.Name].FullId, packet[FlagsAt], []);
                case Mishap.NeverArrived:
                case Mishap.AnswerLost or Mishap.BackTooLate or Mishap.Restarted when isReply:
                    HasStruck = true;
                    _cable.Cut();
                    return null;
                case Mishap.Closed when isReply:
                    HasStruck = true;
                    return null;
                case Mishap.AnswerLost or Mishap.BackTooLate or Mishap.Closed or Mishap.Restarted or Mishap.TakenAway:
                    _isGiven = true;
                    return packet;
                default:
                    HasStruck = true;
                    return packet;
            }
        }

        private byte[] Refusal() => ((WireMessage)Replies.Refusing(_command.OutputType, Reason)!).ToBytes();

        private static byte[] Packet(ushort id, ushort command, byte flags, byte[] body)
        {
            byte[] packet = new byte[BodyAt + body.Length];
            BinaryPrimitives.WriteInt32BigEndian(packet, packet.Length);
            BinaryPrimitives.WriteUInt16BigEndian(packet.AsSpan(IdAt), id);
            BinaryPrimitives.WriteUInt16BigEndian(packet.AsSpan(CommandAt), command);
            packet[FlagsAt] = flags;
            body.CopyTo(packet, BodyAt);
            return packet;
        }
    }
}
