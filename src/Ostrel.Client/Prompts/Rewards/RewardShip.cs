/*
 * Fills a ship's cell from her catalogue entry, when RewardView.Show calls Fill before it starts
 * the animation.
 */
using Keel;
using Orvanta.Common.proto;

namespace Ostrel.Client.Prompts;

/// <summary>One ship among rewards.</summary>
public sealed class RewardShip : RewardView
{
    private static readonly Color s_premium = new(1, 0.71f, 0.28f);
    private static readonly Color s_usual = new(0.35f, 0.72f, 0.93f);

    public Sprite Picture = null!;
    public Sprite Class = null!;
    public Sprite Grade = null!;
    public Sprite Nation = null!;
    public Widget Light = null!;
    public Label Name = null!;
    public Label Time = null!;

    protected override void Fill(PlayerItem reward)
    {
        // An id that is no known ship leaves the widgets as they were.
        if (GameDataManager.ShareManager.GetShipProto(reward.Id) is not { } ship)
            return;
        // Decides only the colour of the light; the class sprite is given the premium colour for
        // either kind.
        bool isPremium = ship.CanBuyByDiamond;
        Picture.Name = ship.KeyName;
        Name.Text = Localized.Text(ship.NameKey);
        Light.Color = (isPremium ? s_premium : s_usual).WithAlpha(0.5f);
        Nation.Name = $"{ship.FaimilyNation.KeyName}_flag";
        GameUtil.SetShipTypeSprite(Class, s_premium, isElite: false, ship, parameter: false, Name);
        GameUtil.SetShipGrageSprite(Grade, ship, restrict: false);
        Time.Text = TellTime(reward.Duration);
    }

    /// <summary>
    /// Durations are in milliseconds: seven times DayMilliSeconds gives 7 and the localized text
    /// after it. Zero or less gives an empty label, for a ship without a time limit.
    /// </summary>
    private static string TellTime(long duration) =>
        duration > 0 ? $"{duration / Constants.DayMilliSeconds}{Localized.Text("LocalizeString226")}" : "";
}
