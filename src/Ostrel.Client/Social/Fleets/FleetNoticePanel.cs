using Keel;
using Orvanta.Common.proto;

namespace Ostrel.Client.Social;

/// <summary>The leader changes his fleet's notice, and who may join.</summary>
public sealed class FleetNoticePanel : Component
{
    private const int MaxWidth = 96;

    private string _notice = "";

    public TextInput InputNotice = null!;
    public TabRow Status = null!;

    protected override void OnCreated() => InputNotice.Limit(MaxWidth, GameUtil.GetStringLength);

    public void SetData(FleetItem fleet)
    {
        InputNotice.Text = _notice = fleet.Detail ?? "";
        Status.Current = (int)fleet.StatusId - 1;
    }

    private void OnBtnConfirm()
    {
        string notice = InputNotice.Text.Trim();
        // A fleet can be founded with a longer one, which must not keep him from closing it.
        if (notice != _notice && GameUtil.GetStringLength(notice) > MaxWidth)
        {
            GameUtil.Alarm("UpdateFleetNotice");
            return;
        }
        // The server pushes it to all members, the leader too.
        Commands.Fleet.Update.Ask(
            new UpdateFleetRequest { Detail = notice, StatusId = Status.Current + 1 },
            _ =>
            {
                if (this.Exists())
                    Node.Destroy();
            }
        );
    }
}
