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
    private const int WarmUp = 200_000;
    private const int Calls = 1_000_000;
    private const int Singles = 20_000;

    private static readonly ServiceFile Commands = new("benchmark", XElement.Parse("""
        <services namespaces="Orvanta.Common.proto|System">
          <service id="01" name="Bench">
            <command id="01" name="Add" input="ProtoInt64" output="ProtoInt64"/>
            <command id="02" name="Allocated" input="" output="Int64"/>
            <command id="03" name="Processor" input="" output="Int64"/>
          </service>
        </services>
        """));

    public static void Serve()
    {
        var dispatcher = new ClassMethodServiceDispatcher(Commands, new BenchService()) { LogCalls = false };
        var server = new ServiceServer(new IPEndPoint(IPAddress.Loopback, 0), dispatcher);
        using (Log.RedirectTo((_, _) => { })) server.Start();
        Console.WriteLine($"{server.Local.Port} {PlainEcho.Serve().Port}");
        Console.In.ReadLine();
    }

    public static void Run()
    {
        using Process server = Process.Start(new ProcessStartInfo(Environment.ProcessPath!, "calls-server")
        {
            RedirectStandardOutput = true,
            RedirectStandardInput = true,
        })!;
        int[] ports = [.. server.StandardOutput.ReadLine()!.Split(' ').Select(int.Parse)];

        (double rate, double median) echo = MeasureEcho(ports[1]);
        Console.WriteLine($"plain echo      {echo.rate,10:N0} a second with {InFlight} in flight, one at a time {echo.median:F1} µs");
        (double rate, double median) calls = MeasureCalls(ports[0]);
        Console.WriteLine($"service calls   {calls.rate,10:N0} a second with {InFlight} in flight, one at a time {calls.median:F1} µs");
        Console.WriteLine($"                {calls.rate / echo.rate:P0} of the plain echo");
        server.StandardInput.WriteLine();
        server.WaitForExit();
    }

    private static (double Rate, double Median) MeasureEcho(int port)
    {
        using var socket = new Socket(SocketType.Stream, ProtocolType.Tcp) { NoDelay = true };
        socket.Connect(IPAddress.Loopback, port);
        // The frame that a small service call is: length, id, command, flags, one field.
        byte[] frame = [0, 0, 0, 12, 0, 1, 1, 1, 0x25, 8, 0x80, 1];
        PlainEcho.Call(socket, frame, WarmUp, InFlight).Wait();
        var watch = Stopwatch.StartNew();
        PlainEcho.Call(socket, frame, Calls, InFlight).Wait();
        double rate = Calls / watch.Elapsed.TotalSeconds;
        var times = new List<long>(Singles);
        PlainEcho.Call(socket, frame, Singles, 1, times).Wait();
        return (rate, Median(times));
    }

    private static (double Rate, double Median) MeasureCalls(int port)
    {
        var mainThread = new ThreadHelper();
        var dispatcher = new SceneServiceDispatcher(Commands, new NoReceivers()) { MainThread = mainThread, LogCalls = false };
        var client = new ServiceClient(new IPEndPoint(IPAddress.Loopback, port), dispatcher);
        using (Log.RedirectTo((_, _) => { })) client.Start(_ => { });
        while (client.Connection == null) mainThread.Pump();
        var caller = new Caller(client.Connection, mainThread);

        caller.Call(WarmUp, InFlight);
        long allocatedThere = caller.Ask("Bench.Allocated"), allocatedHere = GC.GetTotalAllocatedBytes();
        long cpuThere = caller.Ask("Bench.Processor"), cpuHere = Environment.CpuUsage.TotalTime.Ticks;
        var watch = Stopwatch.StartNew();
        caller.Call(Calls, InFlight);
        double rate = Calls / watch.Elapsed.TotalSeconds;
        Console.WriteLine($"processor time for one call: {(Environment.CpuUsage.TotalTime.Ticks - cpuHere) / 10.0 / Calls:F2} µs here, "
            + $"{(caller.Ask("Bench.Processor") - cpuThere) / 10.0 / Calls:F2} µs at the server");
        Console.WriteLine($"memory for one call: {(GC.GetTotalAllocatedBytes() - allocatedHere) / (double)Calls:F1} bytes here, "
            + $"{(caller.Ask("Bench.Allocated") - allocatedThere) / (double)Calls:F1} at the server; a message takes {MessageSize()}");

        var times = new List<long>(Singles);
        for (int i = 0; i < Singles; i++)
        {
            long began = Stopwatch.GetTimestamp();
            caller.Call(1, 1);
            times.Add(Stopwatch.GetTimestamp() - began);
        }
        client.Stop();
        return (rate, Median(times));
    }

    private static long MessageSize()
    {
        long before = GC.GetAllocatedBytesForCurrentThread();
        GC.KeepAlive(new ProtoInt64());
        return GC.GetAllocatedBytesForCurrentThread() - before;
    }

    private static double Median(List<long> times)
    {
        times.Sort();
        return times[times.Count / 2] * 1e6 / Stopwatch.Frequency;
    }

    private sealed class BenchService
    {
        [BeforeLogin]
        public ProtoInt64 Add(ProtoInt64 number) => new() { Value = number.Value + 1 };

        [BeforeLogin]
        public long Allocated() => GC.GetTotalAllocatedBytes();

        [BeforeLogin]
        public long Processor() => Environment.CpuUsage.TotalTime.Ticks;
    }

    private sealed class NoReceivers : IPushReceivers
    {
        public int Call(string method, object? body, Action<object?, Exception?>? answer) => 0;
    }

    /// <summary>Keeps so many calls under way, each sent from the reply of an earlier one, as a game's main thread would.</summary>
    private sealed class Caller
    {
        private readonly ServiceConnection _connection;
        private readonly ThreadHelper _mainThread;
        private readonly ServiceFile.Command _add = Commands["Bench.Add"];
        private readonly Action<ProtoInt64> _answered;
        private int _toSend;
        private int _answers;

        public Caller(ServiceConnection connection, ThreadHelper mainThread)
        {
            _connection = connection;
            _mainThread = mainThread;
            _answered = Answered;
        }

        public void Call(int count, int inFlight)
        {
            _toSend = count;
            _answers = 0;
            for (int i = 0; i < inFlight; i++) Send();
            while (_answers < count)
            {
                _mainThread.Pump();
                Thread.SpinWait(10);
            }
        }

        public long Ask(string command)
        {
            long? figure = null;
            _connection.RequestAsync<long>(command, null, answer => figure = answer);
            while (figure == null) _mainThread.Pump();
            return figure.Value;
        }

        private void Send()
        {
            if (_toSend-- > 0) _connection.RequestAsync(_add, new ProtoInt64 { Value = 127 }, _answered);
        }

        private void Answered(ProtoInt64 answer)
        {
            if (answer.Value != 128) throw new InvalidDataException("wrong answer");
            _answers++;
            Send();
        }
    }
}
