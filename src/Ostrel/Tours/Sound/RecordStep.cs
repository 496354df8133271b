using System.Diagnostics.CodeAnalysis;
using Keel;
using Keel.Desktop;

namespace Ostrel.Tours;

/// <summary>The tour steps "record NAME", "unplug" and "hear music".</summary>
internal sealed class RecordStep(Engine engine, DesktopWindow window) : IDisposable
{
    /// <summary>In seconds. A short one may be the fault of a busy machine.</summary>
    private const double LongestGap = 0.7;

    private Speakers? _speakers;
    private IDisposable? _device;
    private string? _name;
    private long _from;

    private Recording Recorded => _name is null ? throw new TourException("Nothing is being recorded") : _speakers!.Read(_from);

    /// <summary>Records until the next name, or "off".</summary>
    public void Record(string name)
    {
        Finish();
        if (name == "off")
            return;
        Open().Connect();
        (_name, _from) = (name, _speakers.Position);
    }

    /// <summary>Takes the loudspeakers away until something is recorded.</summary>
    public void Unplug()
    {
        Finish();
        Open().Disconnect();
    }

    /// <summary>Fails if the recording is not the music that the game plays, and nothing else.</summary>
    public void HearMusic()
    {
        MusicPlayer music = engine.Sound.Music;
        double share = Comparison.Share(Recorded, engine.Assets.Get<SoundClip>(music.Playing)!, music.Position);
        Console.WriteLine($"{share:P0} of the recording sounds like {music.Playing}");
        if (share < 0.6)
            throw new TourException("The loudspeakers play something else than the music");
    }

    /// <summary>Saves the recording and tells how it sounds. The game is never silent, and white noise is never its own.</summary>
    public void Finish()
    {
        if (_name is null)
            return;
        Recording recording = Recorded;
        string file = Path.Combine("out", "tour", _name);
        _name = null;
        Directory.CreateDirectory(Path.GetDirectoryName(file)!);
        recording.Save(file + ".wav");
        DesktopWindow.SavePicture(file + ".png", Spectrogram.Draw(recording));
        (double whole, double loudest) = Loudness.Of(recording);
        double[] gaps = [.. recording.Gaps()];
        Console.WriteLine(
            $"{file}.wav has {recording.Seconds:0.0} s at {whole:0.0} LUFS, {loudest:0.0} at the loudest, with a peak of "
                + $"{20 * Math.Log10(recording.Peak):0.0} dB and {gaps.Length} gaps of {gaps.Sum() * 1000:0} ms"
        );
        if (recording.Noise().Any(static share => share > 0.1))
            throw new TourException("The game plays noise");
        if (recording.Peak == 0 || gaps.Append(0).Max() > LongestGap)
            throw new TourException("The game falls silent");
    }

    [MemberNotNull(nameof(_speakers))]
    private Speakers Open()
    {
        _speakers ??= new Speakers();
        _device ??= window.OpenSound();
        return _speakers;
    }

    public void Dispose()
    {
        _device?.Dispose();
        _speakers?.Dispose();
    }
}
