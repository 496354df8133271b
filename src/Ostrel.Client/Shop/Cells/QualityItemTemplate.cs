using Keel;

namespace Ostrel.Client.Shop;

/// <summary>An item in the frame of its quality, with how many the player has.</summary>
public sealed class QualityItemTemplate : ItemTemplateProto
{
    public Itemicon Icon = null!;

    /// <summary>Optional.</summary>
    public Label? Held;

    protected override void OnCreated()
    {
        base.OnCreated();
        this.Observe(PlayerTopics.ItemChanged, ShowHeld);
    }

    protected override void Draw(GoodData good)
    {
        Icon.Show(good.Item);
        Frame.Name.Color = QualityStyle.ColorOf(good.ItemId);
        ShowHeld();
    }

    private void ShowHeld()
    {
        long held = Good.GetPlayerHaveCount();
        Held?.Text = held > 0 ? Localized.Text("shop_owned", GameUtil.ConvertToString(held)) : "";
    }
}
