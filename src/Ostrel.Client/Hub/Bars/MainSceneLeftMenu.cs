/*
 * Opens and closes the side menu, carries out its entries and keeps their dots. OnCreated binds
 * each ButtonType to the node that bears its name, and a click goes through Choose, which closes
 * the menu before it acts. Dots are reported from outside through SetTipStatu, which also sets the
 * dot of the whole menu.
 */
using Keel;
using Ostrel.Client.Live;
using Ostrel.Client.Tutorials;

namespace Ostrel.Client.Hub;

/// <summary>The menu that slides in from the left, with what concerns the player and not his ships.</summary>
public sealed class MainSceneLeftMenu : Component
{
    /// <summary>The menu and the shade over the rest of the screen.</summary>
    public Node Content = null!;

    /// <summary>Has a button for each <see cref="ButtonType"/>, under its name.</summary>
    public Node Entries = null!;

    /// <summary>The dot of the whole menu.</summary>
    public Node Tips = null!;

    /// <summary>
    /// A set, so that reporting the same entry twice counts once. With Archives and Setting lit,
    /// clearing Archives leaves one, and the menu's dot stays on.
    /// </summary>
    private readonly HashSet<ButtonType> _withTips = [];

    /// <summary>
    /// The names are also those of the nodes under Entries: renaming a member, or adding one
    /// without its node, breaks the lookup in OnCreated.
    /// </summary>
    public enum ButtonType
    {
        Archives,
        Tutorial,
        Setting,
        Strategy,
        Complaint,
        FeedBack,
        Account,
    }

    public bool MenuTipVisible => _withTips.Count > 0;

    public void ShowOrHide()
    {
        if (Content.Active)
            Hide();
        else
            Show();
    }

    public void Show()
    {
        Content.Active = true;
        // Plays the slide from its beginning at each opening, not just the first.
        Content.RestartTweens();
    }

    public void Hide() => Content.Active = false;

    public void SetTipStatu(ButtonType type, bool statu)
    {
        if (statu)
            _withTips.Add(type);
        else
            _withTips.Remove(type);
        Entry(type).Child("Tip")!.Active = statu;
        Tips.Active = MenuTipVisible;
    }

    protected override void OnCreated()
    {
        this.Observe(HubTopics.Hide, Hide);
        SwitchManager switches = SwitchManager.Instance;
        // Needs both: the switch that hides it must be off, and there must be a complaint page.
        Entry(ButtonType.Complaint).Active = !switches.IsSwitchOpen(SystemSwitchKey.HideComplaintsSetting) && ComplaintPage.IsThere;
        Entry(ButtonType.FeedBack).Active = !switches.IsSwitchOpen(SystemSwitchKey.HideENCustomized);
        // Hidden entries are bound as well, so showing one later needs no further wiring.
        foreach (ButtonType type in Enum.GetValues<ButtonType>())
            Entry(type).Need<Button>().Clicked.Add(() => Choose(type));
    }

    private Node Entry(ButtonType type) => Entries.Child($"{type}")!;

    private void Choose(ButtonType type)
    {
        Hide();
        switch (type)
        {
            case ButtonType.Archives:
                MainUISwitchContrller.Instance.ChangeMenu(MainUIMenu.Archives);
                break;
            case ButtonType.Tutorial:
                UiRoot.Open<TutoriaSelectlPanel>("TutoriaSelectlPanel");
                break;
            case ButtonType.Setting:
                UiRoot.Open<Widget>("SettingPanel");
                break;
            case ButtonType.Strategy:
                GameStrategyPanel.Show();
                break;
            case ButtonType.Complaint:
                Engine.Browser.Open(ComplaintPage.GetComplaintLink());
                break;
            case ButtonType.Account:
                ChannelManager.Logout();
                break;
            case ButtonType.FeedBack:
                ProblemFeedbackPanel.Open(ProblemFeedbackPanel.ProblemType.OtherProblem, info: "");
                break;
            // Each present type has its case above; this answers for one that is added without its
            // own.
            default:
                GameUtil.Infor(HubMenus.NotOpenYet);
                break;
        }
    }
}
