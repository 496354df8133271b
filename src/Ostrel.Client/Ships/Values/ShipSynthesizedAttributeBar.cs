using Keel;
using Ostrel.Rules.Ships;

namespace Ostrel.Client.Ships;

/// <summary>A rating as a number up to 100 and a bar, which glides there from what it showed before.</summary>
public sealed class ShipSynthesizedAttributeBar : Component
{
    private const float GlideSeconds = 0.45f;

    public Label SynthesizedAttributeNamelLabel = null!,
        ValueLabel = null!;
    public Sprite AttributeIcon = null!;

    /// <summary>From front to back: what components give, that with all bonuses, and what research can reach.</summary>
    public TweenFill ShipCurrentValueSlider = null!,
        DeltaValueSlider = null!,
        ShipMaxValueSlider = null!;

    public void Show(ShipRating rating)
    {
        SynthesizedAttributeNamelLabel.Key = rating.Caption;
        AttributeIcon.Name = rating.Attribute switch
        {
            SynthesizedAttributeName.weapon => "icon-swords",
            SynthesizedAttributeName.general => "icon-star",
            var component => component.ToString(),
        };
        double value = Math.Round(rating.Value * 100 / rating.Best),
            bonus = Math.Round((rating.Value - rating.Base) * 100 / rating.Best);
        ValueLabel.Text = bonus < 1 ? $"{value}" : $"[00FFFF](+{bonus})[-] {value}";
        Glide(ShipCurrentValueSlider, Math.Min(rating.Base, rating.Value));
        Glide(DeltaValueSlider, rating.Value);
        Glide(ShipMaxValueSlider, rating.Reach);

        void Glide(TweenFill bar, double to) => bar.Go((float)(to / rating.Best), GlideSeconds);
    }
}
