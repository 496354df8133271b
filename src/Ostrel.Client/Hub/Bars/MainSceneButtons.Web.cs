/*
 * Opens the web pages behind the hub's buttons and lights their dots by what WebNews answers.
 * ClientConfig holds the addresses, and ShowWebButtons hides the daily, handbook and specials
 * buttons whose option is blank. Answers arrive in callbacks, which check that their target still
 * exists before they touch it. The newcomer stage chooses that button's icon and text and the news
 * its dot asks for.
 */
using Keel;

namespace Ostrel.Client.Hub;

/// <remarks>The buttons that lead to web pages. A web service lights their dots.</remarks>
public sealed partial class MainSceneButtons
{
    private const double WebDotSeconds = 30;
    /// <summary>
    /// The guide book's 0 is also what RefreshH5RedPoints takes for no page; the two do not meet,
    /// because that page is opened without a callback.
    /// </summary>
    private const int GuideBookPage = 0,
        DailyPage = 1,
        NewbiePage = 2;

    public Node DailyButton = null!,
        NewbieButton = null!,
        HandbookButton = null!,
        SpecialsButton = null!;
    public Node DailyTips = null!,
        NewbieTips = null!,
        BaoDianTips = null!;

    private NewbieStage _stage;

    /// <summary>The page for newcomers was offered at some time.</summary>
    private bool _isNewBieOpen;

    public void OnDailyBtnClick() => OpenPage("h5_dailyTask", DailyPage, RefreshH5RedPoints);

    public void OnNewBieBtnClick() => OpenPage("h5_newbieTask", NewbiePage, RefreshH5RedPoints);

    public void OnBtnBaoDianCliked() => OpenPage("h5_baodian", GuideBookPage, closed: null);

    /// <param name="activityid">The page that was just closed, or 0.</param>
    public void RefreshH5RedPoints(int activityid)
    {
        SetH5RedDots(DailyTips, "daily");
        if (activityid == NewbiePage)
            SetNewbieIcon();
        // Any stage other than Newbie asks for the advanced news.
        SetH5RedDots(NewbieTips, _stage == NewbieStage.Newbie ? "newbie" : "advanced");
        SetH5RedDots(BaoDianTips, "baodian");
    }

    public void SetNewbieIcon() =>
        WebNews.AskNewbieStage(stage =>
        {
            if (IsDestroyed)
                return;
            _stage = stage;
            NewbieButton.Active = stage is NewbieStage.Newbie or NewbieStage.Advanced;
            if (!NewbieButton.Active)
                return;
            NewbieButton.Part<Sprite>("Icon").Name = stage == NewbieStage.Newbie ? "newbie" : "advanced";
            NewbieButton.Part<Label>("Text").Key = stage == NewbieStage.Newbie ? "新手" : "进阶";
            // Set before checkRecruitState, which reads it to keep the recruit button visible. It
            // is not cleared here when a later answer hides the newcomers' button.
            _isNewBieOpen = true;
            checkRecruitState();
        });

    private static void SetH5RedDots(Node dot, string activityName) =>
        WebNews.AskDot(
            activityName,
            isNew =>
            {
                if (dot.Exists())
                    dot.Active = isNew;
            }
        );

    private static bool HasPage(string option) => !string.IsNullOrWhiteSpace(ClientConfig.GetValue(option));

    private static void OpenPage(string option, int page, Action<int>? closed)
    {
        if (HasPage(option))
            WebActivityController.Show(page, closed).OpenByURL(ClientConfig.GetValue(option));
        else
            Log.Default.Warn($"the option {option} names no page");
    }

    private void ShowWebButtons()
    {
        DailyButton.Active = HasPage("h5_dailyTask");
        HandbookButton.Active = HasPage("h5_baodian");
        SpecialsButton.Active = HasPage("h5_lobby_limited_time");
        SetNewbieIcon();
    }
}
