/*
 * Checks the path from written score or effect to audible samples, without a sound device. A
 * recorded tune is encoded, then decoded both by raylib and by the engine's own reader, and
 * measured against the tape. The other tests load the limiter far beyond full scale and feed
 * faulty scores to the parser.
 */
using Keel.Studio;
using Keel.Studio.Effects;
using Keel.Studio.Scores;
using Raylib_cs;

namespace Keel.Desktop.Tests;

public unsafe class StudioTests
{
    [Fact]
    public void A_score_is_heard_as_it_was_played()
    {
        Tape tape = Performance.Record(
            ScoreReader.Read(
                """
                tempo 120
                beats 2
                voice horn horn pan=-1 hall=0
                part only
                chords Am
                horn A4:2
                play only only
                """
            )
        );
        byte[] file = QuiteOkAudio.Encode(tape);
        Assert.Equal(tape.Length / (float)Tape.Rate, new SoundClip("tune", file).Length, 0.001f);

        Wave wave = Raylib.LoadWaveFromMemory(".qoa", file);
        Assert.Equal((uint)tape.Length, wave.SampleCount);
        // The span looks into raylib's own memory, so it must not be read after UnloadWave below.
        // Left and right samples alternate in it.
        var heard = new ReadOnlySpan<short>(wave.Data, tape.Length * 2);
        var reader = new QoaReader(file);
        short[] slice = new short[QoaPredictor.SliceLength * 2];
        // Read returns the number of sample pairs, hence the doubling, and ends the loop with 0.
        // Both decoders must agree to the bit.
        for (int at = 0; reader.Read(slice) is > 0 and var count; at += count)
            Assert.Equal(heard.Slice(at * 2, count * 2), slice.AsSpan(0, count * 2));
        double noise = 0,
            sound = 0,
            right = 0;
        int turns = 0,
            second = Tape.Rate / 2;
        for (int i = 0; i < tape.Length; i++)
        {
            float left = heard[2 * i] / 32768f;
            noise += Math.Pow(left - tape.Left[i], 2);
            sound += tape.Left[i] * tape.Left[i];
            right += tape.Right[i] * tape.Right[i];
            // A step from below zero to zero or above happens once per wave. The window runs from
            // a quarter to three quarters of a second, inside the first note, so 440 Hz gives
            // about 220 turns. Its lower bound also keeps i - 1 from going below zero.
            if (i > second / 2 && i <= second * 3 / 2 && tape.Left[i] >= 0 && tape.Left[i - 1] < 0)
                turns++;
        }
        Raylib.UnloadWave(wave);
        Assert.InRange(noise / sound, 0, 0.001);
        Assert.InRange(right / sound, 0, 0.001);
        Assert.InRange(turns, 215, 225); // half a second of 440 Hz
    }

    [Fact]
    public void Twenty_guns_at_once_do_not_clip_and_a_quiet_sound_is_left_alone()
    {
        Tape gun = EffectReader.Read("gun drive=5 peak=0.95\n  roar 5200>380 time=0.3\n  tone 105>30 time=0.8")["gun"][0];
        float[] mix = new float[Tape.Rate * 2 * 6];
        for (int shot = 0; shot < 20; shot++)
        for (int i = 0; i < gun.Length; i++)
            mix[(i + shot * 31) * 2] += gun.Left[i];
        // The sixth second becomes a steady quiet tone on both channels; by its last sample the
        // limiter must have let go again.
        mix.AsSpan(Tape.Rate * 2 * 5).Fill(0.3f);
        Assert.True(mix.Max() > 5);

        new Limiter().Process(mix);

        // The lower bound catches a limiter that turns the guns down too far.
        Assert.InRange(mix.Max(MathF.Abs), 0.8f, 1);
        Assert.Equal(0.3f, mix[^1], 0.005f);
    }

    [Theory]
    [InlineData("voice horn trumpet", "instrument 'trumpet'")]
    [InlineData("horn A4", "voice 'horn'")]
    [InlineData("voice horn horn\npart a\nchords C\nhorn A4:3", "has 3 beats, not 4")]
    [InlineData("part a\nchords C | Hm", "'Hm'")]
    [InlineData("play b", "part 'b'")]
    public void A_mistake_is_told_with_its_line(string score, string told)
    {
        SoundTextException e = Assert.Throws<SoundTextException>(() => ScoreReader.Read(score));
        // Each score has its mistake in its last line, so the number of lines is the line to be
        // reported, counted from 1.
        Assert.Equal(score.Split('\n').Length, e.Line);
        Assert.Contains(told, e.Message);
    }
}
