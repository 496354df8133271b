/*
 * Turns one ShipRating into a caption, an icon, a number and three overlaid bars, on a scale where
 * Best is 100. Show does it all in one call and keeps nothing of the rating. It divides by Best,
 * which must be above zero; the lists that ShipRating builds leave out ratings where it is not.
 */
using System.Globalization;
using Keel;
using Ostrel.Rules.Ships;

namespace Ostrel.Client.Ships;

/// <summary>A rating as a number up to 100 and a bar, which glides there from what it showed before.</summary>
public sealed class ShipSynthesizedAttributeBar : Component
{
    private const float GlideSeconds = 0.45f;

    private static readonly Color s_bonus = new(0, 1, 1);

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
        // With Best 200, Base 120, Value 150 and Change 0 the label reads (+15) 75. A Change of
        // -20 makes it -10 beside 65, and the bonus is not shown.
        double compared = rating.Value + rating.Change,
            value = Math.Round(compared * 100 / rating.Best),
            bonus = Math.Round((rating.Value - rating.Base) * 100 / rating.Best),
            change = Math.Round(rating.Change * 100 / rating.Best, 1);
        ValueLabel.Text =
            change != 0 ? $"{PropertyLine.Tint(change.ToString("+0.#;-0.#", CultureInfo.InvariantCulture), change > 0)}  {value}"
            : bonus < 1 ? $"{value}"
            : $"[00FFFF](+{bonus})[-] {value}";
        DeltaValueSlider.Node.Part<Widget>("Front").Color = rating.Change switch
        {
            0 => s_bonus,
            var difference => Engine.Assets.Style.Color(difference > 0 ? "good" : "danger"),
        };
        // Compare gives a Base equal to Value, so the front bar stops at the smaller of both
        // ratings and the coloured one behind runs on to the larger. The strip between them is the
        // gain or loss.
        Glide(ShipCurrentValueSlider, Math.Min(rating.Base, compared));
        Glide(DeltaValueSlider, Math.Max(rating.Value, compared));
        Glide(ShipMaxValueSlider, rating.Reach);

        void Glide(TweenFill bar, double to) => bar.Go((float)(to / rating.Best), GlideSeconds);
    }
}
