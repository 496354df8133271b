/*
 * Plays one list of tracks at a time, endlessly, and fades from each track to the next. Play picks
 * a list and NextTrack starts its next clip, moving the current one to _leaving. Update, called
 * with the seconds passed, moves both fades, sets the volumes and calls NextTrack shortly before a
 * clip ends. Time is counted here and not asked of the voice, so the music also advances without
 * an output.
 */
using System.Globalization;

namespace Keel;

/// <summary>
/// Plays music by the name of a list. The lists stand in <c>content/sounds/music.txt</c>, one a line:
/// <c>NAME = track, track</c>, or <c>NAME shuffled = track, track</c>. A line <c>volume 0.7</c> holds for the lists below it.
/// </summary>
public sealed class MusicPlayer
{
    private const float FadeSeconds = 1.5f;

    private readonly Engine _engine;
    private Dictionary<string, MusicList>? _lists;
    private MusicList? _list;
    /// <summary>
    /// Only grows within a list; NextTrack takes it modulo the number of tracks, so the list starts
    /// over after its last one.
    /// </summary>
    private int _next;
    private Track? _now,
        _leaving;

    internal MusicPlayer(Engine engine) => _engine = engine;

    private sealed record MusicList(string Name, string[] Tracks, bool Shuffled, float Volume);

    private sealed class Track(SoundClip clip, float volume, ISoundVoice? voice)
    {
        public float Volume { get; } = volume;

        public SoundClip Clip { get; } = clip;

        public ISoundVoice? Voice { get; } = voice;

        /// <summary>
        /// Seconds until the clip ends, counted down by Update.
        /// </summary>
        public float Left { get; set; } = clip.Length;

        /// <summary>
        /// The fade, from 0 to 1; a new track starts at 0 and so comes in softly.
        /// </summary>
        public float Level { get; set; }
    }

    public float Volume { get; set; } = 0.7f;

    /// <summary>Muted music goes on unheard.</summary>
    public bool IsMuted { get; set; }

    /// <summary>The list that plays, or an empty text.</summary>
    public string List => _list?.Name ?? "";

    /// <summary>The clip that plays, or an empty text.</summary>
    public string Playing => _now?.Clip.Name ?? "";

    /// <summary>Goes over to a list; one that plays already goes on.</summary>
    public void Play(string list)
    {
        _lists ??= Read();
        if (list.Equals(_list?.Name, StringComparison.OrdinalIgnoreCase))
            return;
        if (!_lists.TryGetValue(list, out MusicList? found))
        {
            _engine.Log.Warn($"There is no music '{list}'");
            return;
        }
        _list = found;
        _next = 0;
        // Shuffles the stored array itself, once per change of list: each round until then has the
        // same order.
        if (found.Shuffled)
            System.Random.Shared.Shuffle(found.Tracks);
        NextTrack();
    }

    public void NextTrack()
    {
        if (_list is null)
            return;
        // At most one turn round the list: all of its tracks may be missing.
        for (int i = 0; i < _list.Tracks.Length; i++)
        {
            string name = _list.Tracks[_next++ % _list.Tracks.Length];
            if (_engine.Assets.Get<SoundClip>(name) is not { } clip)
                continue;
            // Only once a clip is found, so the old track plays on if all are missing.
            Leave();
            _now = new Track(clip, _list.Volume, _engine.Sound.Output?.Start(clip, loops: false));
            return;
        }
    }

    public void Stop()
    {
        // Without a list NextTrack does nothing, while Update still fades out what was playing.
        _list = null;
        Leave();
    }

    internal void Update(float seconds, float volume)
    {
        float all = IsMuted ? 0 : Volume * volume,
            step = seconds / FadeSeconds;
        if (_leaving is not null)
        {
            _leaving.Level -= step;
            _leaving.Voice?.Set(MathF.Max(0, _leaving.Level) * _leaving.Volume * all, 1, 0);
            if (_leaving.Level <= 0)
                Drop();
        }
        if (_now is null)
            return;
        _now.Level = MathF.Min(1, _now.Level + step);
        _now.Voice?.Set(_now.Level * _now.Volume * all, 1, 0);
        _now.Left -= seconds;
        // A clip of 60 seconds gives way 1.5 seconds before its end, one of 4 seconds 1 second
        // before.
        if (_now.Left <= MathF.Min(FadeSeconds, _now.Clip.Length / 4))
            NextTrack();
    }

    private void Leave()
    {
        if (_now is null)
            return;
        // At most two tracks sound: a third cuts off the one still fading. The current one fades
        // from the level it has reached, so at 0.4 it is gone in 0.6 seconds.
        Drop();
        (_leaving, _now) = (_now, null);
    }

    private void Drop()
    {
        _leaving?.Voice?.Stop();
        _leaving = null;
    }

    private Dictionary<string, MusicList> Read()
    {
        var lists = new Dictionary<string, MusicList>(StringComparer.OrdinalIgnoreCase);
        if (_engine.Assets.Files.Find("sounds/music", ".txt") is not { } file)
            return lists;
        float volume = 1;
        foreach (string line in file.ReadText().Split('\n'))
        {
            // Such a line has no equals sign, so the next check skips it as a list.
            if (line.Split(' ') is ["volume", var number])
                volume = float.Parse(number, CultureInfo.InvariantCulture);
            if (line.StartsWith("//") || line.Split('=', StringSplitOptions.TrimEntries) is not [var head, var tracks])
                continue;
            bool shuffled = head.EndsWith(" shuffled");
            string name = shuffled ? head[..^" shuffled".Length].TrimEnd() : head;
            const StringSplitOptions clean = StringSplitOptions.TrimEntries | StringSplitOptions.RemoveEmptyEntries;
            lists[name] = new MusicList(name, tracks.Split(',', clean), shuffled, volume);
        }
        return lists;
    }
}
