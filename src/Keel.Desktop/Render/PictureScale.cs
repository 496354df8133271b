namespace Keel.Desktop;

/// <summary>
/// Draws the 3D picture with fewer pixels than the window has while a machine without a graphics card can't keep up. Widgets
/// stay sharp.
/// </summary>
internal sealed class PictureScale
{
    private const float SlowFrame = 1 / 17f,
        FastFrame = 1 / 24f;

    private static readonly float[] Steps = [1, 0.85f, 0.72f, 0.6f];

    private int _step;
    private float _average = 1 / 20f;
    private float _sinceChange;
    private float _patience = 4;

    public float Current => Steps[_step];

    /// <summary>Takes in how long the last frame took; gives the scale for the next.</summary>
    public float Next(QualityLevel quality, float frameSeconds)
    {
        if (quality != QualityLevel.Low)
        {
            _step = 0;
            return 1;
        }
        // One long frame, as when a scene is loaded, says nothing of the next.
        _average += (MathF.Min(frameSeconds, SlowFrame * 1.5f) - _average) * 0.08f;
        _sinceChange += frameSeconds;
        if (_average > SlowFrame && _sinceChange > 1 && _step < Steps.Length - 1)
        {
            // What was too much once is tried again only after a longer while.
            if (_sinceChange < _patience * 2)
                _patience = MathF.Min(_patience * 2, 120);
            Change(1);
        }
        else if (_average < FastFrame && _sinceChange > _patience && _step > 0)
        {
            Change(-1);
        }
        return Current;
    }

    private void Change(int by)
    {
        _step += by;
        _sinceChange = 0;
        _average = 1 / 20f;
    }
}
