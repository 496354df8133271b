/*
 * Turns a merit total into the league display: it looks up the league and the one after it, and
 * PlayerBlock.ShowProgress draws the way between them.
 */
using Keel;

namespace Ostrel.Client.Hub;

/// <summary>The player's league in this season, and how far it is to the next.</summary>
public sealed class MeritBlock : Component
{
    public Sprite Icon = null!;
    public Label Name = null!;
    public Label Merit = null!;
    public Label Level = null!;
    public Label Progress = null!;
    public ProgressBar Bar = null!;

    public void Show() => Show(UserData.Instance.GetItem("merit"));

    public void Show(long merit)
    {
        MeritLevel league = GameDataManager.ShareManager.GetMeritLevel(merit);
        // The first higher level is the next league only while the list ascends. In the top league
        // it falls back to itself, so 0 is needed and the bar is full.
        MeritLevel next = GameDataManager.ShareManager.MeritLevels.FirstOrDefault(other => other.level > league.level) ?? league;
        GameUtil.SetPlayerRankSprite(Icon, league.level);
        Name.Key = league.nameKey;
        Merit.Text = GameUtil.ConvertToString(merit);
        Level.Text = Localized.Text("LevelMilitary", league.level);
        PlayerBlock.ShowProgress(Bar, Progress, merit - league.requiredMerit, next.requiredMerit - league.requiredMerit);
    }
}
