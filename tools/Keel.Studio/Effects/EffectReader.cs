using Keel.Studio.Scores;

namespace Keel.Studio.Effects;

/// <summary>
/// Reads and makes short sounds. Each has a name and, indented below it, the layers that sound together:
/// <c>tone HERTZ[&gt;HERTZ]</c>, <c>noise HERTZ[&gt;HERTZ]</c> or a note of an instrument, <c>bell C5</c>, with <c>time</c>,
/// <c>gain</c>, <c>after</c> and <c>pan</c>.
/// </summary>
public static class EffectReader
{
    /// <summary>The names of all sounds of a text.</summary>
    public static IEnumerable<string> Names(string text) =>
        text.Split('\n')
            .Where(static line => line.Length > 0 && !char.IsWhiteSpace(line[0]))
            .SelectMany(static line => Words(line).Take(1));

    /// <exception cref="SoundTextException">A line is wrong.</exception>
    public static Dictionary<string, Tape> Read(string text)
    {
        var layers = new Dictionary<string, List<Layer>>();
        List<Layer>? effect = null;
        int number = 0;
        foreach (string line in text.Split('\n'))
        {
            number++;
            string[] words = Words(line);
            if (words.Length == 0)
                continue;
            try
            {
                if (!char.IsWhiteSpace(line[0]))
                    layers.Add(words[0], effect = []);
                else
                    (effect ?? throw new FormatException("A layer belongs below the name of its sound")).Add(Layer.Read(words));
            }
            catch (Exception e) when (e is FormatException or ArgumentException)
            {
                throw new SoundTextException(number, e.Message);
            }
        }
        return layers.ToDictionary(static l => l.Key, static l => Record(l.Value));
    }

    private static string[] Words(string line) => line.Split("//")[0].Split((char[]?)null, StringSplitOptions.RemoveEmptyEntries);

    private static Tape Record(List<Layer> layers)
    {
        var tape = new Tape(Tape.Samples(layers.Max(static l => l.End)));
        var random = new Random(1);
        foreach (Layer layer in layers)
        {
            var sound = new float[Tape.Samples(layer.End - layer.After)];
            layer.Play(random, sound);
            tape.Mix(sound, layer.Gain, layer.Pan, Tape.Samples(layer.After));
        }
        return tape;
    }
}
