/*
 * Turns one line of an effect's text into sound. The constructor reads the line into fields: what
 * sounds, its pitch and its settings. Record then makes the sound once per repeat, either through
 * an instrument or through Play, and mixes it into the tape at its time. Nothing is written to the
 * fields after construction, and that must stay so: "like" puts the same layer into several
 * effects, and effects are recorded in parallel.
 */
using Keel.Studio.Instruments;
using Keel.Studio.Scores;

namespace Keel.Studio.Effects;

/// <summary>One of the sounds that make up an effect.</summary>
internal sealed class Layer
{
    /// <summary>
    /// Null when the layer is made by a Source; when it is set, _source and _to are not used.
    /// </summary>
    private readonly IInstrument? _instrument;
    private readonly Source _source;
    private readonly double _from,
        _to,
        _time,
        _rise,
        _decay,
        _hold,
        _vibrato,
        _tremolo,
        _wobble,
        _flutter,
        _every,
        _after;
    private readonly float _gain,
        _pan;
    private readonly int _times;

    /// <exception cref="FormatException">The line is wrong.</exception>
    public Layer(string[] words)
    {
        if (words.Length < 2)
            throw new FormatException("A layer says what sounds, and how high");
        var settings = new Settings(words[2..]);
        // The sources are tried first, so an instrument named like one of them could not be
        // reached.
        if (Enum.TryParse(words[0], ignoreCase: true, out _source))
        {
            // "800>200" glides from 800 to 200; a lone "440" has one part, which is both first and
            // last, so the pitch stays.
            string[] ends = words[1].Split('>');
            (_from, _to) = (ScoreReader.Number(ends[0]), ScoreReader.Number(ends[^1]));
        }
        else if (Orchestra.Instruments.TryGetValue(words[0], out _instrument))
            _from = Pitch.Hertz(Pitch.Parse(words[1]));
        else
            throw new FormatException($"There is no instrument '{words[0]}'");
        _time = Math.Clamp(settings.Take("time", 0.1), 0.002, 30);
        // Envelope divides by the rise, so it must not be zero.
        _rise = Math.Max(settings.Take("rise", 0.002), 0.0001);
        _hold = Math.Clamp(settings.Take("hold", 0), 0, 1);
        _decay = settings.Take("decay", 5);
        _vibrato = settings.Take("vibrato", 0);
        _tremolo = settings.Take("tremolo", 0);
        _wobble = settings.Take("wobble", 6);
        _flutter = settings.Take("flutter", 0);
        _times = (int)Math.Clamp(settings.Take("times", 1), 1, 200);
        // By default each repeat starts when the time of the last one is up; the release of an
        // instrument then overlaps the next.
        _every = settings.Take("every", _time);
        _gain = (float)settings.Take("gain", 0.5);
        _pan = (float)Math.Clamp(settings.Take("pan", 0), -1, 1);
        _after = Math.Clamp(settings.Take("after", 0), 0, 30);
        // Has to follow the last Take, since whatever is still left by then counts as unknown.
        settings.RefuseRest();
    }

    private enum Source
    {
        /// <summary>A sine.</summary>
        Tone,

        /// <summary>A band of noise below the pitch.</summary>
        Noise,

        /// <summary>All noise below the pitch, equally loud at any pitch: blasts, surf, machinery.</summary>
        Roar,

        /// <summary>A sawtooth: klaxons and engines.</summary>
        Buzz,

        /// <summary>Random clicks, so many a second: fire, debris, falling drops.</summary>
        Crackle,

        /// <summary>Random rising chirps around the pitch.</summary>
        Bubbles,
    }

    /// <summary>
    /// With after 0.5, three times every 0.2 and a time of 0.1, a source ends at 0.5 + 0.4 + 0.1 =
    /// 1 second.
    /// </summary>
    public double End => _after + (_times - 1) * _every + Length;

    private double Length => _time + (_instrument?.Release ?? 0);

    /// <param name="pitch">How many times as high as written.</param>
    /// <param name="gain">How many times as loud as written.</param>
    public void Record(Random random, Tape tape, float pitch, float gain)
    {
        for (int i = 0; i < _times; i++)
        {
            float[] sound = new float[Tape.Samples(Length)];
            // An instrument shapes its own notes: rise, hold, decay, vibrato, tremolo, wobble and
            // flutter act on sources only.
            if (_instrument is not null)
                _instrument.Play(_from * pitch, _time, 1, random, sound);
            else
                Play(random, sound, _from * pitch, _to * pitch);
            tape.Mix(sound, _gain * gain, _pan, Tape.Samples(_after + i * _every));
        }
    }

    private void Play(Random random, Span<float> sound, double from, double to)
    {
        // Pitch and loudness change slowly enough to be worked out once a block.
        const int Block = 32;
        double phase = 0,
            chirp = from;
        LowPass filter = new(from),
            below = new(from / 3);
        float level = 0,
            ring = 0,
            gust = 1,
            nextGust = 1;
        for (int start = 0; start < sound.Length; start += Block)
        {
            // Taken at the end of the block, which is where the loudness arrives. The glide is
            // even in musical steps: halfway from 800 to 200 it is at 400, not 500.
            double seconds = (double)(start + Block) / Tape.Rate,
                part = Math.Min(seconds / _time, 1),
                wave = Math.Sin(seconds * _wobble * Math.Tau),
                hertz = from * Math.Pow(to / from, part) * (1 + _vibrato * wave);
            // On average _flutter times a second a new loudness between 0.25 and 1.55 is drawn,
            // and gust drifts towards it. With no flutter it stays 1.
            if (random.NextDouble() < _flutter * Block / Tape.Rate)
                nextGust = 0.25f + 1.3f * random.NextSingle();
            gust += (nextGust - gust) * (float)Math.Min(_flutter * 4 * Block / Tape.Rate, 1);
            // The level moves in a straight line to its new value over the block, as a jump would
            // click. evenOut makes up for what the filter takes from low noise: at a hundredth of
            // the tape's rate it is 10 * 0.4 = 4.
            float step = ((float)(Envelope(seconds, part) * (1 - _tremolo * (0.5 + 0.5 * wave))) * gust - level) / Block,
                evenOut = (float)Math.Sqrt(Tape.Rate / hertz) * 0.4f;
            (filter, below) = (filter.MovedTo(_source == Source.Buzz ? hertz * 7 : hertz), below.MovedTo(hertz / 3));
            for (int n = start; n < Math.Min(start + Block, sound.Length); n++)
            {
                float noise = random.NextSingle() * 2 - 1,
                    value;
                // Adding up the phase, in turns from 0 to 1, keeps the wave unbroken while the
                // pitch moves.
                phase = (phase + (_source == Source.Bubbles ? chirp : hertz) / Tape.Rate) % 1;
                switch (_source)
                {
                    case Source.Noise:
                        value = filter.Next(noise);
                        // Taking away what lies below a third of the pitch leaves a band.
                        value -= below.Next(value);
                        break;
                    case Source.Roar:
                        value = filter.Next(noise) * evenOut;
                        break;
                    case Source.Buzz:
                        value = filter.Next((float)phase * 2 - 1);
                        break;
                    case Source.Crackle:
                        // Here the pitch is the number of clicks a second. The cube makes most of
                        // them faint: 0.5 becomes 0.125.
                        ring = random.NextDouble() < hertz / Tape.Rate ? MathF.Pow(random.NextSingle(), 3) : ring * 0.985f;
                        value = noise * ring;
                        break;
                    case Source.Bubbles:
                        // A new chirp waits until the last has nearly faded, and starts at phase 0
                        // so that its sine begins at silence.
                        if (ring < 0.2f && random.NextDouble() < 40.0 / Tape.Rate)
                            (ring, chirp, phase) = (0.3f + 0.7f * random.NextSingle(), hertz * (0.5 + random.NextDouble()), 0);
                        (ring, chirp) = (ring * 0.9985f, Math.Min(chirp * 1.00025, hertz * 4));
                        value = MathF.Sin((float)(phase * Math.Tau)) * ring;
                        break;
                    default:
                        value = MathF.Sin((float)(phase * Math.Tau));
                        break;
                }
                sound[n] = value * (level += step);
            }
        }
    }

    /// <summary>Rises, holds, then dies away to nothing.</summary>
    private double Envelope(double seconds, double part)
    {
        // With a hold of 1 the first branch is always taken, so nothing is divided by zero. The
        // last factor brings the end to exact silence, however small the decay.
        double dying = part <= _hold ? 0 : (part - _hold) / (1 - _hold);
        return Math.Min(seconds / _rise, 1) * Math.Exp(-_decay * dying) * (1 - dying);
    }
}
