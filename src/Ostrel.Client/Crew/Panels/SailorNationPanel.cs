/*
 * Lets the player pick one of the other nations and sells the transfer through the steps of
 * SailorPrompt. Fill draws the whole dialog from curShipNation and is run again after each pick.
 * Confirming checks the price, and Buy then relieves a stationed sailor before it sends the
 * transfer.
 */
using Keel;
using Orvanta.Common.proto;
using Ostrel.Rules.Catalogue;

namespace Ostrel.Client.Crew;

/// <summary>Moves a sailor to another nation. A stationed one leaves his station first.</summary>
public sealed class SailorNationPanel : SailorPrompt
{
    /// <summary>
    /// 0 means that nothing is picked yet, and keeps Confirm from being pressed.
    /// </summary>
    private long curShipNation;

    public Node Grid = null!,
        Leaves = null!;
    public Template Nation = null!;
    public Button Confirm = null!;

    public static void Show(PlayerSailor sailor) => UiRoot.Open<SailorNationPanel>("SailorNationPanel")?.SetData(sailor);

    protected override void Fill()
    {
        Grid.FillRows(Nation, ItemManager.ShipNationDictionary.Values.Where(nation => nation.Id != Sailor.Nation), ShowNation);
        Leaves.Active = Sailor.HasStation;
        Confirm.CanPress = curShipNation != 0;
        Price.Show(offers => SailorManager.Prices.Nation(Sailor, offers));
    }

    protected override void Buy()
    {
        (long nation, long price) = (curShipNation, Price.Amount);
        // Nation and price were read beforehand, since ChangeAshore may first wait for the sailor
        // to leave his station. The command thus carries what the player confirmed.
        ChangeAshore(failed => Crew.TransferNation(Sailor, nation, price, Close, failed));
    }

    private void ShowNation(Node row, ShipNation nation)
    {
        row.Name = nation.KeyName;
        row.Part<Sprite>("Flag").Name = CrewTexts.Flag(nation.Id);
        row.Part<Label>("Name").Text = CrewTexts.Nation(nation.Id);
        row.Child("Selected")!.Active = nation.Id == curShipNation;
        row.Need<Button>()
            .Clicked.Add(() =>
            {
                // Set before Fill, which rebuilds the rows and so moves the mark and enables
                // Confirm.
                curShipNation = nation.Id;
                Fill();
            });
    }
}
