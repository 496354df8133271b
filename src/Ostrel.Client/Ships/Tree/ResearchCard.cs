/*
 * Draws one ship of the research tree as a card. Assigning ShipProto fills in what stays fixed for
 * her, such as name, picture and grade, and ends in UpdateIcon, which takes a new ShipProgress and
 * derives frame, opacity, mark, tips, bar and amount from its stage. UpdateIcon may be called
 * again alone when the player's state has changed, but not before ShipProto is set, as it starts
 * out null.
 */
using System.Numerics;
using Keel;
using Ostrel.Rules.Catalogue;

namespace Ostrel.Client.Ships;

/// <summary>A ship type in a research tree: whether the player has her, and else what her next step costs.</summary>
public sealed class ResearchCard : Component
{
    private const float LockedAlpha = 0.5f;

    /// <summary>The room around the picture, and the picture's shape.</summary>
    private static readonly Vector2 s_margin = new(12, 76),
        s_picture = new(512, 220);

    public Sprite ShipSprite = null!,
        TypeSprite = null!,
        GradeSprite = null!,
        PriceSprite = null!,
        Mark = null!;
    public Label ShipNameLabel = null!,
        PriceValueLable = null!,
        Discount = null!;

    /// <summary>Shows on the player's ship while he can afford one of her components.</summary>
    public Node Tips = null!;

    /// <summary>How much of the research's experience is at hand.</summary>
    public ProgressBar Progress = null!;

    public ShipProto ShipProto
    {
        get;
        set
        {
            (field, Node.Name, ShipNameLabel.Key) = (value, value.KeyName, value.NameKey);
            GameUtil.SetShipIcon(ShipSprite, value.KeyName);
            // The widget needs its final size before the ship is assigned. The smaller ratio makes
            // the picture fit both ways undistorted: a card of 252 by 166 leaves 240 by 90, the
            // ratios are 0.47 and 0.41, and the picture becomes about 209 by 90.
            Vector2 scale = (Node.Need<Widget>().Size - s_margin) / s_picture;
            ShipSprite.Size = s_picture * MathF.Min(scale.X, scale.Y);
            GameUtil.SetShipGrageSprite(GradeSprite, value, restrict: false);
            UpdateIcon();
        }
    } = null!;

    public void UpdateIcon()
    {
        var progress = new ShipProgress(ShipProto);
        ShipStage stage = progress.Stage;
        bool isPremium = ShipProto.CanBuyByDiamond,
            isNext = stage is ShipStage.Researchable || (stage is ShipStage.Locked && progress.Teacher is not null),
            isFar = stage is ShipStage.Locked && !isNext;
        // The first match wins, so a premium ship that is not owned keeps her own frame even when
        // affordable.
        Node.Need<Button>().NormalSprite =
            stage is ShipStage.Owned ? "TreeOwned"
            : isPremium ? "TreePremium"
            : progress.IsAffordable ? "TreeReady"
            : isFar ? "TreeLocked"
            : "TreeNext";
        GameUtil.SetShipTypeSprite(TypeSprite, Style("grade5"), GameUtil.IsEliteShip(progress.Ship), ShipProto, false, ShipNameLabel);
        ShipSprite.Alpha = TypeSprite.Alpha = GradeSprite.Alpha = PriceSprite.Alpha = isFar ? LockedAlpha : 1;
        // Comes after SetShipTypeSprite, which is also given the name label, so that this colour
        // is the one that stays.
        if (isFar)
            ShipNameLabel.Color = Style("soft");
        (Mark.Name, Mark.Color) = stage switch
        {
            ShipStage.Owned => (progress.HoursOnLoan > 0 ? "icon-clock" : "icon-check", Style("good")),
            ShipStage.Locked => ("icon-lock", Style("dim")),
            _ => (!isPremium && progress.IsAffordable ? "icon-arrowUp" : "", Style("accent")),
        };
        Tips.Active =
            stage is ShipStage.Owned
            && ShipProto.CanEquipItemList.Exists(component => RefitOffer.For(new RefitChoice(ShipProto, component)).IsReadyResearch);
        // A ship that needs no experience has no bar, which also keeps the division below from a
        // zero divisor.
        Progress.Node.Active = isNext && ShipProto.ResearchExperience > 0;
        if (Progress.Node.Active)
            Progress.Value = Math.Min(1, progress.ExperienceAtHand / (float)ShipProto.ResearchExperience);
        ShowAmount(progress, stage, isFar);
    }

    private Color Style(string name) => Engine.Assets.Style.Color(name);

    private void ShowAmount(ShipProgress progress, ShipStage stage, bool isFar)
    {
        (string icon, long amount) = stage switch
        {
            ShipStage.Owned => ("ShipExperience", progress.Ship!.Experience),
            ShipStage.Buyable => (GameUtil.GetPriceSpriteNameById(ShipProto.BuyPrice?.ItemId ?? 0), progress.Price),
            _ => ("battleExperience", ShipProto.ResearchExperience),
        };
        (PriceSprite.Name, PriceValueLable.Text) = (icon, GameUtil.ConvertToString(amount));
        PriceValueLable.Color = Style(isFar ? "dim" : "text");
        if (stage is ShipStage.Buyable && !ShipProto.CanBuyByDiamond)
            PriceLabel.ShowAffordable(PriceValueLable, progress.IsAffordable);
        // A buyable ship with an origin shows the name of its first source in place of the price
        // set above.
        if (stage is ShipStage.Buyable && ShipProto.Origin is [var (source, _), ..])
            (PriceSprite.Name, PriceValueLable.Text) = ("", Localized.Text(source));
        bool isForSale = stage is not ShipStage.Owned || progress.HoursOnLoan > 0;
        // A price of 150 against a value of 200 gives 100 - 75, shown as "-25%". A zero value, a
        // price at or above the value, or a ship owned outright gives no text; one on loan can
        // still show a discount.
        long saved = !isForSale || ShipProto.PriceValue == 0 ? 0 : 100 - (long)Math.Round(progress.Price * 100.0 / ShipProto.PriceValue);
        Discount.Text = saved > 0 ? $"-{saved}%" : "";
    }
}
