/*
 * Admits a client to its match over one socket and passes its frames on. OnFrame charges each
 * frame against the link's own rate limit, and until _match is set it takes a frame only as a
 * request for an ID, which Identify checks for version, player and token. Once Match.Attach has
 * accepted the player, frames go to Match.Receive under the ID given then. Stopping the link
 * detaches it from the match.
 */
using System.Net.Sockets;
using Hawser;
using Orvanta.Common.Net;
using Orvanta.Common.proto;

namespace Ostrel.Server.Battles;

/// <summary>One client's connection to the relay. It checks who the client is and how much it sends, and hands the rest to its match.</summary>
internal sealed class RelayLink : RelayConnection
{
    private const int LargestFrame = 16 * 1024;

    /// <summary>A frame costs one token and one more for so many bytes. A client that runs thirteen robots uses a fraction of the rate.</summary>
    private const int BytesPerToken = 128,
        Burst = 6000;

    private static readonly TimeSpan s_tokenPeriod = TimeSpan.FromMilliseconds(0.5);

    private readonly RateLimit<int> _traffic;
    private readonly Matches _matches;
    private readonly ZonedClock _clock;
    private Match? _match;
    private long _playerId;

    public RelayLink(Socket socket, ServerBase server, Matches matches, ZonedClock clock)
        : base(socket, server)
    {
        (_matches, _clock, LongestFrame) = (matches, clock, LargestFrame);
        // The limiter belongs to this one link, so IsWithinRate can use the constant key 0.
        _traffic = new RateLimit<int>(Burst, s_tokenPeriod, clock.Time);
        // _match is read when the link stops, not now, so a link that never identified itself
        // detaches nothing.
        OnStoped += () => _match?.Detach(_playerId, this);
    }

    protected override void OnFrame(ReadOnlySpan<byte> frame)
    {
        try
        {
            if (!IsWithinRate(frame.Length))
                Refuse("Too much traffic");
            else if (_match is null)
                Identify(frame);
            else
                _match.Receive(_playerId, this, frame);
        }
        catch (Exception e) when (e is InvalidDataException or ProtoException)
        {
            // A malformed frame costs an identified client only that frame; before identification
            // it ends the link.
            Log.Default.WarnFormat("Dropped the relay packet {0} of {1}: {2}", (Packet)frame[0], Alias, e.Message);
            if (_match is null)
                Refuse("Expected a request for an ID");
        }
        catch (Exception e)
        {
            Log.Default.ErrorFormat("The relay packet {0} of {1} failed: {2}", (Packet)frame[0], Alias, e);
        }
    }

    private bool IsWithinRate(int length)
    {
        // Integer division: 127 bytes cost 1 token, 128 cost 2, and the largest frame of 16384
        // costs 129. Tokens taken before the limiter runs dry stay spent.
        for (int tokens = 1 + length / BytesPerToken; tokens > 0; tokens--)
            if (!_traffic.TryTake(0))
                return false;
        return true;
    }

    private void Identify(ReadOnlySpan<byte> frame)
    {
        var reader = new PacketReader(frame);
        if ((Packet)reader.Read<byte>() != Packet.RequestID)
            throw new InvalidDataException("The client has not identified itself");
        if (reader.Read<int>() != ProtocolVersion)
        {
            Refuse("Version mismatch");
            return;
        }
        _playerId = reader.Read<long>();
        // The name that others see is the one of the account.
        reader.ReadString();
        // Fields must be read in the order sent: packet, version, player ID, name, token. The
        // token is read only if the player has a match.
        if (_matches.Of(_playerId) is not { } match || !match.Attach(_playerId, reader.ReadString(), this))
        {
            Refuse("Invalid token");
            return;
        }
        // Set only after Attach succeeded, because a non-null _match is what makes OnFrame treat
        // the client as identified.
        _match = match;
        LoggedIn();
        Send(new PacketWriter().Begin(Packet.ResponseID).Write(ProtocolVersion).Write(_playerId).Write(_clock.UnixNow).End());
    }

    private void Refuse(string reason)
    {
        Log.Default.WarnFormat("Closed the relay link of {0}: {1}", Alias, reason);
        Send(new PacketWriter().Begin(Packet.Error).WriteString(reason).End());
        Stop();
    }
}
