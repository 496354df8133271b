/*
 * Shows what a battle asks and costs, and decides on a press whether the player may go on to his
 * ships. Show has to come first, since the fuel check and the button both read the battle it
 * stores. The button tests entries, then admitted ships, then fuel, and raises Prepare only when
 * all three hold.
 */
using Keel;
using Ostrel.Client.Shop;
using Ostrel.Rules.Campaigns;

namespace Ostrel.Client.Campaigns;

/// <summary>The brief of a battle as a pop-up. It lets the player go on to his ships only if he can sail at all.</summary>
public sealed class PveBattleBriefPanel : Component
{
    public PveSelectMapRight Brief = null!;
    public Label FuelUsageLabel = null!;

    private CampaignBattleNodeData_t _battle = new();

    public Signal Prepare { get; } = new();

    private bool HasFuel => UserData.Instance.CurrentFuel >= _battle.Cost.Value;

    public void Show(CampaignBattleNodeData_t battle)
    {
        (_battle, Node.Active) = (battle, true);
        Brief.SetData(battle);
        FuelUsageLabel.Text = $"{UserData.Instance.CurrentFuel}/{battle.Cost.Value}";
        PriceLabel.ShowAffordable(FuelUsageLabel, HasFuel);
    }

    public void OnPrepareButtonClick()
    {
        // This lineup serves only to count the ships that the battle lets the player select.
        var lineup = new Lineup();
        lineup.PrepareFor(_battle);
        if (!PVEManager.Progress.HasEntriesLeft(_battle))
            GameUtil.Infor("PveDayEnterCount");
        else if (lineup.GetShipsForSelect().Count == 0)
            GameUtil.Infor(Localized.Text("LimitShipType", _battle.AdmittedShipTypes()));
        else
        {
            // The brief closes before fuel is tested, so it also makes way for the fuel purchase;
            // the two refusals above leave it open.
            Node.Active = false;
            if (HasFuel)
                Prepare.Raise();
            else
                BuyFuelPanel.Open();
        }
    }

    private void OnSwallowButtonClicked() => Node.Active = false;
}
