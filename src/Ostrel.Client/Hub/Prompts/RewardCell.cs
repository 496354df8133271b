/*
 * Fills a reward's cell from the item's catalogue entry, with RewardColors supplying one colour
 * for both the light and the name.
 */
using System.Globalization;
using Keel;
using Orvanta.Common.proto;
using Ostrel.Client.Data;
using Ostrel.Rules.Catalogue;

namespace Ostrel.Client.Hub.Prompts;

/// <summary>One item among rewards, in the colour of its quality.</summary>
public sealed class RewardCell : RewardView
{
    private const int GradeFrames = 6;

    public Sprite Frame = null!;
    public Sprite Icon = null!;
    public Widget Light = null!;
    public Label Count = null!;
    public Label Name = null!;

    protected override void Fill(PlayerItem reward)
    {
        // An id without an entry leaves the cell showing what it showed before.
        if (ItemManager.GetItemProto(reward.Id) is not { } item) return;
        // Keeps the name within the existing frames: quality 0 gives Grade1Frame, 9 gives
        // Grade6Frame.
        Frame.Name = $"Grade{Math.Clamp(item.QualityId, 1, GradeFrames)}Frame";
        Icon.Name = item.Icon;
        Color color = RewardColors.Of(item);
        Light.Color = color.WithAlpha(0.55f);
        Name.Color = color;
        Name.Text = GameUtil.Text(item.NameKey);
        // A single item shows no number; 1500 reads "1,500" whatever the device's language.
        Count.Text = reward.Value > 1 ? reward.Value.ToString("N0", CultureInfo.InvariantCulture) : "";
    }
}

public static class RewardColors
{
    /// <summary>The colour of the item's quality; white without one.</summary>
    public static Color Of(Item item) => item.Qualitie?.QualitieColor is { } c ? new Color(c.X, c.Y, c.Z) : Color.White;
}
