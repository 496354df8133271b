using Keel;

namespace Ostrel.Client.Scenes;

/// <summary>Shows what the player waits for, and its progress: as a bar and in per cent.</summary>
public sealed class ProgressView : Component
{
    public Label Text = null!;
    public Label Percent = null!;
    public ProgressBar Bar = null!;

    private int _percent = -1;

    /// <summary>0..1.</summary>
    public float Value
    {
        get => Bar.Value;
        set
        {
            Bar.Value = value;
            int percent = (int)(Bar.Value * 100);
            if (percent != _percent)
                Percent.Text = $"{_percent = percent}%";
        }
    }

    public void Show([NameOf("text")] string key, float value)
    {
        if (Text.Key != key)
            Text.Key = key;
        Value = value;
        Node.Active = true;
    }
}
