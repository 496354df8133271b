/*
 * Keeps one mode card in focus and acts on it. The cards post topics: a click goes to FouceItem,
 * which turns the mode down with a message or moves the focus through PlayTweenMode, while the
 * battle and team buttons lead to BattleFight and GoToTeam, which read currentFounceMode. From
 * there the path runs through the ship checks of IsReady and, for modes that need it, the crew
 * check, then to BattleEntry or TeamManager. Simulation and the fleet race branch off before those
 * checks.
 */
using Keel;
using Orvanta.Common.proto;
using Ostrel.Client.Crew;
using Ostrel.Client.Ships;

namespace Ostrel.Client.Modes;

/// <summary>The hub's menu of battle modes: decides which card may take the focus, and checks the ship before she sets out.</summary>
public sealed class AllBattleModeSelect : Component
{
    public ScrollView Scroll = null!;
    public Node Table = null!;

    /// <summary>Arrows at the edges behind which there are more cards.</summary>
    public Node Earlier = null!,
        Later = null!;

    /// <summary>
    /// Empty until OnStarted picks a card. Must be the name of a child of Table, since AdjustUISV
    /// looks the card up by it.
    /// </summary>
    public string currentFounceMode { get; private set; } = "";

    private static PlayerShip? Ship => MainSceneData.Instance.OwnShip;

    public void FouceItem(string mode)
    {
        // A ship on an expedition blocks the focus for every mode, so that is tested before the
        // lock of the mode itself.
        if ((Ship is { ExpeditionId: not 0 } ? "ShipInExpedition" : ModeLocks.ReasonFor(mode)) is { } refusal)
            GameUtil.Infor(refusal);
        else if (mode != BattleModes.SprintRace || IsShipaVailable())
            PlayTweenMode(mode);
    }

    public void BattleFight()
    {
        string mode = currentFounceMode;
        // The fleet race goes straight to JoinBattle, which checks rentals itself, so
        // BattleModes.Current keeps the mode stored before.
        if (mode == BattleModes.Simulation)
            GameUtil.Infor("simulation_no_UnlockDesc_temporary");
        else if (mode == BattleModes.FleetRace)
            BattleEntry.JoinBattle(mode);
        else if (Ship is { } ship && IsReady(ship, mayBeRented: false))
        {
            if (mode is BattleModes.Expedition or BattleModes.Campaign)
                JumpBattle(mode);
            else
                AfterCrewCheck(ship, () => JumpBattle(mode));
        }
    }

    public void GoToTeam()
    {
        string mode = currentFounceMode;
        // CheckRentals comes before IsReady and shows its own message, so the player gets one
        // reason at a time.
        if (mode != BattleModes.FleetRace && BattleEntry.CheckRentals() && Ship is { } ship && IsReady(ship, mayBeRented: true))
            AfterCrewCheck(ship, () => TeamManager.JumpTeamBattle(mode));
    }

    protected override void OnCreated()
    {
        this.Observe(ModeTopics.Clicked, args => FouceItem((string)args[0]!));
        this.Observe(ModeTopics.Battle, BattleFight);
        this.Observe(ModeTopics.Team, GoToTeam);
        this.Observe(ModeTopics.Rules, static args => ModeDeatailView.Open((string)args[0]!));
    }

    /// <summary>The menu is made anew each time, so it opens on the mode that was entered last, unless that has closed.</summary>
    protected override void OnStarted()
    {
        // Has to precede the choice below, which takes the last mode only if its card is active.
        // With the switch off, a stored "ranking" therefore falls back to "regular".
        Table.Child(BattleModes.Ranking)!.Active = SwitchManager.Instance.IsSwitchOpen(SystemSwitchKey.Rangking);
        string last = BattleModes.Current;
        PlayTweenMode(Table.Child(last) is { Active: true } && ModeLocks.ReasonFor(last) is null ? last : BattleModes.Regular);
    }

    protected override void OnFrame()
    {
        // No arrows when all cards fit. Otherwise 2% is left at either end: at progress 0.01 only
        // Later shows, at 0.5 both do.
        bool scrolls = Scroll.ShownPart < 1;
        (Earlier.Active, Later.Active) = (scrolls && Scroll.Progress > 0.02f, scrolls && Scroll.Progress < 0.98f);
    }

    private static bool IsShipaVailable() =>
        GameDataManager.ShareManager.GetShipProto(Ship?.PiShipId ?? 0) is { } type && BattleEntry.IsShipaVailable(type);

    private static void AfterCrewCheck(PlayerShip ship, Action goOn)
    {
        // Otherwise goOn is only handed to the reminder as its callback, so code after this call
        // can't count on it having run.
        if (!SystemConfigManager.Instance.OpenSailorSystem || SailorManager.Instance.CheckSailorCaptain(ship))
            goOn();
        else
            SailorTipsPanel.Show()?.curCallback = goOn;
    }

    private static void JumpBattle(string mode)
    {
        // Tests the ship for the sprint race again, because OnStarted can focus that card without
        // looking at her. Both checks come before the mode is stored, so a refusal leaves the old
        // choice in place.
        if (!BattleEntry.CheckRentals() || mode == BattleModes.SprintRace && !IsShipaVailable())
            return;
        BattleModes.Current = mode;
        BattleEntry.JoinBattle(mode);
    }

    /// <param name="mayBeRented">In a ranking battle.</param>
    private bool IsReady(PlayerShip ship, bool mayBeRented)
    {
        bool isRanking = currentFounceMode == BattleModes.Ranking;
        // A ship in battle is refused for any mode; her other locks count only where the player
        // queues, so they don't stop an expedition or a campaign.
        if (ship.Lock() == ShipLock.InBattle)
            GameUtil.Infor("ShipInBattleTips");
        else if (BattleModes.QueueOf(currentFounceMode) is not null && ship.Lock().TextKey() is { } reason)
            GameUtil.Infor(reason);
        else if (isRanking && !mayBeRented && ship.ExpiredAt != 0)
            GameUtil.Infor("LocalizeString321");
        else
            return !isRanking || !GameUtil.RejectedCurrentPlayershipRanking();
        return false;
    }

    private void PlayTweenMode(string modeName)
    {
        if (modeName == currentFounceMode)
            return;
        // Posted before the field changes, because the message needs both names: moving from
        // regular to ladder sends "ladder.regular", and the first focus sends "regular." with
        // nothing after the dot. Mode names mustn't contain a dot themselves.
        NotificationCenter.DefaultCenter.PostNotification(ModeTopics.FocusMoved, $"{modeName}.{currentFounceMode}");
        currentFounceMode = modeName;
        // Waits until the cards have finished changing width, so that the scroll position fits the
        // final layout. AdjustUISV reads the focus only then, so after quick clicks it goes to the
        // latest card.
        Schedule(AdjustUISV, after: ModeCard.GrowSeconds);
    }

    private void OnEarlierClicked() => Scroll.Show(Table.Children[0]);

    private void OnLaterClicked() => Scroll.Show(Table.Children[^1]);

    private void AdjustUISV() => Scroll.Show(Table.Child(currentFounceMode)!);
}
