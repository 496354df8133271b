/*
 * Fills the barracks grid and gives each tile the click that suits the screen's mode.
 * RefreshSailorInfo sorts and filters the sailors afresh on each call, then Fill prepares a tile
 * for dismissal, for choosing somebody for an empty station, or for plain selection. No list is
 * kept between calls, so a change of mode, selection or crew shows only after another call.
 */
using Keel;
using Orvanta.Common.proto;

namespace Ostrel.Client.Crew;

/// <summary>The barracks: the sailors who have no station.</summary>
public sealed class AllSailor : Component
{
    public SailorGrid Grid = null!;
    public Label Capacity = null!;

    /// <summary>Leaves out those of other nations than the ship's.</summary>
    public Toggle OwnNation = null!;

    private static SailorManager Crew => SailorManager.Instance;

    public void RefreshSailorInfo(SailorPanel screen)
    {
        List<PlayerSailor> sailors = Crew.Sort(Crew.Ashore);
        // Counted before the filter: with 12 ashore, all of other nations, the label still says 12
        // and the empty grid shows the text about the nation.
        int ashore = sailors.Count;
        long nation = Crew.ShipType.NationId;
        Capacity.Text = $"{ashore} / {Crew.SailorGridCount()}";
        // Crates and rewards bring sailors even to full barracks.
        Capacity.Color = Engine.Assets.Style.Color(ashore < Crew.SailorGridCount() ? "soft" : "accent");
        bool isDismissing = screen.State == SailorItem.ChangeState.DismissSailor;
        OwnNation.Node.Parent!.Active = !isDismissing;
        // The selected sailor stays in the list whatever his nation.
        if (OwnNation.IsOn && !isDismissing)
            sailors.RemoveAll(sailor => sailor.Nation != nation && sailor != Crew.curPlayerSailor);
        // The sort is stable: those who fit come first, and both groups keep the order from Sort.
        if (IsPicking(screen))
            sailors = [.. sailors.OrderByDescending(sailor => Crew.Fits(sailor, Crew.curIndex))];
        Grid.Show(sailors, (tile, sailor) => Fill(screen, tile, sailor), ashore == 0 ? "allSailorTips" : "crew_none_of_nation");
    }

    /// <summary>The player chooses a sailor for an empty station.</summary>
    private static bool IsPicking(SailorPanel screen) => screen.State == SailorItem.ChangeState.LoadSailor && Crew.curPlayerSailor is null;

    private static void Fill(SailorPanel screen, SailorTile tile, PlayerSailor sailor)
    {
        tile.Show(sailor);
        if (screen.State == SailorItem.ChangeState.DismissSailor)
        {
            tile.Dim(!SailorDismissal.CanGo(sailor));
            tile.SetTicked(screen.Dismissal.Has(sailor));
            tile.Clicked = () => screen.Dismissal.SetDismissSailor(sailor);
        }
        else if (IsPicking(screen))
        {
            tile.Target.Active = Crew.Fits(sailor, Crew.curIndex);
            tile.Dim(!tile.Target.Active);
            tile.Clicked = () => screen.Appoint(sailor, Crew.curIndex);
        }
        else
        {
            tile.Selected.Active = sailor == Crew.curPlayerSailor;
            tile.Dot.Active = Crew.CheckSailorRedDot(sailor);
            tile.Clicked = () =>
            {
                screen.SetState(SailorItem.ChangeState.none);
                Crew.PostNotification(sailor);
            };
        }
    }
}
