using Keel;
using Ostrel.Client.Social;
using Ostrel.Rules.Campaigns;

namespace Ostrel.Client.Campaigns;

/// <summary>The fleet as a pop-up, which opens with its places filled.</summary>
public sealed class PveShipSelectPanel : Component
{
    public PveSelectMapBottom Fleet = null!;

    public void Show(CampaignBattleNodeData_t battle)
    {
        Node.Active = true;
        Fleet.InitAllShips(battle);
        // In his very first battle the player chooses for himself.
        if (battle == PVEManager.Tables.Battles[0] && !PVEManager.Progress.IsPassed(battle))
            return;
        Suggest();
        FriendManager.Instance.UpdateFriendship(Suggest);
    }

    private void Suggest()
    {
        if (!this.Exists())
            return;
        Fleet.Lineup.FillEmptyPlaces();
        Fleet.ShowLineup();
    }

    private void OnBgClick()
    {
        if (Fleet.List.IsShown)
            Fleet.List.Close();
        else
            Node.Active = false;
    }
}
