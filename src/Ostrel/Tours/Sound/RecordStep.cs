using System.Diagnostics.CodeAnalysis;
using Keel;
using Keel.Desktop;

namespace Ostrel.Tours;

/// <summary>The tour steps "record NAME", "unplug" and "hear music".</summary>
internal sealed class RecordStep(Engine engine, DesktopWindow window, Tourist tourist) : IDisposable
{
    /// <summary>In seconds. A short one may be the fault of a busy machine.</summary>
    private const double LongestGap = 0.7;

    /// <summary>The machine is too busy for sound when the sound's threads wait for a processor for this part of the time.</summary>
    private const double Busy = 0.05;

    private const int MostRecordings = 6;

    private Speakers? _speakers;
    private IDisposable? _device;
    private string? _name;
    private long _from;
    private double _waited;

    /// <summary>Records until the next name, or "off".</summary>
    public void Record(string name)
    {
        Finish();
        if (name == "off")
            return;
        Open().Connect();
        _name = name;
        Begin();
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
        if (_name is null)
            throw new TourException("Nothing is being recorded");
        Judge(recording =>
        {
            string music = engine.Sound.Music.Playing;
            double share = Comparison.Share(recording.WithoutGaps(), engine.Assets.Get<SoundClip>(music)!);
            Console.WriteLine($"{share:P0} of the recording sounds like {music}");
            return share < 0.6 ? "The loudspeakers play something else than the music" : null;
        });
    }

    /// <summary>Saves the recording and tells how it sounds. The game is never silent, and white noise is never its own.</summary>
    public void Finish()
    {
        if (_name is null)
            return;
        string file = Path.Combine("out", "tour", _name);
        _name = null;
        Directory.CreateDirectory(Path.GetDirectoryName(file)!);
        Judge(recording => Save(recording, file));
    }

    /// <returns>What is wrong with it, or null.</returns>
    private static string? Save(Recording recording, string file)
    {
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
        return recording.Peak == 0 || gaps.Append(0).Max() > LongestGap ? "The game falls silent" : null;
    }

    /// <summary>Fails if something is wrong with the recording. If the machine was too busy for sound, it is made anew first.</summary>
    private void Judge(Func<Recording, string?> findFault)
    {
        for (int made = 1; ; made++)
        {
            Recording recording = _speakers!.Read(_from);
            double waited = _speakers.Waited - _waited;
            if (findFault(recording) is not { } fault)
                return;
            if (made == MostRecordings || waited < Busy * recording.Seconds)
                throw new TourException(fault);
            Console.WriteLine($"{fault}, but its threads waited for {waited:0.0} s: it is recorded again");
            Begin();
            tourist.Wait(Math.Clamp(recording.Seconds, 5, 10));
        }
    }

    private void Begin() => (_from, _waited) = (_speakers!.Position, _speakers.Waited);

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
