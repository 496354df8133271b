/*
 * Turns the samples into filtered power for each tenth of a second, joins these steps into
 * overlapping blocks, and averages the blocks that are loud enough. Powers runs each channel
 * through two Filters in a row, and Of adds the channels and drops the quiet blocks. Averages are
 * taken of powers, and only the results are turned into decibels by InUnits.
 */
namespace Ostrel.Tours;

/// <summary>How loud people find a recording, in LUFS, as ITU-R BS.1770 measures it: ears hear deep tones less than high ones.</summary>
internal static class Loudness
{
    private const int Step = Recording.Rate / 10,
        Block = 4 * Step;

    /// <summary>Of the whole, without its pauses, and of the loudest 0.4 seconds.</summary>
    public static (double Whole, double Loudest) Of(Recording recording)
    {
        double[] steps = [.. Enumerable.Range(0, 2).Select(channel => Powers(recording.Samples, channel)).Aggregate(Add)];
        // Each block starts one step after the last: five steps give two blocks, and fewer than
        // four give none, which ends in -100 for both results.
        double[] blocks = [.. Enumerable.Range(0, Math.Max(steps.Length - 3, 0)).Select(i => steps[i..(i + 4)].Sum() / Block)];
        double[] heard = Above(blocks, -70);
        // The second limit lies 10 units below the average of what passed the first. The loudest
        // block is never below that average, so something is left to average.
        return heard.Length == 0 ? (-100, -100) : (InUnits(Above(heard, InUnits(heard.Average()) - 10).Average()), InUnits(heard.Max()));

        static IEnumerable<double> Add(IEnumerable<double> left, IEnumerable<double> right) => left.Zip(right, static (l, r) => l + r);
    }

    private static double[] Above(double[] blocks, double units) => Array.FindAll(blocks, block => InUnits(block) > units);

    /// <summary>
    /// The floor keeps silence from becoming minus infinity: a power of 0 gives about -120.7, and 1
    /// gives -0.691.
    /// </summary>
    private static double InUnits(double power) => -0.691 + 10 * Math.Log10(Math.Max(power, 1e-12));

    /// <summary>
    /// Yields sums of squares, not means; Of divides by the block length. An unfinished step at the
    /// end is dropped.
    /// </summary>
    private static IEnumerable<double> Powers(float[] samples, int channel)
    {
        // The head lifts the high tones, and deep ones are hardly heard.
        Filter shelf = Filter.Shelf(1682, 4, 0.7072),
            cut = Filter.Cut(38.1, 0.5003);
        double sum = 0;
        for (int i = channel, n = 1; i < samples.Length; i += 2, n++)
        {
            double heard = cut.Next(shelf.Next(samples[i]));
            sum += heard * heard;
            if (n % Step != 0)
                continue;
            yield return sum;
            sum = 0;
        }
    }

    /// <summary>
    /// Keeps the last two inputs and outputs, so each channel needs its own filters and must pass
    /// its samples in order.
    /// </summary>
    private sealed class Filter(double b0, double b1, double b2, double a0, double a1, double a2)
    {
        private double _x1,
            _x2,
            _y1,
            _y2;

        /// <summary>
        /// Deep tones pass unchanged and high ones gain the given decibels: 4 multiplies them by
        /// about 1.58.
        /// </summary>
        public static Filter Shelf(double hertz, double decibels, double quality)
        {
            double k = Math.Tan(Math.PI * hertz / Recording.Rate),
                high = Math.Pow(10, decibels / 20),
                middle = Math.Sqrt(high);
            return new Filter(
                high + middle * k / quality + k * k,
                2 * (k * k - high),
                high - middle * k / quality + k * k,
                1 + k / quality + k * k,
                2 * (k * k - 1),
                1 - k / quality + k * k
            );
        }

        /// <summary>
        /// The first three factors add up to zero, so a constant input fades away.
        /// </summary>
        public static Filter Cut(double hertz, double quality)
        {
            double k = Math.Tan(Math.PI * hertz / Recording.Rate),
                a0 = 1 + k / quality + k * k;
            return new Filter(a0, -2 * a0, a0, a0, 2 * (k * k - 1), 1 - k / quality + k * k);
        }

        public double Next(double x)
        {
            // Dividing by a0 here lets Shelf and Cut pass their factors unscaled.
            double y = (b0 * x + b1 * _x1 + b2 * _x2 - a1 * _y1 - a2 * _y2) / a0;
            _x2 = _x1;
            _x1 = x;
            _y2 = _y1;
            _y1 = y;
            return y;
        }
    }
}
