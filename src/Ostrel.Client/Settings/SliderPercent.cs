using Keel;

namespace Ostrel.Client.Settings;

/// <summary>Writes on its label where a slider stands.</summary>
public sealed class SliderPercent : Component
{
    public Slider Slider = null!;

    protected override void OnCreated()
    {
        Slider.Changed.Add(Show);
        Show(Slider.Value);
    }

    private void Show(float value) => Node.Need<Label>().Text = $"{value * 100:0}%";
}
