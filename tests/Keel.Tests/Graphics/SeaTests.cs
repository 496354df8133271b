/*
 * Tests the sea from its Fourier transform up to the colours of daylight. The transform is
 * compared with a directly computed sum, floating heights with the displaced surface, and wave
 * travel with the wind by matching two moments of one field. The daylight test needs no engine
 * state.
 */
using System.Numerics;

namespace Keel.Tests.Graphics;

public sealed class SeaTests : IDisposable
{
    private readonly Engine _engine = new();

    public void Dispose() => _engine.Dispose();

    [Fact]
    public void The_transform_gives_what_the_plain_sum_gives()
    {
        const int size = 8;
        var random = new Random(1);
        var input = new Vector2[size * size];
        for (int i = 0; i < input.Length; i++)
            input[i] = new Vector2(random.NextSingle() - 0.5f, random.NextSingle() - 0.5f);
        // The buffers are twice as long as the input, which goes into the second half. The result
        // is read from there too: for 64 values, from index 64 on.
        var single = new Vector2[input.Length * 2];
        var pairs = new Vector4[input.Length * 2];
        for (int i = 0; i < input.Length; i++)
        {
            single[input.Length + i] = input[i];
            // A Vector4 carries two complex numbers. The second is the first with its parts
            // swapped; only the first is compared below.
            pairs[input.Length + i] = new Vector4(input[i], input[i].Y, input[i].X);
        }
        var fourier = new FourierCPU(size);
        Assert.Equal(1, fourier.PeformFFT(0, single));
        Assert.Equal(1, fourier.PeformFFT(0, pairs));

        for (int y = 0; y < size; y++)
        for (int x = 0; x < size; x++)
        {
            Vector2 sum = Vector2.Zero;
            // The definition of the two-dimensional transform, with a positive angle and no
            // scaling: i % size is the column, i / size the row.
            for (int i = 0; i < input.Length; i++)
            {
                (float sin, float cos) = MathF.SinCos(MathF.Tau * (x * (i % size) + y * (i / size)) / size);
                sum += new Vector2(input[i].X * cos - input[i].Y * sin, input[i].X * sin + input[i].Y * cos);
            }
            int at = input.Length + y * size + x;
            Assert.True(Vector2.Distance(sum, single[at]) < 1e-4f);
            Assert.True(Vector2.Distance(sum, new Vector2(pairs[at].X, pairs[at].Y)) < 1e-4f);
        }
    }

    [Theory]
    [InlineData(4)]
    [InlineData(12)]
    public void Things_float_where_the_water_is_drawn(float wind)
    {
        Sea sea = new Node("sea").Add<Sea>(s => s.WindSpeed = wind);
        _engine.Play(0.5);
        double highest = 0;
        for (int i = 0; i < 200; i++)
        {
            // The renderer moves a point at rest by what the bands say.
            var rest = new Vector2(i * 7.3f - 500, i * 3.1f);
            Vector3 moved = Vector3.Zero;
            for (int band = 0; band < WaveField.Shaping; band++)
                moved += sea.Field.All[band].Sample(rest * sea.MetresPerUnit);
            // Waves push points sideways as well as up, so the height is asked for where the point
            // ends up, not where it rested. The field works in metres, hence the conversion both
            // ways.
            Vector3 drawn = new Vector3(rest.X, 0, rest.Y) + moved / sea.MetresPerUnit;
            Assert.Equal(drawn.Y, sea.HeightAt(drawn), 0.03f);
            highest = Math.Max(highest, drawn.Y);
        }
        // The lower bound keeps a sea without waves from passing the comparison.
        Assert.InRange(highest, 0.05, 1.5);

        sea.IsFlat = true;
        Assert.Equal(0, sea.HeightAt(new Vector3(3, 0, 5)));
    }

    [Fact]
    public void Waves_run_with_the_wind()
    {
        // The spectrum's waves at a time and shortly after: the best match lies downwind.
        var field = new WaveField(windSpeed: 8, windYaw: 90, swell: 0, amplitude: 1);
        float[] Row(double time)
        {
            field.MoveTo(time, 1);
            // Copied into an array because the next call moves the same field to another time.
            return [.. Enumerable.Range(0, 400).Select(x => field.HeightAt(new Vector2(x, 0)))];
        }
        float[] before = Row(10),
            after = Row(10.5);
        // The range 20 to 379 leaves room for shifts from -20 to 20 within the 400 samples.
        float Match(int shift) => Enumerable.Range(20, 360).Sum(x => before[x] * after[x + shift]);
        // The crests moved 2 to 10 towards +X in half a second, the way a yaw of 90 points.
        Assert.InRange(Enumerable.Range(-20, 41).MaxBy(Match), 2, 10);
    }

    [Fact]
    public void A_low_sun_is_red_and_a_high_sky_blue()
    {
        Daylight noon = new(new Vector3(0, 1, 0.3f), 1),
            evening = new(new Vector3(1, 0.05f, 0), 1),
            night = new(new Vector3(0, -1, 0.3f), 1);
        Assert.True(noon.Ambient.Z > noon.Ambient.X * 1.5f);
        Assert.True(evening.Direct.X > evening.Direct.Z * 3);
        // With the sun below the horizon the light must still come from above.
        Assert.True(night.IsNight && night.Source.Y > 0 && night.Ambient.Y < noon.Ambient.Y / 2);
    }
}
