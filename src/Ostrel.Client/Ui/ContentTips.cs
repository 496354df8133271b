using Keel;

namespace Ostrel.Client.Ui;

/// <summary>A line of text that goes by itself.</summary>
public sealed class ContentTips : Component
{
    public Label Message = null!;

    public void SetData(string text, float stay)
    {
        Message.Text = text;
        Node.Destroy(afterSeconds: stay + 0.5f);
    }
}
