using System.Globalization;
using Keel;
using Ostrel.Client.Ships;

namespace Ostrel.Client.Hub;

/// <summary>Shows how much more a first victory earns, and for how long. Held down, it explains itself.</summary>
public sealed class FirstWinBar : Component
{
    /// <summary>There only while a first victory earns more.</summary>
    public Node Bar = null!;
    public Numerals TimeLabel = null!;
    public Label RatioLabel = null!;

    /// <summary>The explanation, and its text.</summary>
    public Node Content = null!;
    public Label Explanation = null!;

    private double _shownRatio = -1;

    private static SystemConfigManager Config => SystemConfigManager.Instance;

    protected override void OnCreated() => Schedule(UpdateLabel, after: 0, every: 1);

    protected override void OnHidden() => HideExplanation();

    private void UpdateLabel()
    {
        long left = Config.GetFirstWinSurplusTime();
        Bar.Active = left != 0;
        if (left != 0)
            Show(left);
        ResetBattleBoxes();
    }

    private void Show(long left)
    {
        Span<char> time = stackalloc char[16];
        (left / 3600).TryFormat(time, out int hours);
        TimeSpan.FromSeconds(left).TryFormat(time[hours..], out int rest, @"\:mm\:ss");
        TimeLabel.Show(time[..(hours + rest)]);
        if (FirstWins.Ratio == _shownRatio)
            return;
        _shownRatio = FirstWins.Ratio;
        RatioLabel.Text = string.Create(CultureInfo.InvariantCulture, $"×{_shownRatio}");
    }

    /// <summary>Each time for first victories begins with all boxes still to be earned.</summary>
    private static void ResetBattleBoxes()
    {
        long begun = Config.GetBattleBoxResetAt();
        if (UserData.Instance.PlayerDayPvpInfo is not { } day || day.DayBoxResetAt >= begun)
            return;
        (day.DayBoxStatus, day.DayBattleExp, day.DayBoxResetAt) = (0, 0, begun);
        NotificationCenter.DefaultCenter.Announce(PlayerTopics.BattleBoxesChanged);
    }

    private void ShowExplanation()
    {
        Explanation.Text = $"[87A6BBFF]{Localized.Text("FirstWin")}[-]{Localized.Text("FirstWinExplanation", FirstWins.Ratio)}";
        Content.Active = true;
    }

    private void HideExplanation() => Content.Active = false;
}
