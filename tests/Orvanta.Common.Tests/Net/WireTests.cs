/*
 * Talks to the server through a bare socket and compares its packets with bytes written out in
 * hex, so that a change of the wire format shows even if client and server change together. A
 * packet is a length of four bytes that counts itself, a request number, a command, a byte of
 * flags and the body. AssertReply sends a request and checks the whole answer, while Send and
 * Receive serve the tests that look at parts of one. xUnit creates the class anew for each test
 * case, so each has its own server and socket.
 */
using System.Buffers.Binary;
using System.Net.Sockets;
using System.Text;
using Orvanta.Common.proto;

namespace Orvanta.Common.Tests.Net;

/// <summary>What a client sees of the server on the wire, frame by frame.</summary>
public sealed class WireTests : IDisposable
{
    /// <summary>
    /// Eleven bytes: 4 of length, 2 of request number, 2 of command, 1 of flags and the token "42"
    /// in ASCII.
    /// </summary>
    private const string Login = "0000000B 0001 0501 23 3432";

    private readonly ServiceLink _link = new(compress: true, new PlayerService());
    private readonly Socket _socket = new(SocketType.Stream, ProtocolType.Tcp) { NoDelay = true, ReceiveTimeout = 30_000 };

    public WireTests() => _socket.Connect(_link.Address);

    public void Dispose()
    {
        _socket.Dispose();
        _link.Dispose();
    }

    [Fact]
    public void Packets_have_the_agreed_form()
    {
        AssertReply(Login, "0000000B 0001 0501 15 0801");
        AssertReply("0000000B 0002 0504 25 0807", "0000000B 0002 0504 15 0807");
        // Double takes -2 in four bytes and answers -4 in eight, so the packet grows from 13 bytes
        // to 17.
        AssertReply("0000000D 0003 0502 22 FFFFFFFE", "00000011 0003 0502 12 FFFFFFFFFFFFFFFC");
        AssertReply("00000009 0004 0505 20", "0000001A 0004 0505 53 80", "the hold is full");
    }

    [Fact]
    public void Only_long_bodies_are_deflated()
    {
        AssertReply(Login, "0000000B 0001 0501 15 0801");
        // The message adds 3 bytes to its text.
        foreach ((int length, int flags) in new[] { (1021, 0x15), (1022, 0x95) })
        {
            byte[] body = new ProtoString { Text = new string('a', length) }.ToBytes();
            byte[] frame = [0, 0, 0, 0, 0, 1, 5, 3, 0x25, .. body];
            // The four zeros at the front are a place for the length, which is known only now.
            BinaryPrimitives.WriteInt32BigEndian(frame, frame.Length);
            Send(frame);
            byte[] reply = Receive();
            Assert.Equal((flags, flags == 0x15), (reply[8], reply.Length == body.Length + 9));
        }
    }

    [Theory]
    [InlineData("00000003", "packet length 0X00000003 < 0X00000004")]
    [InlineData("01400001", "packet length 0X01400001 exceeds 0X01400000")]
    public void An_impossible_length_ends_the_link(string length, string reason)
    {
        // The 10 counts the bytes before the text: 4 + 2 + 2 + 1 + 1. The first reason has 37
        // characters, which makes 47, or 2F.
        AssertReply(length, $"000000{10 + reason.Length:X2} 0000 0000 53 10", reason);
        // Receiving zero bytes means that the server has closed its side.
        Assert.Equal(0, _socket.Receive(new byte[1]));
    }

    [Theory]
    [InlineData("00000004", "0000 0000")]
    [InlineData("0000000B 0009 0504 25 08FF", "0009 0504")]
    [InlineData("0000000B 0009 0504 A5 FFFF", "0009 0504")]
    [InlineData("0000000B 0009 7777 25 0807", "0009 7777")]
    [InlineData("00000009 0009 0504 27", "0009 0504")]
    public void An_unreadable_packet_is_answered_and_the_next_one_works(string frame, string command)
    {
        AssertReply(Login, "0000000B 0001 0501 15 0801");
        Send(Bytes(frame));
        byte[] reply = Receive();
        // Skips the length, which depends on the text of the error, and compares request number,
        // command, flags and error code.
        Assert.Equal(Bytes(command + "53 11"), reply[4..10]);
        Assert.StartsWith("read packet failed: ", Encoding.UTF8.GetString(reply[10..]));
        AssertReply("0000000B 0002 0504 25 0807", "0000000B 0002 0504 15 0807");
    }

    private static byte[] Bytes(string hex) => Convert.FromHexString(hex.Replace(" ", ""));

    private void AssertReply(string request, string reply, string text = "")
    {
        // Byte by byte, so that no read brings a whole frame.
        foreach (byte part in Bytes(request))
            Send([part]);
        Assert.Equal(Convert.ToHexString([.. Bytes(reply), .. Encoding.UTF8.GetBytes(text)]), Convert.ToHexString(Receive()));
    }

    private void Send(byte[] bytes) => _socket.Send(bytes);

    private byte[] Receive()
    {
        byte[] length = Receive(4);
        return [.. length, .. Receive(BinaryPrimitives.ReadInt32BigEndian(length) - 4)];
    }

    private byte[] Receive(int count)
    {
        byte[] bytes = new byte[count];
        // TCP may deliver fewer bytes than asked for, so this reads on until the count is reached;
        // zero would mean a closed link and an endless loop.
        for (int got = 0; got < count; )
        {
            int more = _socket.Receive(bytes, got, count - got, SocketFlags.None);
            Assert.NotEqual(0, more);
            got += more;
        }
        return bytes;
    }
}
