using Keel;
using Orvanta.Common.proto;
using Ostrel.Client.Hub;
using Ostrel.Client.Ships;
using Ostrel.Rules.Catalogue;

namespace Ostrel.Client.Crew;

/// <summary>The stations of the current ship, and what their sailors add up to.</summary>
public sealed class EquipedSailor : Component
{
    private const double SecondsBetweenSwitches = 3;

    private readonly List<SailorTile> _seats = [];
    private double _switchedAt = double.NegativeInfinity;

    public ShipTitle Title = null!;
    public Node Grid = null!;
    public Template Seat = null!;
    public CrewSums Sums = null!;
    public Toggle BtnCheck = null!;

    private static SailorManager Crew => SailorManager.Instance;

    public void RefreshSailorItem(SailorPanel screen)
    {
        ShipProto type = Crew.ShipType;
        Title.Show(type, Crew.Ship);
        BtnCheck.SetSilently(Crew.Ship.SailorAutoSupply);
        while (_seats.Count < type.SailorStaions.Count)
        {
            Node row = Seat.Spawn(Grid);
            row.Name = $"Seat{_seats.Count}";
            _seats.Add(row.Need<SailorTile>());
        }
        foreach ((int seat, SailorTile tile) in _seats.Index())
        {
            tile.Node.Active = seat < type.SailorStaions.Count;
            if (tile.Node.Active)
                ShowSeat(screen, tile, seat);
        }
        Sums.Show(Crew.Ship);
    }

    private static void ShowSeat(SailorPanel screen, SailorTile tile, int seat)
    {
        PlayerSailor? sailor = Crew.SailorAt(seat),
            selected = Crew.curPlayerSailor;
        tile.Show(sailor);
        tile.Node.Part<Label>("Station").Text =
            Crew.GetStationByIndex(seat).Name()
            + (sailor is { SeasonPassExclusive: true } ? CrewTexts.Soft($" · {CrewTexts.Lease(sailor, hardMode: false)}") : "");
        tile.Node.Child("Practised")!.Active = sailor is not null;
        if (sailor is not null)
            ShowPractice(tile.Node.Child("Practised")!, sailor);
        tile.Dot.Active = sailor is not null && Crew.CheckSailorRedDot(sailor);
        tile.Selected.Active = sailor == selected && seat == Crew.curIndex;
        if (screen.State == SailorItem.ChangeState.DismissSailor)
        {
            tile.Dim(true);
            tile.Selected.Active = false;
            tile.Clicked = () => GameUtil.Infor("isSailorDissolutionTips");
        }
        else if (screen.State == SailorItem.ChangeState.LoadSailor && selected is not null)
        {
            tile.Target.Active = Crew.Fits(selected, seat);
            tile.Dim(!tile.Target.Active);
            tile.Clicked = () => screen.Appoint(selected, seat);
        }
        else
        {
            tile.Clicked = () =>
            {
                screen.SetState(SailorItem.ChangeState.none);
                Crew.SelectSeat(seat);
            };
        }
    }

    private static void ShowPractice(Node row, PlayerSailor sailor)
    {
        int needed = Crew.GetSailorProficiency(sailor);
        float share = needed > 0 ? (float)sailor.Proficiency / needed : 1;
        row.Part<ProgressBar>("Bar").Value = Math.Min(1, share);
        row.Part<Label>("Percent").Text = $"{(int)(share * 100)}%";
        row.Child("Untrained")!.Active = !SailorManager.Rules.IsProficient(sailor) && sailor.Skills().Count > 0;
    }

    private void OnChangeAutoSupply(bool isOn)
    {
        if (Engine.Time.RealNow - _switchedAt < SecondsBetweenSwitches)
        {
            GameUtil.Infor("OperatingFrequency");
            PutBack();
            return;
        }
        _switchedAt = Engine.Time.RealNow;
        Crew.SetAutoSupply(Crew.Ship, isOn, PutBack);

        void PutBack() => BtnCheck.SetSilently(Crew.Ship.SailorAutoSupply);
    }
}
