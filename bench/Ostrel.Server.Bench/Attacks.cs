using System.Buffers.Binary;
using System.Net;
using System.Net.Sockets;
using System.Text;
using Orvanta.Common.Net.Service;
using Orvanta.Common.proto;

namespace Ostrel.Server.Bench;

/// <summary>What hostile clients do. Each attack goes on until it is cancelled, and takes the account that it may use.</summary>
internal sealed class Attacks(MeasuredServer server, IPEndPoint place, long firstPlayer)
{
    public IEnumerable<(string Name, Func<int, CancellationToken, Task> Run)> All =>
        [
            ("feedback of 60 KB", Repeat("System.Feedback", new FeedbackInfo { Content = "a", AttchInfo = new string('a', 60_000) })),
            (
                "feedback at the limit",
                Repeat("System.Feedback", new FeedbackInfo { Content = new string('鲸', 2000), AttchInfo = new string('鲸', 2000) })
            ),
            ("250,000 ids", Repeat("Player.GetPlayerExtraInfo", Ids(250_000, step: 0))),
            ("500 absent players", Repeat("Player.GetPlayerExtraInfo", Ids(500, step: 1))),
            ("world ranking", Repeat("Season.GetRankList", new RankListRequest { Type = RankType2.ALL })),
            ("search", Repeat("Player.Search2", "captain")),
            ("calls without a login, unread", (_, end) => Flood(() => Task.FromResult<byte[]>([]), end)),
            (
                "calls with a login, unread",
                (account, end) => Flood(async () => Frame("Player.Auth", (await LoadClient.GetToken(server, account)).Token), end)
            ),
            ("silent sockets", (_, end) => Silence(end)),
            ("logins", Logins),
        ];

    /// <summary>Keeps several requests waiting at the server all the time.</summary>
    private Func<int, CancellationToken, Task> Repeat(string command, object body) =>
        async (account, end) =>
        {
            using LoadClient client = await LoadClient.LogIn(server, account);
            while (!end.IsCancellationRequested)
                await Task.WhenAll(Enumerable.Range(0, 16).Select(_ => client.Call(command, body)));
        };

    private async Task Flood(Func<Task<byte[]>> greeting, CancellationToken end)
    {
        byte[] calls = [.. Enumerable.Repeat(Frame("Player.GetPlayerShips", ""), 1000).SelectMany(frame => frame)];
        while (!end.IsCancellationRequested)
        {
            try
            {
                using Socket socket = await Connect();
                await socket.SendAsync(await greeting(), end);
                while (true)
                    await socket.SendAsync(calls, end);
            }
            catch (Exception dropped) when (dropped is SocketException or OperationCanceledException)
            {
                // Connecting without a pause would only use up this machine's ports.
                await Task.Delay(5, CancellationToken.None);
            }
        }
    }

    private async Task Silence(CancellationToken end)
    {
        var sockets = new List<Socket>();
        for (int i = 0; i < 150; i++)
            sockets.Add(await Connect());
        await Task.Delay(System.Threading.Timeout.Infinite, end).ConfigureAwait(ConfigureAwaitOptions.SuppressThrowing);
        sockets.ForEach(socket => socket.Dispose());
    }

    private async Task Logins(int account, CancellationToken end)
    {
        while (!end.IsCancellationRequested)
            await LoadClient.GetToken(server, account);
    }

    private async Task<Socket> Connect()
    {
        var socket = new Socket(AddressFamily.InterNetwork, SocketType.Stream, ProtocolType.Tcp);
        await socket.ConnectAsync(place);
        return socket;
    }

    private Ints Ids(int count, int step)
    {
        var ids = new Ints();
        ids.Values.AddRange(Enumerable.Range(0, count).Select(index => firstPlayer + (index * step)));
        return ids;
    }

    private byte[] Frame(string name, string text)
    {
        const byte TextThatWantsReply = 0x20 | (byte)BodyType.String;
        ServiceFile.Command command = server.Commands[name];
        byte[] frame = [0, 0, 0, 0, 0, 1, command.ServiceId, command.Id, TextThatWantsReply, .. Encoding.UTF8.GetBytes(text)];
        BinaryPrimitives.WriteInt32BigEndian(frame, frame.Length);
        return frame;
    }
}
