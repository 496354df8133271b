/*
 * Draws the current ship's stations with their sailors, the crew's totals and the automatic supply
 * switch. RefreshSailorItem brings the number of tiles in line with the ship, and ShowStation
 * gives each its look and its click according to the screen's mode. OnChangeAutoSupply sends the
 * switch to the server, but not twice within a few seconds, and puts it back if that fails.
 */
using Keel;
using Orvanta.Common.proto;
using Ostrel.Client.Ships;
using Ostrel.Rules.Catalogue;

namespace Ostrel.Client.Crew;

/// <summary>The stations of the current ship, and what their sailors add up to.</summary>
public sealed class EquipedSailor : Component
{
    private const double SecondsBetweenSwitches = 3;

    /// <summary>
    /// Tiles are reused and their index is the station's position. The list only grows: after a
    /// ship with six stations, one with four hides the last two.
    /// </summary>
    private readonly List<SailorTile> _stations = [];
    /// <summary>
    /// Negative infinity lets the first switch through at any time.
    /// </summary>
    private double _switchedAt = double.NegativeInfinity;

    public ShipTitle Title = null!;
    public Node Grid = null!;
    public Template Station = null!;
    public CrewSums Sums = null!;
    public Toggle CheckButton = null!;

    private static SailorManager Crew => SailorManager.Instance;

    public void RefreshSailorItem(SailorPanel screen)
    {
        ShipProto type = Crew.ShipType;
        Title.Show(type, Crew.Ship);
        CheckButton.SetSilently(Crew.Ship.SailorAutoSupply);
        while (_stations.Count < type.SailorStaions.Count)
        {
            Node row = Station.Spawn(Grid);
            row.Name = $"Station{_stations.Count}";
            _stations.Add(row.Need<SailorTile>());
        }
        foreach ((int position, SailorTile tile) in _stations.Index())
        {
            tile.Node.Active = position < type.SailorStaions.Count;
            if (tile.Node.Active)
                ShowStation(screen, tile, position);
        }
        Sums.Show(Crew.Ship);
    }

    private static void ShowStation(SailorPanel screen, SailorTile tile, int position)
    {
        PlayerSailor? sailor = Crew.SailorAt(position),
            selected = Crew.curPlayerSailor;
        tile.Show(sailor);
        tile.Node.Part<Label>("Station").Text =
            Crew.GetStationByIndex(position).Name()
            + (sailor is { SeasonPassExclusive: true } ? CrewTexts.Soft($" · {CrewTexts.Lease(sailor, hardMode: false)}") : "");
        tile.Node.Child("Practised")!.Active = sailor is not null;
        if (sailor is not null)
            ShowPractice(tile.Node.Child("Practised")!, sailor);
        tile.Dot.Active = sailor is not null && Crew.CheckSailorRedDot(sailor);
        // The position is needed as well: when an empty station is selected, the sailor of each
        // empty station equals the selected null.
        tile.Selected.Active = sailor == selected && position == Crew.curIndex;
        if (screen.State == SailorItem.ChangeState.DismissSailor)
        {
            tile.Dim(true);
            // Takes back the mark set above, as nobody aboard can be chosen for dismissal.
            tile.Selected.Active = false;
            tile.Clicked = () => GameUtil.Infor("isSailorDissolutionTips");
        }
        else if (screen.State == SailorItem.ChangeState.LoadSailor && selected is not null)
        {
            tile.Target.Active = Crew.Fits(selected, position);
            tile.Dim(!tile.Target.Active);
            tile.Clicked = () => screen.Appoint(selected, position);
        }
        else
        {
            tile.Clicked = () =>
            {
                screen.SetState(SailorItem.ChangeState.none);
                Crew.SelectStation(position);
            };
        }
    }

    private static void ShowPractice(Node row, PlayerSailor sailor)
    {
        int needed = Crew.GetSailorProficiency(sailor);
        // Where nothing is needed the practice counts as complete, which also avoids dividing by
        // zero. The bar stops at full but the percentage does not: 250 of 200 shows 125%.
        float share = needed > 0 ? (float)sailor.Proficiency / needed : 1;
        row.Part<ProgressBar>("Bar").Value = Math.Min(1, share);
        row.Part<Label>("Percent").Text = $"{(int)(share * 100)}%";
        row.Child("Untrained")!.Active = sailor.IsUntrained();
    }

    private void OnChangeAutoSupply(bool isOn)
    {
        // The wait runs from the last request sent; a refused attempt does not prolong it.
        if (Engine.Time.RealNow - _switchedAt < SecondsBetweenSwitches)
        {
            GameUtil.Infor("OperatingFrequency");
            PutBack();
            return;
        }
        _switchedAt = Engine.Time.RealNow;
        Crew.SetAutoSupply(Crew.Ship, isOn, PutBack);

        // Reads the ship's record, which still holds the old setting because SetAutoSupply changes
        // it only on success.
        void PutBack() => CheckButton.SetSilently(Crew.Ship.SailorAutoSupply);
    }
}
