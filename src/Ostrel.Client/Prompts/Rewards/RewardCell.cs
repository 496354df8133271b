/*
 * Fills a reward's cell from the catalogue entry for its id, when RewardView.Show calls Fill
 * before it starts the animation.
 */
using System.Globalization;
using Keel;
using Orvanta.Common.proto;

namespace Ostrel.Client.Prompts;

/// <summary>One item among rewards, in the colour of its quality.</summary>
public sealed class RewardCell : RewardView
{
    public Sprite Frame = null!;
    public Sprite Icon = null!;
    public Widget Light = null!;
    public Label Count = null!;
    public Label Name = null!;

    protected override void Fill(PlayerItem reward)
    {
        // An unknown id leaves the cell's widgets untouched, though Show still animates it.
        if (ItemManager.GetItemProto(reward.Id) is not { } item)
            return;
        Frame.Name = GameUtil.FrameOf(item);
        Icon.Name = item.Icon;
        Color color = GameUtil.ColorOf(item.Qualitie);
        Light.Color = color.WithAlpha(0.55f);
        Name.Color = color;
        Name.Text = GameUtil.Text(item.NameKey);
        // A single item gets no number; 1500 reads "1,500" in any system language.
        Count.Text = reward.Value > 1 ? reward.Value.ToString("N0", CultureInfo.InvariantCulture) : "";
        Frame.Node.GetOrAdd<TipsShowInfo>().item = item;
    }
}
