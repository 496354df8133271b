using Keel;

namespace Ostrel.Client.App;

/// <summary>Shows how the download of an update goes: how much, how fast, and how long yet.</summary>
public sealed class ResourceUpdatePanel : Component
{
    private const double Interval = 0.2;

    public ProgressBar slider = null!;
    public Label progressLabel = null!;
    public Label speedLabel = null!;
    public Label timeLabel = null!;
    public Label downloadLabel = null!;

    private double _measuredAt;
    private long _oldBytes;

    /// <summary>Takes in how many bytes of how many are there.</summary>
    public void Show(long done, long size)
    {
        slider.Value = size == 0 ? 0 : (float)done / size;
        progressLabel.Text = $"{slider.Value * 100:F0}%";
        downloadLabel.Text = $"{done / 1024.0:F1}/{size / 1024.0:F1}KB";
        double passed = Engine.Time.RealNow - _measuredAt;
        if (passed < Interval)
            return;

        // The count starts again with each archive.
        double speed = (done < _oldBytes ? done : done - _oldBytes) / passed;
        (_measuredAt, _oldBytes) = (Engine.Time.RealNow, done);
        speedLabel.Text = $"{speed / 1024:F1}KB/S";
        if (speed == 0)
            return;
        long left = (long)(Math.Max(0, size - done) / speed);
        timeLabel.Text = $"{left / 3600:D2}:{left / 60 % 60:D2}:{left % 60:D2}";
    }

    protected override void OnShown() => _measuredAt = Engine.Time.RealNow;

    protected override void OnFrame()
    {
        if (ResourceUpdateManager.Current is { } download)
            Show(download.Received, download.Size);
    }
}
