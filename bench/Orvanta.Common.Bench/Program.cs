/*
 * Picks one benchmark by its single argument and turns the outcome into an exit code; anything
 * else prints the choices and returns 1.
 */
using Orvanta.Common.Bench.Net;
using Orvanta.Common.Bench.Proto;

switch (args)
{
    case ["calls"]:
        ServiceCalls.Run();
        return 0;
    // Not listed below, because ServiceCalls.Run starts this mode itself.
    case ["calls-server"]:
        ServiceCalls.Serve();
        return 0;
    case ["hostile"]:
        return HostileFrames.Run() ? 0 : 1;
    case ["messages"]:
        MessageBenchmark.Run();
        return 0;
    default:
        Console.WriteLine("calls    service calls to another process, beside a plain echo of frames");
        Console.WriteLine("hostile  a million bad packets on one link, and the memory that is in use after them");
        Console.WriteLine("messages encoding and decoding, beside two common Protocol Buffers libraries");
        return 1;
}
