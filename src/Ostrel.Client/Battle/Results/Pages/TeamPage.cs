/*
 * Lists both teams in two tables that are sorted together. Show keeps the summary, connects the
 * titles and sorts by place, and SortSummarize then refills both tables through InitPlayerRow at
 * each click. The keys of s_columns name the title buttons and the row labels, so a new column
 * needs both nodes, and a "Bg" under its title. Show adds click handlers each time, so call it
 * once for a page.
 */
using Keel;
using Orvanta.Common.proto;

namespace Ostrel.Client.Battle;

/// <summary>The players of both sides. A click on a column's title sorts both tables by it.</summary>
public sealed class TeamPage : Component
{
    /// <summary>A title above the tables and a label in each row have the name of their column.</summary>
    private static readonly IReadOnlyDictionary<string, Func<BriefBattlePlayerSummarize, long>> s_columns = new Dictionary<
        string,
        Func<BriefBattlePlayerSummarize, long>
    >
    {
        ["Mvp"] = static line => line.Score + 1,
        ["Damage"] = static line => line.Damage,
        ["Sunk"] = static line => line.Sinks,
        ["Exp"] = static line => line.ShipExperience,
        ["Merit"] = static line => line.Merit,
        ["Gold"] = static line => line.Gold,
    };

    private BattleSummarize _summary = null!;

    public Node OurCampGrid = null!,
        EnemyCampGrid = null!;

    /// <summary>The row of titles above each table.</summary>
    public List<Node> Titles = [];
    public Template PlayerRankRowProto = null!;

    /// <summary>The height that all rows share: those of large teams are lower.</summary>
    public float RowsHeight;

    public void Show(BattleSummarize summary)
    {
        _summary = summary;
        foreach (Node titles in Titles)
        foreach (string column in s_columns.Keys)
            titles.Part<Button>(column).Clicked.Add(() => SortSummarize(column));
        SortSummarize("Mvp");
    }

    /// <summary>
    /// Needs the summary kept by Show, and a key of s_columns as the type.
    /// </summary>
    public void SortSummarize(string type)
    {
        foreach (Node titles in Titles)
        foreach (string column in s_columns.Keys)
            titles.Child($"{column}/Bg")!.Active = column == type;
        // The best score is 0, so places run upwards while the other columns start with the
        // largest value. OrderBy is stable and ToLookup keeps the order, so equal players stay as
        // the summary has them.
        int direction = type == "Mvp" ? 1 : -1;
        ILookup<bool, BriefBattlePlayerSummarize> isAlly = _summary
            .BriefSummrizes.OrderBy(line => s_columns[type](line) * direction)
            .ToLookup(line => line.Alliance == _summary.Own.Alliance);
        OurCampGrid.FillRows(PlayerRankRowProto, isAlly[true], InitPlayerRow);
        EnemyCampGrid.FillRows(PlayerRankRowProto, isAlly[false], InitPlayerRow);
    }

    private void InitPlayerRow(Node row, BriefBattlePlayerSummarize line)
    {
        Widget back = row.Need<Widget>();
        // The count covers both teams. With a RowsHeight of 600, 20 players bring a row of 40 down
        // to 30, and 10 players leave it at 40. Taking the minimum means that sorting again does
        // not shrink a row further.
        back.Height = MathF.Min(back.Height, RowsHeight / _summary.BriefSummrizes.Count);
        row.Child("Own")!.Active = line.IsOwn;
        row.Part<NamePlate>("Player").Show(line.ShownName, line.VipLevel, league: 0);
        if (line.ShipType is { } type)
        {
            Label name = row.Part<Label>("Ship");
            name.Key = type.NameKey;
            GameUtil.SetShipTypeSprite(row.Part<Sprite>("Class"), Engine.Assets.Style.Color("premium"), false, type, false, name);
            GameUtil.SetShipGrageSprite(row.Part<Sprite>("Grade"), type, restrict: false);
        }
        foreach ((string column, Func<BriefBattlePlayerSummarize, long> value) in s_columns)
            row.Part<Label>(column).Text = GameUtil.ConvertToString(value(line));
        if (!line.IsMvp)
            return;
        // Must come after the loop over the columns, which has written the place as a number into
        // this label.
        Label place = row.Part<Label>("Mvp");
        (place.Text, place.Color) = ("MVP", Engine.Assets.Style.Color("premium"));
    }
}
