/*
 * Hands letters that the server pushes to MailManager, and lights the dot on the Notice menu by
 * its IsRedDot.
 */
using Orvanta.Common.proto;
using static Ostrel.Client.Prompts.TipsManager;

namespace Ostrel.Client.Live;

/// <summary>Receives new letters.</summary>
public sealed class MailFeature : Feature
{
    public override IEnumerable<RedDot> RedDots => [new(REFRESH_MAIL, MainUIMenu.Notice, () => MailManager.Instance.IsRedDot())];

    private void OnService_Mail_MailsAdded(MailHeadList news) => MailManager.Instance.Add(news);
}
