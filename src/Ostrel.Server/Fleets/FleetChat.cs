/*
 * Passes what a member writes to his whole fleet and keeps the latest lines. Write checks the
 * writer's pause, cleans the text, adds the line to the list from FleetRegister and pushes it to
 * the members; Since reads the same list for a player who returns.
 */
using Orvanta.Common.proto;
using Ostrel.Rules.Calendar;
using Ostrel.Server.Social;
using Ostrel.Server.Store;
using Ostrel.Server.World;

[assembly: MessageSavedAs(typeof(FleetMessages), "FleetMessages")]

namespace Ostrel.Server.Fleets;

/// <summary>What the members of a fleet write to one another. The latest lines wait for those who are away.</summary>
public sealed class FleetChat(GameWorld world, FleetOffice fleets, LineFilter filter)
{
    public SendMessageResponse Write(Player player, string? message)
    {
        Fleet fleet = fleets.Own(player);
        FleetHistory history = player.Get<FleetHistory>();
        // The setting times 1000 gives the unit of UnixNow: 5 becomes 5000.
        long now = world.Clock.UnixNow,
            pause = world.Tables.Number("fleet_message_min_interval") * 1000;
        if (Waits.Left(history.WroteAt + pause, now, pause) > 0)
            throw new Refusal(Constants.MessageIntervalLimited);
        string text = filter.Clean(player, message);
        history.WroteAt = now;
        var line = new FleetMessage
        {
            Id = player.NewId(),
            PlayerId = player.Id,
            Name = player.Info.Name,
            Nation = player.Info.Nation,
            Type = FleetMessage.MessageType.chat,
            Message = text,
            CreatedAt = now,
            VIPExperience = player.Info.VipExperience,
        };
        List<FleetMessage> recent = FleetRegister.Lines(player.Transaction.Work, fleet);
        recent.Add(line);
        // New lines are added at the end, so the oldest go first. With a limit of 50, 51 lines
        // lose one; with fewer than 50, Max turns the negative count into 0.
        recent.RemoveRange(0, (int)Math.Max(0, recent.Count - world.Tables.Number("fleet_recent_messages")));
        // The writer is a member too, and gets his own line back here.
        foreach (Player member in FleetOffice.MembersOf(player.Transaction, fleet))
            member.Push(Commands.Fleet.MessageAdded, line);
        return new SendMessageResponse
        {
            Success = true,
            Message = text,
            Next = now + pause,
        };
    }

    /// <summary>None for a player without a fleet.</summary>
    public FleetMessages Since(Player player, long timestamp)
    {
        var missed = new FleetMessages();
        // Strictly later, so a client that sends the time of its last line doesn't get that line
        // again.
        if (fleets.Of(player) is { } fleet)
            missed.Messages.AddRange(FleetRegister.Lines(player.Transaction.Work, fleet).Where(line => line.CreatedAt > timestamp));
        return missed;
    }
}
