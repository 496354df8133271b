/*
 * Turns the tree of lines that TreeReader gives into clips: a root is a clip, and its children are
 * tracks or marks. Mistakes don't stop the reading but gather in one list, which Read throws as a
 * single exception, so placeholder values put in after a mistake never reach a caller.
 */
using System.Globalization;

namespace Keel;

/// <summary>Reads a file of clips; <see cref="ClipSet"/> shows how one is written.</summary>
internal sealed class ClipReader(StyleSheet style)
{
    private readonly List<ContentProblem> _problems = [];

    /// <exception cref="InvalidDataException">Something in the file is wrong.</exception>
    public static ClipSet Read(ContentFile file, StyleSheet style)
    {
        var reader = new ClipReader(style);
        TreeFile tree = TreeReader.Read(file, reader._problems);
        // Select is lazy: the clips are read while the ClipSet's constructor walks them, so the
        // problems can only be counted afterwards.
        var set = new ClipSet(tree.Roots.Select(reader.ReadClip));
        return reader._problems.Count == 0 ? set : throw new InvalidDataException(string.Join("; ", reader._problems));
    }

    private Clip ReadClip(TreeLine line)
    {
        float length = 0;
        bool loops = false;
        foreach (Setting setting in line.Settings)
        {
            if (setting.Name == "loops")
                loops = true;
            else if (setting.Name == "length" && Number(setting.Value) is { } seconds)
                length = seconds;
            else
                Report(setting, "a clip has length=SECONDS, and the word loops if it does");
        }
        TreeLine[] marked = [.. line.Children.Where(IsMarks)];
        ClipTrack[] tracks = [.. line.Children.Except(marked).SelectMany(ReadTracks)];
        // Animator walks the marks forwards and stops at the first that isn't due, so they must be
        // sorted.
        ClipMark[] marks = [.. marked.SelectMany(static m => m.Settings).Select(ReadMark).OrderBy(static m => m.At)];
        // Without a length above zero the clip lasts until its latest key or mark: keys up to 0.4
        // and a mark at 0.6 give 0.6. The appended 0 keeps Max from throwing on an empty clip.
        if (length <= 0)
            length = tracks.SelectMany(static t => t.Times).Concat(marks.Select(static m => m.At)).Append(0).Max();
        return new Clip(line.Name, length, loops, tracks, marks);
    }

    private static bool IsMarks(TreeLine line) => line.Name == "marks";

    private ClipMark ReadMark(Setting setting)
    {
        float? at = Number(setting.Value);
        if (at == null)
            Report(setting, "a mark is METHOD=SECONDS");
        return new ClipMark(at ?? 0, setting.Name);
    }

    private IEnumerable<ClipTrack> ReadTracks(TreeLine line)
    {
        Ease ease = Ease.Linear;
        // The ease is read first, so that it holds for the whole line wherever it is written.
        foreach (Setting setting in line.Settings)
            if (setting.Name == "ease" && !Enum.TryParse(setting.Value, ignoreCase: true, out ease))
                Report(setting, $"there is no ease '{setting.Value}'");
        foreach (Setting setting in line.Settings)
        {
            if (setting.Name == "ease")
                continue;
            if (ReadTrack(line.Name, setting, ease) is { } track)
                yield return track;
            else
                Report(setting, $"{setting.Name} needs SECONDS:VALUE, several separated by semicolons");
        }
    }

    private ClipTrack? ReadTrack(string path, Setting setting, Ease ease)
    {
        // Style values are put in before the split, so one may hold several keys.
        string[] keys = Substitution.Replace(setting.Value, '$', style.Find, out string? unknown).Split(';');
        var times = new float[keys.Length];
        var values = new string[keys.Length];
        for (int i = 0; i < keys.Length; i++)
        {
            int colon = keys[i].IndexOf(':');
            // Times may repeat but not fall, as Channel's search needs. Only the first colon
            // divides, so a value may contain more.
            if (colon < 0 || Number(keys[i][..colon]) is not { } time || (i > 0 && time < times[i - 1]))
                return null;
            (times[i], values[i]) = (time, TreeReader.Unquote(keys[i].AsSpan(colon + 1)));
        }
        return unknown == null ? new ClipTrack(path, setting.Name, times, values, ease, setting.Place) : null;
    }

    private void Report(Setting setting, string text) => _problems.Add(new ContentProblem(setting.Place.File, setting.Place.Line, text));

    private static float? Number(string text) =>
        float.TryParse(text, NumberStyles.Float, CultureInfo.InvariantCulture, out float number) ? number : null;
}
