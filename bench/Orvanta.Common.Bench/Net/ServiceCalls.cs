/*
 * Measures the rate, the latency and the cost of small service calls, beside plain echoes of
 * frames of similar size. Run starts this program again as a server, reads three ports from its
 * first line of output and measures each port in turn for several rounds. Every measurement warms
 * up, then times many calls in flight, then single ones. Caller drives the service calls: replies
 * trigger the next sends, and the measuring thread only waits for the last. Medians over the
 * rounds are printed at the end.
 */
using System.Diagnostics;
using System.Net;
using System.Net.Sockets;
using System.Xml.Linq;
using Orvanta.Common.Net;
using Orvanta.Common.Net.Service;
using Orvanta.Common.proto;

namespace Orvanta.Common.Bench.Net;

/// <summary>Small service calls to a server in another process, beside a plain echo over the same sockets.</summary>
internal static class ServiceCalls
{
    private const int InFlight = 64;
    private const int Calls = 1_000_000;
    private const int Singles = 20_000;
    private const int Rounds = 5;

    private static readonly ServiceFile s_commands = new(
        "benchmark",
        XElement.Parse(
            """
            <services namespaces="Orvanta.Common.proto|System">
              <service id="01" name="Bench">
                <command id="01" name="Add" input="ProtoInt64" output="ProtoInt64"/>
                <command id="02" name="Allocated" input="" output="Int64"/>
                <command id="03" name="Processor" input="" output="Int64"/>
              </service>
            </services>
            """
        )
    );

    /// <summary>
    /// Runs in the child process. Run parses the first line printed here by position: service, echo
    /// frame by frame, echo all at once. So nothing may be printed before it, and the order must
    /// match there. The process lives until a line comes on its standard input.
    /// </summary>
    public static void Serve()
    {
        var dispatcher = new ClassMethodServiceDispatcher(s_commands, new BenchService()) { LogCalls = false };
        var server = new ServiceServer(new IPEndPoint(IPAddress.Loopback, 0), dispatcher);
        using (Log.RedirectTo((_, _) => { }))
            server.Start();
        Console.WriteLine($"{server.Local.Port} {PlainEcho.Serve(gather: false).Port} {PlainEcho.Serve(gather: true).Port}");
        Console.In.ReadLine();
    }

    public static void Run()
    {
        using Process server = Process.Start(
            new ProcessStartInfo(Environment.ProcessPath!, "calls-server") { RedirectStandardOutput = true, RedirectStandardInput = true }
        )!;
        int[] ports = [.. server.StandardOutput.ReadLine()!.Split(' ').Select(int.Parse)];

        Console.WriteLine($"{InFlight} in flight, then one at a time, in {Rounds} rounds by turns:");
        // The three kinds take turns within each round, so a slow spell of the machine falls on
        // all of them rather than on one.
        var rounds = new List<(Figures Echo, Figures Gathered, Figures Calls)>();
        for (int i = 0; i < Rounds; i++)
            rounds.Add((MeasureEcho(ports[1], gather: false), MeasureEcho(ports[2], gather: true), MeasureCalls(ports[0])));
        Print("plain echo, frame by frame", rounds.ConvertAll(round => round.Echo));
        Print("plain echo, all that came at once", rounds.ConvertAll(round => round.Gathered));
        Print("service calls", rounds.ConvertAll(round => round.Calls));
        // Ends the ReadLine on which Serve waits.
        server.StandardInput.WriteLine();
        server.WaitForExit();
    }

    private static void Print(string what, List<Figures> rounds) =>
        Console.WriteLine(
            $"{what, -34} {Median(rounds.Select(round => round.Rate)), 9:N0} a second, "
                + $"{Median(rounds.Select(round => round.Single)), 5:F1} µs for one"
        );

    private static Figures MeasureEcho(int port, bool gather)
    {
        using var socket = new Socket(SocketType.Stream, ProtocolType.Tcp) { NoDelay = true };
        socket.Connect(IPAddress.Loopback, port);
        // The frame that a small service call is: length, id, command, flags, one field.
        byte[] frame = [0, 0, 0, 12, 0, 1, 1, 1, 0x25, 8, 0x80, 1];
        // Frame by frame, each frame costs a send of its own, so a tenth of the calls is enough;
        // the rate is divided by the same count and stays comparable. A fifth more goes ahead as a
        // warm-up.
        int count = gather ? Calls : Calls / 10;
        PlainEcho.Call(socket, frame, gather, count / 5, InFlight).Wait();
        var watch = Stopwatch.StartNew();
        PlainEcho.Call(socket, frame, gather, count, InFlight).Wait();
        double rate = count / watch.Elapsed.TotalSeconds;
        var times = new List<long>(Singles);
        // With one frame under way, each read that completes a frame is exactly one round trip.
        PlainEcho.Call(socket, frame, gather, Singles, 1, times).Wait();
        return new Figures(rate, Median(times.Select(Microseconds)));
    }

    private static Figures MeasureCalls(int port)
    {
        // Without a main thread replies are handled where they arrive, as they are at the other end.
        var dispatcher = new SceneServiceDispatcher(s_commands, new NoReceivers()) { MainThread = null, LogCalls = false };
        var client = new ServiceClient(new IPEndPoint(IPAddress.Loopback, port), dispatcher);
        using (Log.RedirectTo((_, _) => { }))
            client.Start(_ => { });
        // Start may return before the link is up, so wait until the connection appears.
        while (client.Connection is null)
            Thread.Sleep(1);
        var caller = new Caller(client.Connection);

        caller.Call(Calls / 5, InFlight);
        // The readings are nested: memory outside, processor time inside, and closed in reverse
        // order. The few Ask calls that fall within them vanish when spread over a million calls.
        long memoryThere = caller.Ask("Bench.Allocated"),
            memoryHere = GC.GetTotalAllocatedBytes();
        long timeThere = caller.Ask("Bench.Processor"),
            timeHere = Environment.CpuUsage.TotalTime.Ticks;
        var watch = Stopwatch.StartNew();
        caller.Call(Calls, InFlight);
        double rate = Calls / watch.Elapsed.TotalSeconds;
        timeHere = Environment.CpuUsage.TotalTime.Ticks - timeHere;
        timeThere = caller.Ask("Bench.Processor") - timeThere;
        memoryHere = GC.GetTotalAllocatedBytes() - memoryHere;
        memoryThere = caller.Ask("Bench.Allocated") - memoryThere;
        // Processor time is in ticks of 100 ns, hence the division by 10: 50,000,000 ticks over a
        // million calls are 50 ticks, or 5 µs, for each. Two messages are counted for a call, its
        // request and its answer.
        Console.WriteLine(
            $"  a call takes {Each(timeHere) / 10:F2} µs of processor time here "
                + $"and {Each(timeThere) / 10:F2} µs at the server, and "
                + $"{Each(memoryHere):F0} and {Each(memoryThere):F0} bytes of memory, of which its messages are {2 * MessageSize()}"
        );

        var times = new List<long>(Singles);
        caller.Call(Singles, 1, times);
        using (Log.RedirectTo((_, _) => { }))
            client.Stop();
        return new Figures(rate, Median(times.Select(Microseconds)));
    }

    private static double Each(long total) => total / (double)Calls;

    /// <summary>
    /// Finds the size of one message object from what this thread allocates while making it.
    /// KeepAlive uses the object, so that the allocation is not optimised away.
    /// </summary>
    private static long MessageSize()
    {
        long before = GC.GetAllocatedBytesForCurrentThread();
        GC.KeepAlive(new ProtoInt64());
        return GC.GetAllocatedBytesForCurrentThread() - before;
    }

    private static double Microseconds(long ticks) => ticks * 1e6 / Stopwatch.Frequency;

    /// <summary>
    /// Takes the middle value, or the upper of the two middle ones for an even count; of five
    /// rounds it is the third. An empty sequence throws.
    /// </summary>
    private static double Median(IEnumerable<double> values) => values.Order().ElementAt(values.Count() / 2);

    /// <param name="Rate">Round trips a second with many in flight.</param>
    /// <param name="Single">Median time of one at a time, in microseconds.</param>
    private readonly record struct Figures(double Rate, double Single);

    private sealed class BenchService
    {
        [BeforeLogin]
        public ProtoInt64 Add(ProtoInt64 number) => new() { Value = number.Value + 1 };

        /// <summary>
        /// Counts the whole server process since its start, so only the difference of two readings
        /// means anything. The same holds for Processor.
        /// </summary>
        [BeforeLogin]
        public long Allocated() => GC.GetTotalAllocatedBytes();

        [BeforeLogin]
        public long Processor() => Environment.CpuUsage.TotalTime.Ticks;
    }

    private sealed class NoReceivers : IPushReceivers
    {
        public int Call(string method, object? body, Action<object?>? answer) => 0;
    }

    /// <summary>Keeps so many calls under way, each sent when the reply of an earlier one comes.</summary>
    private sealed class Caller
    {
        private readonly ServiceConnection _connection;
        private readonly ServiceFile.Command _add = s_commands["Bench.Add"];
        /// <summary>
        /// One delegate made in advance, so that creating it does not add to the memory counted for
        /// each call.
        /// </summary>
        private readonly Action<ProtoInt64> _answered;
        private readonly ManualResetEventSlim _done = new();
        private List<long>? _times;
        /// <summary>
        /// Holds the start of the latest send only, so times are meaningful with a single call in
        /// flight.
        /// </summary>
        private long _began;
        private int _toSend;
        private int _toCome;

        public Caller(ServiceConnection connection)
        {
            _connection = connection;
            _answered = Answered;
        }

        /// <summary>
        /// The counters are set before the first Send, because replies may arrive on another thread
        /// while the loop still sends. Count must be at least inFlight: for 1,000,000 and 64, the
        /// loop sends 64 and the replies trigger the other 999,936.
        /// </summary>
        public void Call(int count, int inFlight, List<long>? times = null)
        {
            _times = times;
            _toSend = count - inFlight;
            _toCome = count;
            _done.Reset();
            for (int i = 0; i < inFlight; i++)
                Send();
            _done.Wait();
        }

        /// <summary>
        /// Blocks until the answer is there. MeasureCalls asks only between runs of Call, when no
        /// calls are under way.
        /// </summary>
        public long Ask(string command) => _connection.Request<long>(command, null);

        private void Send()
        {
            _began = Stopwatch.GetTimestamp();
            _connection.RequestAsync(_add, new ProtoInt64 { Value = 127 }, _answered);
        }

        /// <summary>
        /// Each reply starts at most one new call, which keeps the number in flight level until
        /// none are left to send. With count 3 and one in flight, the first two replies send again
        /// and the third brings _toCome to 0 and releases Call.
        /// </summary>
        private void Answered(ProtoInt64 answer)
        {
            if (answer.Value != 128)
                throw new InvalidDataException("wrong answer");
            _times?.Add(Stopwatch.GetTimestamp() - _began);
            if (--_toCome == 0)
                _done.Set();
            else if (_toSend-- > 0)
                Send();
        }
    }
}
