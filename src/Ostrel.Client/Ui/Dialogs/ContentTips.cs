using Keel;

namespace Ostrel.Client.Ui;

/// <summary>A line of text that fades by itself.</summary>
public sealed class ContentTips : Component
{
    /// <summary>A longer text goes on in a second line.</summary>
    private const float Widest = 1800;

    public Label Content = null!;

    public void SetData(string strContent, float stay)
    {
        Content.Text = strContent;
        if (Content.Width > Widest)
            Content.Width = Widest;
        TweenAlpha fade = Node.Need<TweenAlpha>();
        fade.Delay = stay;
        fade.Finished.Set(Node.Destroy);
        fade.Restart();
    }
}
