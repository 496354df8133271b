/*
 * Collects what a new fleet needs and asks the server to found it. OnStarted sets the price that
 * CheckPurse later tests; confirming checks the name, then the purse, and only then sends the
 * request. The panel closes on the reply or on FleetEntered, whichever comes first.
 */
using System.Text;
using Keel;
using Orvanta.Common.proto;
using Ostrel.Client.Shop;
using Ostrel.Client.Tutorials;

namespace Ostrel.Client.Social;

/// <summary>Founds a fleet: its name, notice, badge, and who may join.</summary>
public sealed class CreateFleetPanel : Component
{
    private const int MostBytesOfNotice = 210;

    public TextInput InputName = null!,
        InputNotice = null!;
    public BadgePicker Badge = null!;
    public TabRow Status = null!;
    public PriceLabel Cost = null!;

    protected override void OnCreated()
    {
        InputNotice.Limit(MostBytesOfNotice, Encoding.UTF8.GetByteCount);
        this.Observe(PlayerTopics.FleetEntered, () => Node.Destroy());
    }

    protected override void OnStarted()
    {
        Cost.SetPrice("gold", GameDataManager.ShareManager.GetGameOption("create_fleet_gold"));
        Badge.BadgeId = 0;
        InputName.Focus();
    }

    private void OnConfirmButtonClicked()
    {
        string name = InputName.Text.Replace("\n", "").Trim();
        // An empty name has its own message; NameField judges only names with something in them.
        string? fault = name.Length == 0 ? "CreateFleetNameCantBeNull" : NameField.FaultOf(name);
        if (fault is not null)
        {
            GameUtil.Alarm(fault);
            return;
        }
        if (!Cost.CheckPurse())
            return;
        // Tabs count from 0 but the status sent counts from 1, so the first tab sends 1.
        Commands.Fleet.Create.Ask(
            new CreateFleetRequest
            {
                Name = name,
                Detail = InputNotice.Text.Trim(),
                BadgeId = Badge.BadgeId,
                StatusId = Status.Current + 1,
            },
            reply =>
            {
                // FleetEntered may already have closed the panel before this reply arrives.
                if (this.Exists())
                    Node.Destroy();
                FleetManager.EntranceMgr(FleetManager.FleetType.MyFleet, reply.Fleet!.Id);
            }
        );
    }
}
