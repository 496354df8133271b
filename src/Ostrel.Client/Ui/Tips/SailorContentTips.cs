using Keel;

namespace Ostrel.Client.Ui;

/// <summary>Explains something in a few sentences.</summary>
public sealed class SailorContentTips : Tip
{
    public Label Detail = null!;

    public void SetData(string text) => Detail.Text = text;
}
