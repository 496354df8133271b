using Keel;

namespace Ostrel.Client.Ui;

/// <summary>A line of text that fades by itself.</summary>
public sealed class ContentTips : Component
{
    public Label labContent = null!;

    public void SetData(string strContent, float stay)
    {
        labContent.Text = strContent;
        TweenAlpha fade = Node.Need<TweenAlpha>();
        fade.Delay = stay;
        fade.Finished.Set(Node.Destroy);
        fade.Restart();
    }
}
