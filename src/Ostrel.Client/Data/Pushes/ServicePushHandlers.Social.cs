/*
 * Passes mail and friendship changes on to their managers, and picks the marquee lines out of
 * world messages for RevolvingDoorManager.
 */
using Orvanta.Common.proto;
using Ostrel.Client.Live;
using Ostrel.Client.Social;

namespace Ostrel.Client.Data;

/// <remarks>This part has letters, friends and news.</remarks>
public sealed partial class ServicePushHandlers
{
    private void OnService_Mail_MailsAdded(MailHeadList news) => MailManager.Instance.Add(news);

    private void OnService_World_MessageAdded(TextMessages lines)
    {
        // The filter comes first, so that content from other channels is never parsed as a
        // MarqueeMessage.
        List<MarqueeMessage> news =
        [
            .. lines
                .Messages.Where(line => line.Channel == ChannelType.ChannelMarquee)
                .Select(line => Protobuf.Deserialize<MarqueeMessage>(line.Content)),
        ];
        if (news.Count == 0)
            return;
        // The lines are handed over before the topic is posted, so that listeners find them there.
        RevolvingDoorManager.Instace.AddServerDataForRD(news);
        Post(RevolvingDoorManager.Topic);
    }

    private void OnService_Friend_FriendshipChanged(PlayerFriendship changed)
    {
        Log.Default.Info("friendship changed");
        FriendManager.Instance.Merge(changed);
    }
}
