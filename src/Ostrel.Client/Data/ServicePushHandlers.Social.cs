/*
 * Passes pushed mail heads to MailManager and friendship changes to FriendManager, which merges
 * them into what it has; neither handler posts a topic itself.
 */
using Orvanta.Common.proto;
using Ostrel.Client.Live;
using Ostrel.Client.Social;

namespace Ostrel.Client.Data;

/// <remarks>This part has letters and friends.</remarks>
public sealed partial class ServicePushHandlers
{
    private void OnService_Mail_MailsAdded(MailHeadList news) => MailManager.Instance.Add(news);

    private void OnService_Friend_FriendshipChanged(PlayerFriendship changed)
    {
        Log.Default.Info("friendship changed");
        FriendManager.Instance.Merge(changed);
    }
}
