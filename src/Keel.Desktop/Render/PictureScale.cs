namespace Keel.Desktop;

/// <summary>
/// Draws the 3D picture with fewer pixels than the window has while the machine can't keep up. Widgets stay sharp. A graphics
/// card is held to more frames than the main processor.
/// </summary>
internal sealed class PictureScale
{
    private static readonly float[] Steps = [1, 0.85f, 0.72f, 0.6f];

    private int _step;
    private float _average;
    private float _sinceChange;
    private float _patience = 4;

    public float Current => Steps[_step];

    /// <summary>Takes in how long the last frame took; gives the scale for the next.</summary>
    /// <param name="isOnCard">Whether a card draws frames at their own pace; then all levels may shrink.</param>
    public float Next(QualityLevel quality, float frameSeconds, bool isOnCard)
    {
        if (quality != QualityLevel.Low && !isOnCard)
        {
            _step = 0;
            return 1;
        }
        (float slow, float fast) = isOnCard ? (1 / 42f, 1 / 54f) : (1 / 17f, 1 / 24f);
        if (_average == 0)
            _average = (slow + fast) / 2;
        // One long frame, as when a scene is loaded, says nothing of the next.
        _average += (MathF.Min(frameSeconds, slow * 1.5f) - _average) * 0.08f;
        _sinceChange += frameSeconds;
        if (_average > slow && _sinceChange > 1 && _step < Steps.Length - 1)
        {
            // What was too much once is tried again only after a longer while.
            if (_sinceChange < _patience * 2)
                _patience = MathF.Min(_patience * 2, 120);
            Change(1);
        }
        else if (_average < fast && _sinceChange > _patience && _step > 0)
        {
            Change(-1);
        }
        return Current;
    }

    private void Change(int by)
    {
        _step += by;
        _sinceChange = 0;
        _average = 0;
    }
}
