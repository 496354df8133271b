using Keel;

namespace Ostrel.Client.App;

/// <summary>Shows how the download of an update goes: how much, how fast, and how long yet.</summary>
public sealed class ResourceUpdatePanel : Component
{
    private const double Interval = 0.2;

    public ProgressBar Slider = null!;
    public Label Progress = null!;
    public Label Speed = null!;
    public Label Time = null!;
    public Label Download = null!;

    private double _measuredAt;
    private long _oldBytes;

    /// <summary>Takes in how many bytes of how many are there.</summary>
    public void Show(long done, long size)
    {
        Slider.Value = size == 0 ? 0 : (float)done / size;
        Progress.Text = $"{Slider.Value * 100:F0}%";
        Download.Text = $"{done / 1024.0:F1}/{size / 1024.0:F1}KB";
        double passed = Engine.Time.RealNow - _measuredAt;
        if (passed < Interval)
            return;

        // The count starts again with each archive.
        double speed = (done < _oldBytes ? done : done - _oldBytes) / passed;
        (_measuredAt, _oldBytes) = (Engine.Time.RealNow, done);
        Speed.Text = $"{speed / 1024:F1}KB/S";
        if (speed == 0)
            return;
        long left = (long)(Math.Max(0, size - done) / speed);
        Time.Text = $"{left / 3600:D2}:{left / 60 % 60:D2}:{left % 60:D2}";
    }

    protected override void OnShown() => _measuredAt = Engine.Time.RealNow;

    protected override void OnFrame()
    {
        if (ResourceUpdateManager.Current is { } download)
            Show(download.Received, download.Size);
    }
}
