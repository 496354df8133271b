using Keel;

namespace Ostrel.Client.Ships;

/// <summary>A row with the name and the value of a ship property.</summary>
public sealed class ShipPropertyContainer : Component
{
    public Label PropertyNameLabel = null!,
        PropertyValueLabel = null!;

    public void Show(PropertyLine line)
    {
        bool differs = line.Change.Length > 0;
        PropertyNameLabel.Text = line.Name;
        PropertyNameLabel.Color = Engine.Assets.Style.Color(differs ? "text" : "soft");
        PropertyValueLabel.Text = differs ? $"{PropertyLine.Tint(line.Change, line.IsBetter)}  {line.Value}" : line.Value;
    }
}
