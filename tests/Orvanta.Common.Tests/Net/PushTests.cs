/*
 * Tests calls that start at the server: pushes without an answer, pushes that the client answers,
 * and the table of players that finds the session for an id. _link joins a server and its clients
 * in one process, receivers are plain functions added to it, and PumpUntil keeps work going until
 * a condition holds.
 */
using Orvanta.Common.Net;
using Orvanta.Common.Net.Service;
using Orvanta.Common.proto;

namespace Orvanta.Common.Tests.Net;

public sealed class PushTests : IDisposable
{
    private readonly ServiceLink _link = new(compress: false, new PlayerService());

    public void Dispose() => _link.Dispose();

    [Fact]
    public void Pushes_reach_every_receiver_in_order_and_before_the_reply_that_follows_them()
    {
        var seen = new List<string>();
        _link.Receivers.Add(
            "OnService_Player_ItemChanged",
            body =>
            {
                seen.Add($"a{body}");
                return null;
            }
        );
        // Fails between the two others, which must both still be called for each push.
        _link.Receivers.Add("OnService_Player_ItemChanged", body => throw new InvalidOperationException());
        _link.Receivers.Add(
            "OnService_Player_ItemChanged",
            body =>
            {
                seen.Add($"b{body}");
                return null;
            }
        );
        ServiceConnection connection = _link.Connect();
        connection.RequestAsync<object>("Player.PushMe", 3, _ => seen.Add("reply"));
        _link.PumpUntil(() => seen.Contains("reply"));
        Assert.Equal(["a0", "b0", "a1", "b1", "a2", "b2", "reply"], seen);
    }

    [Fact]
    public void A_push_to_another_player_can_be_answered()
    {
        _link.Connect("7");
        Session player = _link.Players.Find(7)!;
        // Without a receiver the server gets one error, with a receiver that throws another; once
        // a second receiver answers, its answer counts although the first still throws.
        Assert.Equal((Error.NotImplemented, "unhandled packet 0510, OnService_Player_ItemChanged not implemneted"), Ask(player));

        _link.Receivers.Add("OnService_Player_ItemChanged", _ => throw new InvalidOperationException());
        Assert.Equal(Error.RuntimeException, Ask(player).Code);
        _link.Receivers.Add("OnService_Player_ItemChanged", body => new ProtoString { Text = $"got {body}" });
        Assert.Equal((Error.None, "got 5"), Ask(player));
        Assert.True(_link.Players.Push(7, "Player.ItemChanged", new ProtoInt64()));
        Assert.False(_link.Players.Push(8, "Player.ItemChanged", new ProtoInt64()));
    }

    [Fact]
    public void A_second_login_takes_the_place_of_the_first()
    {
        ServiceConnection first = _link.Connect("7");
        Session old = _link.Players.Find(7)!;
        _link.Connect("7");
        first.Stop();
        // The old session's end must not take the new one, which has the same id, out of the
        // table.
        _link.PumpUntil(() => old.Connection.IsStop);
        Assert.NotSame(old, Assert.Single(_link.Players));
    }

    /// <summary>
    /// Sends a request from the server to the client and waits for either callback, so a reply and
    /// a failure come back in the same form.
    /// </summary>
    private (Error Code, object? Data) Ask(Session player)
    {
        (Error, object?)? answer = null;
        player.Connection.RequestAsync<ProtoString>(
            "Player.ItemChanged",
            new ProtoInt64 { Value = 5 },
            reply => answer = (Error.None, reply.Text),
            (code, data) => answer = (code, data)
        );
        _link.PumpUntil(() => answer is not null);
        return answer!.Value;
    }
}
