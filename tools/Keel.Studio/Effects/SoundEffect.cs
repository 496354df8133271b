namespace Keel.Studio.Effects;

/// <summary>Layers that sound together, and what is done to their sum.</summary>
internal sealed class SoundEffect
{
    private readonly float _drive,
        _peak,
        _echo;
    private readonly double _hall,
        _loop;
    private readonly int _takes;

    /// <exception cref="FormatException">A setting is wrong.</exception>
    public SoundEffect(IEnumerable<string> words)
    {
        var settings = new Settings(words);
        _drive = (float)settings.Take("drive", 0);
        _hall = Math.Clamp(settings.Take("hall", 0), 0, 10);
        _echo = (float)settings.Take("echo", 0.3);
        _loop = Math.Clamp(settings.Take("loop", 0), 0, 5);
        _peak = (float)Math.Clamp(settings.Take("peak", 0), 0, 1);
        _takes = (int)Math.Clamp(settings.Take("takes", 1), 1, 9);
        settings.RefuseRest();
    }

    public List<Layer> Layers { get; } = [];

    /// <summary>All takes last equally long, and no two sound the same.</summary>
    public Tape[] Record() => [.. Enumerable.Range(1, _takes).AsParallel().AsOrdered().Select(Record)];

    private Tape Record(int take)
    {
        var tape = new Tape(Tape.Samples(Layers.Max(static l => l.End) + _hall * 0.5));
        var random = new Random(take);
        foreach (Layer layer in Layers)
            layer.Record(random, tape, pitch: Vary(0.08f), gain: Vary(0.25f));
        if (_drive > 0)
            Overdrive(tape);
        if (_hall > 0)
            Hall.Echo([.. tape.Left.Zip(tape.Right, (left, right) => (left + right) / 2 * _echo)], tape, _hall);
        tape = _loop > 0 ? Looped(tape) : FadedOut(tape);
        if (_peak > 0)
            tape.Amplify(_peak / tape.Peak);
        return tape;

        // The first take is as written. In the others the layers meet a little differently: no gun fires twice alike.
        float Vary(float most) => take == 1 ? 1 : 1 + most * (random.NextSingle() * 2 - 1);
    }

    /// <summary>A blast is louder than ears and microphones can take; the distortion is what makes it sound so.</summary>
    private void Overdrive(Tape tape)
    {
        float gain = _drive / tape.Peak;
        for (int i = 0; i < tape.Length; i++)
            (tape.Left[i], tape.Right[i]) = (MathF.Tanh(tape.Left[i] * gain), MathF.Tanh(tape.Right[i] * gain));
    }

    private Tape FadedOut(Tape tape)
    {
        int length = Tape.Samples(_hall * 0.3);
        for (int i = 0; i < length; i++)
        {
            tape.Left[tape.Length - 1 - i] *= (float)i / length;
            tape.Right[tape.Length - 1 - i] *= (float)i / length;
        }
        return tape;
    }

    /// <summary>Blends the end into the beginning.</summary>
    private Tape Looped(Tape tape)
    {
        int overlap = Math.Min(Tape.Samples(_loop), tape.Length / 2);
        var loop = new Tape(tape.Length - overlap);
        for (int i = 0; i < loop.Length; i++)
        {
            (float coming, float going) = i < overlap ? MathF.SinCos(MathF.PI / 2 * i / overlap) : (1, 0);
            int end = i < overlap ? loop.Length + i : i;
            loop.Left[i] = tape.Left[i] * coming + tape.Left[end] * going;
            loop.Right[i] = tape.Right[i] * coming + tape.Right[end] * going;
        }
        return loop;
    }
}
