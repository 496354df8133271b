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
        ShowRank(Rank, Bar, Experience);
        ShowName();
    }

    public void ShowName() =>
        Plate.Show(
            UserData.Instance.Info?.Name ?? "",
            UserData.Instance.GetCurrentPlayerVipLevel(),
            GameDataManager.ShareManager.GetCurrentMeritLevel().level
        );

    /// <summary>The player's own rank, and the experience on the way to the next one.</summary>
    internal static void ShowRank(Label rank, ProgressBar bar, Label numbers)
    {
        GameDataManager tables = GameDataManager.ShareManager;
        long experience = UserData.Instance.PlayerExperience,
            next = tables.GetNextRank(experience).Level;
        long from = GameDataManager.RankRequireExperienceInfo.GetValueOrDefault(next - 1);
        long to = GameDataManager.RankRequireExperienceInfo.GetValueOrDefault(next);
        ShowProgress(bar, numbers, experience - from, to - from);
        rank.Text = Localized.Text("UserRankLevel", tables.GetCurrentRank(experience).Level);
    }

    /// <summary>With nothing left to reach, the bar is full.</summary>
    internal static void ShowProgress(ProgressBar bar, Label numbers, long reached, long needed)
    {
        bar.Value = needed > 0 ? Math.Clamp((float)reached / needed, 0, 1) : 1;
        numbers.Text =
            reached < needed ? $"{GameUtil.ConvertToString(reached)}/{GameUtil.ConvertToString(needed)}" : Localized.Text("ui_max");
    }
}
