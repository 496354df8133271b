using Keel;

namespace Ostrel.Client.Platform;

/// <summary>
/// Says the lines of battle events one after another: a few wait, the more important push out the others, and no
/// line comes again before it has been quiet for a while.
/// </summary>
internal sealed class BattleVoices(Engine engine, Timeout timeout, Random random)
{
    private const int Places = 3;
    private const long QuietMilliseconds = 3000;

    /// <summary>In seconds: what is left of a longer effect is mostly its echo.</summary>
    private const float LongestWait = 0.6f;

    /// <summary>The head is the line that plays now.</summary>
    private readonly List<BattleVoiceNode> _queue = [];

    private string _current = "";

    /// <summary>The latest effect. An alarm and its line would drown each other, so the line follows.</summary>
    public PlayingSound? Effect { private get; set; }

    public void Offer(BattleVoiceNode line)
    {
        if (line.Name == _current || _queue.Exists(waiting => waiting.Name == line.Name))
            return;
        if (line.Chance * 100 <= random.Next(100))
            return;

        if (_queue.Count == Places)
        {
            BattleVoiceNode least = _queue.MinBy(waiting => waiting.Priority)!;
            if (least.Priority > line.Priority)
                return;
            _queue.Remove(least);
            _queue.Add(line);
            return;
        }
        _queue.Add(line);
        if (_queue.Count == 1)
            PlayHead();
    }

    private void PlayHead()
    {
        while (_queue.Count > 0)
        {
            BattleVoiceNode line = _queue[0];
            string voice = line.Voices[random.Next(line.Voices.Count)];
            if (engine.Assets.Get<SoundClip>(voice) is { } clip)
            {
                Play(line, clip);
                return;
            }
            Log.Console.Error($"Audio file {voice} not found!");
            _queue.RemoveAt(0);
        }
    }

    private void Play(BattleVoiceNode line, SoundClip clip)
    {
        float wait = Effect is { IsPlaying: true } ? MathF.Min(Effect.Left, LongestWait) : 0;
        engine.Sound.Play(clip, new SoundOptions { Delay = wait });
        // Whole seconds, but never none: most signals are shorter.
        long milliseconds = Math.Max((long)clip.Length, 1) * 1000 + (long)(wait * 1000);
        _current = line.Name;
        timeout.Add(
            milliseconds,
            () =>
            {
                _queue.Remove(line);
                PlayHead();
            }
        );
        timeout.Add(
            milliseconds + QuietMilliseconds,
            () =>
            {
                if (_queue.Count == 0 && _current == line.Name)
                    _current = "";
            }
        );
    }
}
