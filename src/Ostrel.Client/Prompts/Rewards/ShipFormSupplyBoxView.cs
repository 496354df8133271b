using Keel;
using Orvanta.Common.proto;
using Ostrel.Rules.Catalogue;

namespace Ostrel.Client.Prompts;

/// <summary>One ship among rewards.</summary>
public sealed class ShipFormSupplyBoxView : RewardView
{
    public Sprite Picture = null!;
    public Sprite Class = null!;
    public Sprite Grade = null!;
    public Sprite Nation = null!;
    public Widget Light = null!;
    public Label Name = null!;

    /// <summary>How long the player keeps the ship.</summary>
    public Label Time = null!;
    public Node TopRightTag = null!;
    public Replacement ReplaceCon = null!;

    /// <summary>The colour of the light behind a ship, by what she is bought with.</summary>
    public static Color LightOf(ShipProto ship) =>
        Engine.Current.Assets.Style.Color(
            ship.CanBuyByCrystal ? "grade4"
            : ship.CanBuyByDiamond ? "accent"
            : "info"
        );

    /// <param name="days">The length of a rental in milliseconds; 0 for a ship that stays.</param>
    /// <param name="showTimeStr">Also says so when a premium ship stays.</param>
    public void RefreshUI(ShipProto? shipItem, long days, bool showTimeStr)
    {
        if (shipItem is not { } ship)
            return;
        Picture.Name = ship.KeyName;
        Name.Text = Localized.Text(ship.NameKey);
        Light.Color = LightOf(ship).WithAlpha(0.5f);
        Nation.Name = $"{ship.FaimilyNation.KeyName}_flag";
        GameUtil.SetShipTypeSprite(Class, Engine.Assets.Style.Color("accent"), isElite: false, ship, parameter: false, Name);
        GameUtil.SetShipGrageSprite(Grade, ship, restrict: false);
        TopRightTag.Active = ship.SeasonPassExclusive;
        ReplaceCon.Show(null);
        Time.Text =
            ship.SeasonPassExclusive ? ""
            : days > 0 ? $"{days / Constants.DayMilliSeconds}{Localized.Text("LocalizeString226")}"
            : showTimeStr && ship.CanBuyByDiamond ? Localized.Text("LocalizeString235")
            : "";
    }

    public void HideDetailLab(bool active) => Time.Node.Active = active;

    public void ShowReplaceItem(PlayerItem? item) => ReplaceCon.Show(item);

    protected override void Fill(PlayerItem reward)
    {
        RefreshUI(GameDataManager.ShareManager.GetShipProto(reward.Id), reward.Duration, showTimeStr: true);
        HideDetailLab(!reward.IsReplacedSilver);
        ShowReplaceItem(Replacement.For(reward));
    }
}
