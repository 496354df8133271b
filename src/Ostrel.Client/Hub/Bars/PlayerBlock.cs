using Keel;

namespace Ostrel.Client.Hub;

/// <summary>Who the player is: name, league, VIP level, and how far it is to the next rank.</summary>
public sealed class PlayerBlock : Component
{
    public NamePlate Plate = null!;
    public Label Rank = null!;
    public Label Experience = null!;
    public ProgressBar Bar = null!;

    public void Show()
    {
        GameDataManager tables = GameDataManager.ShareManager;
        long experience = UserData.Instance.PlayerExperience,
            next = tables.GetNextRank(experience).Level;
        long from = GameDataManager.RankRequireExperienceInfo.GetValueOrDefault(next - 1);
        long to = GameDataManager.RankRequireExperienceInfo.GetValueOrDefault(next);
        ShowProgress(Bar, Experience, experience - from, to - from);
        Rank.Text = Localized.Text("UserRankLevel", tables.GetCurrentRank(experience).Level);
        ShowName();
    }

    public void ShowName() =>
        Plate.Show(
            UserData.Instance.Info?.Name ?? "",
            UserData.Instance.GetCurrentPlayerVipLevel(),
            GameDataManager.ShareManager.GetCurrentMeritLevel().level
        );

    /// <summary>With nothing left to reach, the bar is full.</summary>
    internal static void ShowProgress(ProgressBar bar, Label numbers, long reached, long needed)
    {
        bar.Value = needed > 0 ? Math.Clamp((float)reached / needed, 0, 1) : 1;
        numbers.Text = $"{GameUtil.ConvertToString(reached)}/{GameUtil.ConvertToString(needed)}";
    }
}
