/*
 * Runs the crew screen: it keeps the state (none, appointing or dismissing) and draws the
 * selection that SailorManager holds. Notifications, state changes and child components do not
 * draw at once; they call Redraw, which sets a flag, and OnFrame then calls Draw once. Draw
 * repairs the selection, shows the dismissal, the vacancy or the sailor's details, and refreshes
 * both sailor lists. OnShown resets the state and chooses what is selected before the first
 * drawing.
 */
using Keel;
using Orvanta.Common.proto;
using Ostrel.Client.Hub;
using Ostrel.Rules.Catalogue;

namespace Ostrel.Client.Crew;

/// <summary>The crew screen: the ship's stations, the barracks, and pages about the selected sailor.</summary>
[Single]
public sealed class SailorPanel : Component
{
    /// <summary>
    /// Positions in Tabs. ShowSailor falls back to the Info page for any other position.
    /// </summary>
    private const int TalentTab = 1,
        JobTab = 2;

    private bool _isOld;
    /// <summary>
    /// The ship at the last showing, which tells OnShown whether the earlier selection still
    /// applies.
    /// </summary>
    private PlayerShip? _ship;

    public EquipedSailor EquipedSailor = null!;
    public AllSailor AllSailor = null!;
    public SailorDismissal Dismissal = null!;
    public VacantStation Vacancy = null!;
    public Node Details = null!,
        Tools = null!,
        Appointing = null!;
    public Label AppointHint = null!;
    public SailorHead Head = null!;
    public TabRow Tabs = null!;
    public SailorInfo Info = null!;
    public SailorSkill Talent = null!;
    public SailorChangeJob Job = null!;

    public static SailorPanel? Instance => Engine.Current.Singles.Get<SailorPanel>();

    public SailorItem.ChangeState State { get; private set; }

    private static SailorManager Crew => SailorManager.Instance;

    public void Redraw() => _isOld = true;

    /// <summary>
    /// The dismissal choice is dropped even when the same state is set again.
    /// </summary>
    public void SetState(SailorItem.ChangeState state)
    {
        State = state;
        Dismissal.Clear();
        Redraw();
    }

    public void ShowTalentTab() => Tabs.Current = TalentTab;

    /// <summary>Stations a sailor and leaves the appoint state, or tells why he cannot sit there.</summary>
    public void Appoint(PlayerSailor sailor, int position)
    {
        // OnCancel is handed over as the callback that ends the appoint state. A sailor who does
        // not fit leaves the state as it is, so another can be tried.
        if (Crew.Fits(sailor, position))
            Crew.LoadSailor(sailor, position, OnCancel);
        else
            GameUtil.Infor(sailor.Nation != Crew.ShipType.NationId ? "SailorNationTips" : "SailorStateionIsContainTips");
    }

    protected override void OnCreated()
    {
        this.Observe(SailorManager.SailorInfoChangeNotify, Redraw);
        this.Observe(PlayerTopics.SailorsChanged, Redraw);
        this.Observe(PlayerTopics.ItemChanged, Redraw);
        this.Observe(PlayerTopics.ActivitiesChanged, Redraw);
    }

    protected override void OnShown()
    {
        SetState(SailorItem.ChangeState.none);
        // Has to be read before _ship is overwritten. On a return to the same ship, a selected
        // sailor without a station stays selected, and otherwise the old station index is used
        // again. On any other showing the station comes from GetCurShipRedDotIndex.
        bool isBack = MainUISwitchContrller.Instance.HasComeBack && _ship == Crew.Ship;
        _ship = Crew.Ship;
        // Whoever fetched diamonds for a sailor finds him selected.
        if (!isBack || Crew.curPlayerSailor is not { HasStation: false })
            Crew.SelectStation(isBack ? Crew.curIndex : Crew.GetCurShipRedDotIndex());
        OfferToRelieveExpired();
    }

    protected override void OnHidden() => ShowCurrencies(null);

    /// <summary>One command changes several things in a frame, which are drawn together.</summary>
    protected override void OnFrame()
    {
        // While a talent reveal runs the flag stays set, so the drawing is put off and not lost.
        if (_isOld && !TalentReveal.IsRunning)
            Draw();
    }

    /// <summary>
    /// For a season pass sailor whose point item is found, that item leads the fixed list: id 40
    /// gives [40,9,11,12,26,28]. Null, as OnHidden passes it, takes the other branch.
    /// </summary>
    private static void ShowCurrencies(PlayerSailor? sailor) =>
        NotificationCenter.DefaultCenter.Announce(
            CurrencyColumn.Topic,
            sailor is { SeasonPassExclusive: true } && ItemManager.GetSeasonPassPoint(sailor.SeasonPassNumber) is { } points
                ? $"[{points.Id},9,11,12,26,28]"
                : ""
        );

    private static void OfferToRelieveExpired()
    {
        // The sailors are looked up by id when the player agrees, not when the question opens.
        if (UserData.Instance.HasExpiredRentSailorInUse(Crew.Ship, out List<PlayerShipSailorSlot>? stations))
            GameUtil.Alert("crew_rentals_expired", () => stations.ForEach(slot => Crew.UnloadSailor(Crew.GetSailor(slot.PlayerSailorId)!)));
    }

    private void Draw()
    {
        // The selected sailor may be gone, and the selected vacancy filled.
        if (Crew.GetSailor(Crew.curPlayerSailor?.PlayerSailorId ?? 0) is null)
            Crew.SelectStation(Crew.curIndex);
        // Cleared before the pages are filled, so that a Redraw asked for during the filling is
        // carried out in a later frame.
        _isOld = false;
        // Read only now, because the repair above may have replaced the selection.
        PlayerSailor? sailor = Crew.curPlayerSailor;
        bool isDismissing = State == SailorItem.ChangeState.DismissSailor;
        Tools.Active = State == SailorItem.ChangeState.none;
        Appointing.Active = State == SailorItem.ChangeState.LoadSailor;
        AppointHint.Key = sailor is null ? "crew_pick_sailor" : "crew_pick_station";
        Dismissal.Node.Active = isDismissing;
        // Just one of dismissal, vacancy and details is visible, and dismissing takes precedence
        // over a selected sailor.
        Vacancy.Node.Active = !isDismissing && sailor is null;
        Details.Active = !isDismissing && sailor is not null;
        EquipedSailor.RefreshSailorItem(this);
        AllSailor.RefreshSailorInfo(this);
        ShowCurrencies(sailor);
        if (isDismissing)
            Dismissal.RefreshRecoverCost();
        else if (sailor is null)
            Vacancy.Show(Crew.curIndex);
        else
            ShowSailor(sailor);
    }

    private void ShowSailor(PlayerSailor sailor)
    {
        Head.Show(sailor);
        // Both dots are set whichever tab is open, while only the open page is filled.
        Tabs.SetDot(TalentTab, Crew.RedDotToSkill(sailor));
        Tabs.SetDot(JobTab, Crew.RedDotToChangeJob(sailor));
        if (Tabs.Current == TalentTab)
            Talent.Show(sailor);
        else if (Tabs.Current == JobTab)
            Job.Show(sailor);
        else
            Info.Show(sailor);
    }

    private void OnLanguageChanged() => Redraw();

    private void OnCancel() => SetState(SailorItem.ChangeState.none);

    public void OnBtnAppoint()
    {
        PlayerSailor? sailor = Crew.curPlayerSailor;
        if (sailor is { HasStation: true })
        {
            // An expired sailor is relieved without the check for room ashore; the others need it
            // to pass.
            if (SailorManager.HasExpired(sailor) || Crew.CheckRoomAshore())
                Crew.UnloadSailor(sailor);
        }
        else if (WhyNobodyFits(sailor) is { } reason)
        {
            GameUtil.Infor(reason);
        }
        else
        {
            SetState(SailorItem.ChangeState.LoadSailor);
            // Starting from an empty station, the player still has to find somebody in the list,
            // so it begins at its top.
            if (sailor is null)
                AllSailor.Grid.ScrollToTop();
        }
    }

    /// <summary>
    /// Gives the message for the player, or null if appointing can go on. A selected sailor is
    /// tested for his nation and then against all stations of the ship, since the station is picked
    /// afterwards. Without one, the barracks are tested against the selected station, from the
    /// broadest reason to the narrowest: nobody there, nobody of the nation, nobody who fits.
    /// </summary>
    private static string? WhyNobodyFits(PlayerSailor? sailor)
    {
        ShipProto type = Crew.ShipType;
        if (sailor is not null)
            return sailor.Nation != type.NationId ? "SailorNationTips"
                : type.SailorStaions.Any(station => SailorManager.Careers.CanServe(sailor.SailorTitleId, station)) ? null
                : "CheckLoadSailorTips2";
        return !Crew.Ashore.Any() ? "NoSailor"
            : !Crew.Ashore.Any(other => other.Nation == type.NationId) ? "ContainsShipNationTips"
            : Crew.Ashore.Any(other => Crew.Fits(other, Crew.curIndex)) ? null
            : "CheckLoadSailorTips1";
    }

    private void OnBtnRetirement()
    {
        if (Crew.Ashore.Any())
            SetState(SailorItem.ChangeState.DismissSailor);
        else
            GameUtil.Infor("BarracksNotTips");
    }

    /// <summary>Whoever was looking for a sailor in the barracks gives that up.</summary>
    private void OnBtnRecruit()
    {
        SetState(SailorItem.ChangeState.none);
        SailorRecruitAccess.Show();
    }

    private void OnBtnTree() => SailorTree.Show(Crew.curPlayerSailor);
}
