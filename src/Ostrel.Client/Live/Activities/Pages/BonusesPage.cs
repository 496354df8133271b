using Keel;

namespace Ostrel.Client.Live;

/// <summary>All events that make something better or cheaper for a while.</summary>
public sealed class BonusesPage : ActivityPage
{
    public Node Rows = null!;
    public Template Row = null!;

    protected override void Fill() =>
        Rows.FillRows(
            Row,
            Activities,
            static (row, activity) => row.Need<BattleParamItem>().InitUI(activity, EventPicture.TextureOf(activity.PicUrl))
        );
}
