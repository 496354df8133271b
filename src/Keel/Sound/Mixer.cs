using System.Collections.Concurrent;

namespace Keel;

/// <summary>Mixes all that the game plays. It needs no device: whoever has one takes the samples, on a thread of its own.</summary>
public sealed class Mixer : ISoundOutput
{
    private readonly ConcurrentQueue<MixedVoice> _new = [];
    private readonly List<MixedVoice> _voices = [];
    private readonly Limiter _limiter = new();

    public ISoundVoice Start(SoundClip clip, bool loops)
    {
        var voice = new MixedVoice(clip, loops);
        _new.Enqueue(voice);
        return voice;
    }

    /// <summary>Fills the span with what comes next, left and right in turns, <see cref="SoundClip.Rate"/> times a second.</summary>
    public void Mix(Span<float> samples)
    {
        while (_new.TryDequeue(out MixedVoice? voice))
            _voices.Add(voice);
        samples.Clear();
        foreach (MixedVoice voice in _voices)
            voice.AddTo(samples);
        _voices.RemoveAll(static voice => voice.IsOver);
        _limiter.Process(samples);
    }
}
