/*
 * Collects a kind of problem and a text and sends them to the server. Open shows the panel and
 * SetData picks the kind; OnSend then checks the length and asks for confirmation before Send
 * makes the request. Success destroys the panel, while a failure leaves it open with the text
 * still in it.
 */
using Keel;
using Orvanta.Common.proto;

namespace Ostrel.Client.Live;

/// <summary>Takes what a player has to say to those who run the server.</summary>
public sealed class ProblemFeedbackPanel : Component
{
    /// <summary>
    /// Counted after trimming, so 10 characters are refused and 11 pass; a report of cheating needs
    /// only 1.
    /// </summary>
    private const int FewestCharacters = 11;

    /// <summary>In the order of <see cref="ProblemType"/>.</summary>
    public List<Toggle> Kinds = [];
    public TextInput Text = null!;

    private string _info = "";

    /// <summary>
    /// The numbers go to the server and, less 1, index Kinds, so values and toggle order must
    /// change together.
    /// </summary>
    public enum ProblemType
    {
        ReportCheating = 1,
        Nonfluency = 2,
        GameError = 3,
        RewardError = 4,
        DescriptError = 5,
        OtherProblem = 6,
    }

    /// <summary>
    /// FindIndex counts from 0: the third toggle gives 2 + 1, GameError. With no toggle on it gives
    /// 0, which is no member.
    /// </summary>
    private ProblemType Chosen => (ProblemType)(Kinds.FindIndex(static kind => kind.IsOn) + 1);

    /// <param name="info">Goes with the player's words, such as the battle that he complains of.</param>
    public static void Open(ProblemType type, string info) =>
        UiRoot.Open<ProblemFeedbackPanel>("ProblemFeedbackPanel")?.SetData(type, info);

    private void SetData(ProblemType type, string info)
    {
        _info = info;
        // Cheating can be picked only if the panel was opened for it.
        Kinds[0].Node.Active = type == ProblemType.ReportCheating;
        Kinds[(int)type - 1].IsOn = true;
    }

    private void OnSend()
    {
        string text = Text.Text.Trim();
        bool isReport = Chosen == ProblemType.ReportCheating;
        if (text.Length < (isReport ? 1 : FewestCharacters))
            GameUtil.Infor(isReport ? "FeedbackTips1" : "FeedbackTips2");
        else
            GameUtil.Alert(Localized.Text(isReport ? "FeedbackTips3" : "FeedbackTips4"), () => Send(text));
    }

    private void Send(string text) =>
        OnlineManager.ServiceConnection.RequestAsyncWithLoadIndicator(
            Commands.System.Feedback,
            new FeedbackInfo
            {
                Language = GameDataManager.ShareManager.LanguageId,
                QuestionType = (int)Chosen,
                Content = text,
                AttchInfo = _info,
            },
            reply =>
            {
                if (!reply.Success)
                {
                    Fail();
                    return;
                }
                GameUtil.Infor("FeedbackSuccess");
                // The player may have closed the panel before the answer came.
                if (this.Exists())
                    Node.Destroy();
            },
            (_, _) => Fail()
        );

    private static void Fail() => GameUtil.Alarm("FeedBackFall", noCloseBg: true);
}
