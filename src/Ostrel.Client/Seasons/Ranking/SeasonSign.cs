using Keel;

namespace Ostrel.Client.Seasons;

/// <summary>The season's emblem with its name, and how long it lasts. A season without a picture has its number in its place.</summary>
public sealed class SeasonSign : Component
{
    public Sprite seasonIcon = null!;
    public Label currentSeasonNumLabel = null!,
        Name = null!;
    public CountDownLabel endtime = null!;

    public void Show()
    {
        RankManager ranks = RankManager.Instance;
        SeasonPrototype season = ranks.CurrentSeason;
        bool isNumber = season.Pic.All(char.IsAsciiDigit);
        seasonIcon.Name = isNumber ? "RankMedal" : season.Pic;
        currentSeasonNumLabel.Text = isNumber ? season.Pic : "";
        Name.Text = season.Name;
        endtime.Node.Active = ranks.IsRankingOpen();
        if (endtime.Node.Active)
            endtime.CountTo(ranks.SeasonInstace!.EndAt);
    }

    protected override void OnCreated() => this.Observe(PlayerTopics.SeasonChanged, Show);

    protected override void OnShown() => Show();

    private void OnLanguageChanged() => Show();
}
