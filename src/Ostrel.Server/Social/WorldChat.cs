/*
 * Takes a player's line for the world channel, checks its pace, masks it, and appends it to one
 * shared list of recent lines. Write edits that list in place and hands only the new line to
 * PushAll. Since reads the same list, so it can return only lines not yet trimmed.
 */
using Orvanta.Common.proto;
using Ostrel.Rules.Calendar;
using Ostrel.Server.Store;
using Ostrel.Server.World;

[assembly: MessageSavedAs(typeof(TextMessages), "TextMessages")]

namespace Ostrel.Server.Social;

/// <summary>The chat that everybody reads.</summary>
public sealed class WorldChat(GameWorld world, LineFilter filter)
{
    public SendMessageResponse Write(Player player, SendMessageRequest request)
    {
        if (request.Channel != ChannelType.ChannelWorldMsg)
            throw new Refusal(Constants.InvalidInputParameter);
        List<TextMessage> recent = player.Shared<TextMessages>().Messages;
        long now = world.Clock.UnixNow,
            pause = world.Tables.Number("world_message_min_interval") * 1000;
        // New lines go to the end, so FindLast gives the player's newest line that is still kept.
        if (recent.FindLast(line => line.Sender == player.Id) is { } last && Waits.Left(last.Timestamp + pause, now, pause) > 0)
            throw new Refusal(Constants.MessageIntervalLimited);
        string text = filter.Clean(player, request.message);
        var line = new TextMessage
        {
            Content = Protobuf.Serialize(text),
            Channel = ChannelType.ChannelWorldMsg,
            Sender = player.Id,
            Timestamp = now,
            SenderName = player.Info.Name,
            SenderNation = player.Info.Nation,
            SenderExperience = player.Items["experience"],
            SenderVipExperience = player.Info.VipExperience,
        };
        recent.Add(line);
        // Drops the oldest lines from the front: with a limit of 50, 51 lines lose one, and 30
        // lose none.
        recent.RemoveRange(0, (int)Math.Max(0, recent.Count - world.Tables.Number("world_recent_messages")));
        var news = new TextMessages();
        news.Messages.Add(line);
        player.Transaction.PushAll(Commands.World.MessageAdded, news);
        return new SendMessageResponse
        {
            Success = true,
            Message = text,
            Next = now + pause,
        };
    }

    public TextMessages Since(Player player, long timestamp)
    {
        var lines = new TextMessages();
        // The comparison is strict: a line stamped exactly at the given time is left out.
        lines.Messages.AddRange(player.Shared<TextMessages>().Messages.Where(line => line.Timestamp > timestamp));
        return lines;
    }
}
