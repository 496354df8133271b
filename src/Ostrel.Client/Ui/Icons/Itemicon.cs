using Keel;
using Orvanta.Common.proto;

namespace Ostrel.Client.Ui;

/// <summary>An item in the frame of its quality, with a count. It tells what it is while it is held down.</summary>
public sealed class Itemicon : RewardView
{
    /// <summary>How much of the frame a picture takes; ships are so flat that they need all of it.</summary>
    private const float PicturePart = 0.66f,
        ShipPart = 0.94f;

    public Sprite Frame = null!;
    public Sprite Icon = null!;
    public Label Count = null!;

    /// <summary>Says in a word what the player gets only for a time, or has already.</summary>
    public Sprite Mark = null!;

    /// <param name="count">Nothing is written for less than one.</param>
    /// <param name="picture">In place of the item's own.</param>
    public void Show(long itemId, long count = 0, string picture = "")
    {
        if (ItemManager.GetItemProto(itemId) is not { } item)
            return;
        Button button = Node.Need<Button>();
        button.NormalSprite = Frame.Name = QualityStyle.FrameOf(item);
        GameUtil.SetItemIconSprite(
            Icon,
            item.IsShip ? item.KeyName
                : picture.Length > 0 ? picture
                : item.Icon,
            makePixelPerfect: false
        );
        GameUtil.SetUISpriteSize(Frame.Width * (item.IsShip ? ShipPart : PicturePart), Icon);
        if (count > 0)
            Count.ShowCount(count);
        else
            Count.Text = "";
        GameUtil.AddItemTips(button, item);
        // A pass and its points belong to a season too, but they are not rented.
        SetMark(
            item is { SeasonPassExclusive: true, SubFaimilyId: not (63 or 64) } ? Localized.Text("RentTag")
            : item.IsTimeLimitSupplyBox ? Localized.Text("crate_time_limited")
            : ""
        );
    }

    /// <summary>Shows a reward or an offer, and marks it if it does not stay or if something else comes in its place.</summary>
    /// <param name="picture">In place of the item's own.</param>
    public void Show(PlayerItem offer, string picture)
    {
        Show(offer.Id, offer.Value > 1 ? offer.Value : 0, picture);
        if (offer.IsReplacedSilver && Replacement.LacksShip(offer.Id))
            SetMark(Localized.Text("crate_no_ship"));
        else if (offer.IsReplacedSilver)
            MarkOwned();
        else if (offer.Duration > 0)
            SetMark(Localized.Text("item_lent_for", TimeSpan.FromMilliseconds(offer.Duration).Days));
    }

    public void MarkOwned() => SetMark(Localized.Text("crate_owned"), "good");

    /// <param name="text">Empty takes the mark away.</param>
    /// <param name="color">Of the style sheet.</param>
    public void SetMark(string text, string color = "accent")
    {
        Mark.Node.Active = text.Length > 0;
        Mark.Color = Engine.Assets.Style.Color(color);
        Mark.Node.Part<Label>("Text").Text = text;
    }

    protected override void Fill(PlayerItem reward) => Show(reward, picture: "");
}
