using Keel;

namespace Ostrel.Client.Seasons;

/// <summary>The season's emblem with its name, and how long it lasts. A season without a picture has its number in its place.</summary>
public sealed class SeasonSign : Component
{
    public Sprite Icon = null!;
    public Label Number = null!,
        Name = null!;
    public CountDownLabel EndTime = null!;

    public void Show()
    {
        RankManager ranks = RankManager.Instance;
        SeasonPrototype season = ranks.CurrentSeason;
        bool isNumber = season.Pic.All(char.IsAsciiDigit);
        Icon.Name = isNumber ? "RankMedal" : season.Pic;
        Number.Text = isNumber ? season.Pic : "";
        Name.Text = season.Name;
        EndTime.Node.Active = ranks.IsRankingOpen();
        if (EndTime.Node.Active)
            EndTime.CountTo(ranks.SeasonInstace!.EndAt);
    }

    protected override void OnCreated() => this.Observe(PlayerTopics.SeasonChanged, Show);

    protected override void OnShown() => Show();

    private void OnLanguageChanged() => Show();
}
