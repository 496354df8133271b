using Keel;

namespace Ostrel.Client.Live;

/// <summary>Ships that are cheaper while the event runs.</summary>
public sealed class OffersPage : ActivityPage
{
    public ActivityHead Head = null!;
    public Node Offers = null!;
    public Template Offer = null!;

    protected override void Fill()
    {
        Head.Show(Activity);
        Offers.FillRows(Offer, Activity.Levels, static (row, level) => row.Need<ShipOffer>().Show(level));
    }
}
