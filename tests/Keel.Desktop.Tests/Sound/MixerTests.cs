/*
 * Renders short effects from text, encodes them as clips and checks the samples that a mixer gives
 * out. Record makes a tape, Clip encodes it, and Mix pulls the sound on in small pieces.
 * Successive calls of Mix continue where the last one ended, so the order of mixing, setting and
 * stopping is part of each test.
 */
using Keel.Studio;
using Keel.Studio.Effects;

namespace Keel.Desktop.Tests;

public class MixerTests
{
    private readonly Mixer _mixer = new();

    [Fact]
    public void A_shot_is_heard_from_its_first_sample_to_its_last()
    {
        Tape shot = Record("shot peak=0.5\n  roar 900 time=0.2 rise=0.0001");
        ISoundVoice voice = _mixer.Start(Clip(shot), loops: false);
        // A voice is silent until its first Set. This time does not use up the clip either, as the
        // comparison below begins with the shot's first sample.
        Assert.Equal(0, Mix(0.1).Max(MathF.Abs));

        voice.Set(1, 1, -1);
        float[] heard = Mix(0.4);

        // The limiter looks ahead.
        const int late = 96;
        // The energy of the difference may be at most one percent of the shot's own energy, which
        // leaves room for the loss in encoding.
        double noise = shot.Left.Zip(heard.Skip(late), static (made, played) => Math.Pow(made - played, 2)).Sum();
        Assert.InRange(noise / shot.Left.Sum(static sample => sample * sample), 0, 0.01);
        Assert.Equal(0, heard[^1]);
    }

    [Fact]
    public void A_loop_has_no_seam_and_fades_when_it_is_stopped()
    {
        Tape hum = Record("hum loop=0.2 peak=0.5\n  tone 103 time=1.013 hold=1");
        ISoundVoice voice = _mixer.Start(Clip(hum), loops: true);
        voice.Set(1, 1.01f, -1);
        Mix(0.3);
        float[] heard = Mix(3);
        // A click at the joint would exceed the upper bound; the lower bound fails a silent loop.
        Assert.InRange(LargestStep(heard), 0.004f, 0.01f);

        voice.Stop();
        // The last sample from before the stop is put in front, so that a jump between the two
        // pieces counts too.
        Assert.InRange(LargestStep([heard[^1], .. Mix(0.2)]), 0.0001f, 0.01f);
        Assert.Equal(0, Mix(0.1).Max(MathF.Abs));
    }

    [Fact]
    public void A_sound_with_takes_is_never_the_same_twice_in_a_row()
    {
        Tape[] takes = EffectReader.Read("shot peak=0.5 takes=3\n  roar 900 time=0.02").Values.Single();
        // The takes are joined end to end in one clip, whose length is still that of a single
        // take.
        var shot = new SoundClip("shot", [.. takes.SelectMany(QuiteOkAudio.Encode)]);
        Assert.Equal(takes[0].Length / (float)Tape.Rate, shot.Length);

        string[] heard = [.. Enumerable.Range(0, 40).Select(_ => Hear())];

        Assert.Equal(3, heard.Distinct().Count());
        Assert.DoesNotContain(heard.Zip(heard.Skip(1)), static pair => pair.First == pair.Second);

        string Hear()
        {
            // With a new mixer for each hearing, the memory of the last take has to outlive the
            // mixer.
            var mixer = new Mixer();
            mixer.Start(shot, loops: false).Set(1, 1, 0);
            float[] samples = new float[Tape.Rate / 10];
            mixer.Mix(samples);
            return string.Join(' ', samples);
        }
    }

    private static Tape Record(string effect) => EffectReader.Read(effect).Values.Single().Single();

    private static SoundClip Clip(Tape tape) => new("clip", QuiteOkAudio.Encode(tape));

    private static float LargestStep(float[] samples) => samples.Zip(samples.Skip(1), static (a, b) => MathF.Abs(a - b)).Max();

    /// <summary>The left channel of what comes next, in the pieces that a device takes.</summary>
    private float[] Mix(double seconds)
    {
        var left = new List<float>();
        float[] piece = new float[256];
        // A piece of 256 values holds 128 left samples, so the result is rounded up to a multiple
        // of 128.
        while (left.Count < seconds * SoundClip.Rate)
        {
            _mixer.Mix(piece);
            left.AddRange(piece.Where(static (_, i) => i % 2 == 0));
        }
        return [.. left];
    }
}
