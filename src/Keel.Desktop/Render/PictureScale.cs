namespace Keel.Desktop;

/// <summary>
/// Draws the 3D picture with fewer pixels than the window has while the machine can't keep up and that makes frames shorter. Widgets
/// stay sharp.
/// </summary>
internal sealed class PictureScale
{
    private const float JudgedSeconds = 1.5f,
        LongestPatience = 120;

    private static readonly float[] s_steps = [1, 0.85f, 0.72f, 0.6f];

    private readonly List<float> _frames = [];
    private int _step;
    private float _seconds,
        _sinceChange,
        _patience = 4;

    /// <summary>The length of a frame before the picture shrank last; 0 once the gain was judged.</summary>
    private float _before;

    /// <summary>The length of a frame that fewer pixels don't shorten: the main processor needs it, or a driver that saves the battery.</summary>
    private float _floor;

    /// <summary>Takes in how long the last frame took; gives the scale for the next.</summary>
    /// <param name="pace">Frames a second that the machine should reach; 0 asks for the whole picture, however long it takes.</param>
    public float Next(float frameSeconds, float pace)
    {
        if (pace == 0)
        {
            _step = 0;
            return 1;
        }
        _frames.Add(frameSeconds);
        _seconds += frameSeconds;
        _sinceChange += frameSeconds;
        if (_seconds >= JudgedSeconds && _frames.Count > 4)
        {
            // The middle one: a few long frames, as when a scene is loaded, say nothing of the next.
            _frames.Sort();
            Judge(_frames[_frames.Count / 2], slow: 1 / (pace * 0.7f), fast: 1 / (pace * 0.9f));
            _frames.Clear();
            _seconds = 0;
        }
        return s_steps[_step];
    }

    private void Judge(float frame, float slow, float fast)
    {
        bool gainedNothing = frame > slow && _before > 0 && frame > _before * 0.95f;
        _before = 0;
        if (gainedNothing)
            _floor = frame;
        else if (frame < _floor * 0.9f)
            _floor = 0;

        bool isAtFloor = frame < _floor * 1.05f;
        if (gainedNothing || _step > 0 && _sinceChange > _patience && (frame < fast || isAtFloor))
        {
            Change(-1);
        }
        else if (frame > slow && !isAtFloor && _step < s_steps.Length - 1)
        {
            // What was too much once is tried again only after a longer while.
            if (_sinceChange < _patience * 2)
                _patience = MathF.Min(_patience * 2, LongestPatience);
            _before = frame;
            Change(1);
        }
    }

    private void Change(int by)
    {
        _step += by;
        _sinceChange = 0;
    }
}
