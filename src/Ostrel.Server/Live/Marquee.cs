using Orvanta.Common.proto;
using Ostrel.Server.World;

namespace Ostrel.Server.Live;

/// <summary>Lines that run over the players' hubs. Values that are keys of texts are shown in each player's language.</summary>
public static class Marquee
{
    public static void Tell(Player player, MarqueeType kind, params string[] values) =>
        player.Push(Commands.World.MessageAdded, Line(player, kind, values));

    /// <summary>Announces to everybody what a player has done; his name is the first value.</summary>
    public static void TellAll(Player player, MarqueeType kind, params string[] values) =>
        player.Transaction.PushAll(Commands.World.MessageAdded, Line(player, kind, [player.Info.Name ?? "", .. values]));

    private static TextMessages Line(Player player, MarqueeType kind, string[] values)
    {
        var line = new MarqueeMessage { MarqueeId = (int)kind };
        line.Params.AddRange(values);
        var news = new TextMessages();
        news.Messages.Add(
            new TextMessage
            {
                Channel = ChannelType.ChannelMarquee,
                Content = line.ToBytes(),
                Timestamp = player.World.Clock.UnixNow,
            }
        );
        return news;
    }
}
