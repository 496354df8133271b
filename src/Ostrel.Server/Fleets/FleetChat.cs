using Orvanta.Common.proto;
using Ostrel.Server.Social;
using Ostrel.Server.World;

namespace Ostrel.Server.Fleets;

/// <summary>What the members of a fleet write to one another. Only those who are there read it.</summary>
public sealed class FleetChat(GameWorld world, FleetOffice fleets, LineFilter filter)
{
    public SendMessageResponse Write(Player player, string? message)
    {
        Fleet fleet = fleets.Own(player);
        FleetHistory history = player.Get<FleetHistory>();
        long now = world.Clock.UnixNow,
            pause = world.Tables.Number("fleet_message_min_interval") * 1000;
        if (now < history.WroteAt + pause)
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
        foreach (Player member in FleetOffice.MembersOf(player.Transaction, fleet))
            member.Push(Commands.Fleet.MessageAdded, line);
        return new SendMessageResponse
        {
            Success = true,
            Message = text,
            Next = now + pause,
        };
    }
}
