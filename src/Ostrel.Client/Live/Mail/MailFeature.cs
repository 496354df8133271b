using Orvanta.Common.proto;
using static Ostrel.Client.Prompts.TipsManager;

namespace Ostrel.Client.Live;

/// <summary>Fetches the player's letters, receives new ones, and shows a dot for those that wait.</summary>
public sealed class MailFeature : Feature
{
    public override IEnumerable<RedDot> RedDots =>
        [new(REFRESH_MAIL, "SystemMailPanel", () => MailManager.Instance.IsRedDot()) { IsFromPeople = true }];

    public override void OnConnected() => MailManager.Instance.InitMailHeadList();

    private void OnService_Mail_MailsAdded(MailHeadList news) => MailManager.Instance.RefreshMailInfo(news);
}
