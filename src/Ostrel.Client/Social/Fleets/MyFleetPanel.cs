/*
 * Shows one fleet and lets the player join, leave or manage it, depending on his part in it.
 * SetData with an id asks the server and hands the answer to SetData with the info, which draws
 * everything and keeps it in _fleet. For the player's own fleet, later changes come through topics
 * and are taken from UserData; another's fleet is asked for again when the service connects. On a
 * return to the menu either kind is loaded anew.
 */
using Keel;
using Orvanta.Common.proto;

namespace Ostrel.Client.Social;

/// <summary>The menu of one fleet, the player's own or another.</summary>
public sealed class MyFleetPanel : Component
{
    /// <summary>
    /// Limits the rows, not the count: a fleet of 95 with a limit of 100 reads "95/100" above 80
    /// rows.
    /// </summary>
    private const int MaxItem = 80;

    public Node Face = null!,
        Rows = null!,
        ManageButton = null!,
        RenameButton = null!,
        LeaveButton = null!,
        JoinButton = null!;
    public FleetBadge Badge = null!;
    public Label FleetName = null!,
        Leader = null!,
        Merit = null!,
        Number = null!,
        Status = null!,
        Notice = null!;

    private FleetInfo? _fleet;

    /// <summary>
    /// The null check comes first because two missing ids are equal: with nothing loaded and no
    /// fleet of his own, the comparison alone would be true.
    /// </summary>
    private bool IsMyFleet => _fleet is not null && _fleet.Fleet?.Id == UserData.Instance.FleetInfo?.Fleet?.Id;

    /// <summary>
    /// Needs a loaded fleet with its members, so callers that can't be sure of it test IsMyFleet
    /// first.
    /// </summary>
    private bool IsLastMember => _fleet!.Members!.Members.Count == 1;

    /// <summary>Loads a fleet.</summary>
    public void SetData(long fleetId)
    {
        // Hides the previous fleet while another loads. A reload of the same one leaves it in
        // view.
        if (_fleet?.Fleet?.Id != fleetId)
            Face.Active = false;
        Commands.Fleet.GetInfo.Read(
            fleetId,
            info =>
            {
                info.Prepare();
                // An answer that lists the player is his own fleet. It is stored before the check
                // below, so that UserData gets it even if the menu is gone, and so that the
                // drawing already sees him as a member.
                if (info.Members?.Members.Exists(member => member.PlayerId == UserData.Instance.Info!.Id) == true)
                    UserData.Instance.FleetInfo = info;
                if (!this.Exists())
                    return;
                // An answer without players is not drawn; the player gets a message that leads
                // back instead.
                if (info.Players.Count > 0)
                    SetData(info);
                else
                    GameUtil.Alarm("LocalizeString212", MainUISwitchContrller.Instance.Back, noCloseBg: true);
            }
        );
    }

    /// <summary>
    /// Draws from the given info without asking the server; Fleet and Members must be set.
    /// </summary>
    public void SetData(FleetInfo info)
    {
        _fleet = info;
        Face.Active = true;
        FleetItem fleet = info.Fleet!;
        Badge.Show(fleet.BadgeId);
        FleetName.Text = fleet.Name ?? "";
        Leader.Text = fleet.Leader?.Name ?? "";
        Merit.Text = $"{fleet.Merit:N0}";
        Number.Text = $"{info.Members!.Members.Count}/{fleet.Limit}";
        Status.Key = FleetManager.StatusKey(fleet.StatusId);
        bool hasNotice = !string.IsNullOrEmpty(fleet.Detail);
        Notice.Text = hasNotice ? fleet.Detail! : Localized.Text("FleetNoticeTips");
        Notice.Color = Engine.Assets.Style.Color(hasNotice ? "text" : "dim");
        bool isLeader = fleet.LeaderId == UserData.Instance.Info!.Id;
        ManageButton.Active = RenameButton.Active = isLeader;
        LeaveButton.Active = IsMyFleet;
        JoinButton.Active = UserData.Instance.FleetInfo is null && fleet.StatusId != FleetManager.Closed;
        // Members without a Player are dropped, as the sorting and the rows need it. Sorting comes
        // before the cut, so those with the least merit fall away.
        Rows.FillRows(
            Engine.Assets.Template("fleets/MyFleetMemberItem")!,
            info.Members.Members.Where(member => member.Player is not null).OrderByDescending(member => member.Player!.Merit).Take(MaxItem),
            (row, member) => row.Need<MyFleetMemberItem>().SetData(member, isManaged: isLeader)
        );
    }

    protected override void OnCreated()
    {
        this.Observe(PlayerTopics.FleetChanged, OnFleetChanged);
        this.Observe(PlayerTopics.FleetEntered, OnFleetChanged);
        this.Observe(PlayerTopics.FleetLeft, OnFleetLeft);
    }

    /// <summary>Much may have changed since the player went on, even his membership.</summary>
    protected override void OnShown()
    {
        // On a fresh opening FleetManager.EntranceMgr gives the id itself, so only a return has to
        // reload.
        if (MainUISwitchContrller.Instance.HasComeBack && _fleet?.Fleet is { } fleet)
            SetData(fleet.Id);
    }

    /// <summary>No push tells of the fleets of others. A refusal comes here too.</summary>
    private void OnServiceConnect()
    {
        if (_fleet?.Fleet is { } fleet && !IsMyFleet)
            SetData(fleet.Id);
    }

    private void OnFleetChanged()
    {
        if (IsMyFleet)
            SetData(UserData.Instance.FleetInfo!);
    }

    /// <summary>The player left, or was removed. The fleet of others stays open, and now he can join it.</summary>
    private void OnFleetLeft()
    {
        if (!IsShown)
            return;
        // The button still tells what the last drawing found, whereas IsMyFleet follows UserData,
        // where the membership may already be gone.
        if (LeaveButton.Active)
            MainUISwitchContrller.Instance.ChangeMenu(MainUIMenu.Main);
        else if (_fleet is not null)
            SetData(_fleet);
    }

    private void OnBtnMgr() => UiRoot.Open<FleetNoticePanel>("FleetNoticePanel")?.SetData(_fleet!.Fleet!);

    private void OnBtnRename() => UiRoot.Open<FleetRenamePanel>("FleetRenamePanel")?.SetData(_fleet!.Fleet!);

    private void OnBtnJoin() => FleetManager.JoinFleet(_fleet!.Fleet!.Id);

    private void OnBtnSearch() => FleetManager.EntranceMgr(FleetManager.FleetType.Fleet, 0);

    /// <summary>With its last member a fleet ends.</summary>
    private void OnBtnExitFleet()
    {
        // Kept from when the question opens and compared again on confirming. If the only other
        // member leaves meanwhile, false meets true, and the question is asked anew with the text
        // for the last member.
        bool isLast = IsLastMember;
        string fee = GameUtil.ConvertToString(GameDataManager.ShareManager.GetGameOption(GameOptionType.CreateFleetGold));
        GameUtil.Alert(
            isLast ? Localized.Text("fleet_leave_last", fee) : "LeaveFleetTips",
            () =>
            {
                // Others may have come or gone while he thought about it, and he may have been removed.
                if (IsMyFleet && isLast != IsLastMember)
                    OnBtnExitFleet();
                else if (IsMyFleet)
                    Commands.Fleet.Leave.Ask(_ => OnLeft(isLast));
            }
        );
    }

    private static void OnLeft(bool isLast)
    {
        // Emptied here on the server's answer, without waiting for a push.
        UserData.Instance.FleetInfo = null;
        if (isLast)
            GameUtil.Alarm("FleetDisband", noCloseBg: true);
    }
}
