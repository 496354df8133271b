/*
 * Picks the marquee lines out of pushed text messages, decodes them and queues them in
 * RevolvingDoorManager for the panel to show.
 */
using Orvanta.Common.proto;

namespace Ostrel.Client.Live;

/// <summary>Receives the news that scroll across the hub.</summary>
public sealed class MarqueeFeature : Feature
{
    private void OnService_World_MessageAdded(TextMessages lines)
    {
        List<MarqueeMessage> news =
        [
            .. lines
                .Messages.Where(line => line.Channel == ChannelType.ChannelMarquee)
                .Select(line => Protobuf.Deserialize<MarqueeMessage>(line.Content)),
        ];
        if (news.Count == 0)
            return;
        // Queued before the topic is posted, because the panel starts taking lines on it.
        RevolvingDoorManager.Instace.AddServerDataForRD(news);
        NotificationCenter.DefaultCenter.Announce(RevolvingDoorManager.Topic);
    }
}
