namespace Keel;

/// <summary>Plays named clips on the nodes below it, and calls methods at the marks of a clip.</summary>
public sealed class Animator : Component
{
    private readonly Dictionary<Clip, ClipChannel[]> _bound = [];
    private Clip? _clip;
    private float _time;
    private int _nextMark;

    public ClipSet? Clips { get; set; }

    /// <summary>The clip that plays whenever the node is shown.</summary>
    public string First { get; set; } = "";

    public float Speed { get; set; } = 1;

    /// <inheritdoc cref="Tween.GameTime"/>
    public bool GameTime { get; set; }

    /// <summary>The clip that plays, or an empty text.</summary>
    public string Playing => _clip?.Name ?? "";

    /// <summary>Raised with the clip's name when it has come to its end.</summary>
    public Signal<string> Ended { get; } = new();

    /// <summary>Plays a clip from its start; false if there is none of that name.</summary>
    public bool Play(string clip)
    {
        if (Clips?.Find(clip) is not { } found)
        {
            Engine.Log.Warn($"{this} has no clip '{clip}'");
            return false;
        }
        if (!_bound.ContainsKey(found))
            _bound.Add(found, Bind(found));
        _clip = found;
        _time = 0;
        _nextMark = 0;
        Sample();
        return true;
    }

    /// <summary>Leaves everything where it is.</summary>
    public void Stop() => _clip = null;

    protected override void OnShown()
    {
        if (First.Length > 0)
            Play(First);
    }

    protected override void OnFrame()
    {
        if (_clip is not { } clip)
            return;
        _time += Speed * (GameTime ? Engine.Time.Delta : MathF.Min(Engine.Time.RealDelta, (float)EngineTime.LongestFrame));
        Sample();
        // A method may play another clip, or the same one anew.
        while (_clip == clip && _nextMark < clip.Marks.Length && clip.Marks[_nextMark].At <= _time)
            NearestMethod.Call(this, clip.Marks[_nextMark++].Method, this);
        if (_clip != clip || _time < clip.Length)
            return;
        if (clip.Loops && clip.Length > 0)
        {
            _time %= clip.Length;
            _nextMark = 0;
            return;
        }
        _clip = null;
        Ended.Raise(clip.Name);
    }

    private void Sample()
    {
        foreach (ClipChannel channel in _bound[_clip!])
            channel.Sample(MathF.Min(_time, _clip!.Length));
    }

    private ClipChannel[] Bind(Clip clip)
    {
        var channels = new List<ClipChannel>();
        foreach (ClipTrack track in clip.Tracks)
        {
            Node? node = track.Path == "." ? Node : Node.Child(track.Path);
            if (node != null && ClipChannel.Bind(track, node) is { } channel)
                channels.Add(channel);
            else
                Engine.Log.Error($"{track.Place.File}:{track.Place.Line}: {this} can't move {track.Setting} of {track.Path}");
        }
        return [.. channels];
    }
}
