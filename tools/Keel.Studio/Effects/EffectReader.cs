using Keel.Studio.Scores;

namespace Keel.Studio.Effects;

/// <summary>
/// Reads and makes short sounds. Each has a name and, indented below it, the layers that sound together; docs/effects.md lists
/// their settings.
/// </summary>
public static class EffectReader
{
    /// <summary>The names of all sounds of a text.</summary>
    public static IEnumerable<string> Names(string text) =>
        text.Split('\n')
            .Where(static line => line.Length > 0 && !char.IsWhiteSpace(line[0]))
            .SelectMany(static line => Words(line).Take(1));

    /// <summary>The takes of each sound by its name.</summary>
    /// <exception cref="SoundTextException">A line is wrong.</exception>
    public static Dictionary<string, Tape[]> Read(string text)
    {
        var effects = new Dictionary<string, SoundEffect>();
        SoundEffect? effect = null;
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
                    effects.Add(words[0], effect = new SoundEffect(words[1..]));
                else if (effect is null)
                    throw new FormatException("A layer belongs below the name of its sound");
                else if (words is ["like", var other])
                    effect.Layers.AddRange([
                        .. (effects.GetValueOrDefault(other) ?? throw new FormatException($"There is no sound '{other}' above")).Layers,
                    ]);
                else
                    effect.Layers.Add(new Layer(words));
            }
            catch (Exception e) when (e is FormatException or ArgumentException)
            {
                throw new SoundTextException(number, e.Message);
            }
        }
        return effects
            .AsParallel()
            .Select(static e => (e.Key, Takes: e.Value.Record()))
            .ToDictionary(static e => e.Key, static e => e.Takes);
    }

    private static string[] Words(string line) => line.Split("//")[0].Split((char[]?)null, StringSplitOptions.RemoveEmptyEntries);
}
