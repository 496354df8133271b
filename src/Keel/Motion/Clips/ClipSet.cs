using System.Globalization;

namespace Keel;

/// <summary>
/// Motions of several nodes by name, from a file <c>*.clips</c>. A top line is a clip with its length; each line below
/// moves settings of one node, or tells which methods are called when.
/// </summary>
/// <example><code>
/// Open length=1.2
///   Lid at=0:0,0;0.4:0,120 ease=outBack
///   Glow alpha=0.3:0;0.6:1
///   marks OnOpened=0.6
/// </code></example>
public sealed class ClipSet
{
    private readonly Dictionary<string, Clip> _clips = new(StringComparer.OrdinalIgnoreCase);

    public IEnumerable<string> Names => _clips.Keys;

    internal Clip? Find(string name) => _clips.GetValueOrDefault(name);

    /// <exception cref="InvalidDataException">Something in the file is wrong.</exception>
    internal static ClipSet Read(ContentFile file, StyleSheet style)
    {
        var problems = new List<ContentProblem>();
        TreeFile tree = TreeReader.Read(file, problems);
        var set = new ClipSet();
        foreach (TreeLine line in tree.Roots) set._clips[line.Name] = ReadClip(line, style, problems);
        return problems.Count == 0 ? set : throw new InvalidDataException(string.Join("; ", problems));
    }

    /// <summary>What doesn't fit the nodes that the clips are to move.</summary>
    internal IEnumerable<string> Check(NodePlan at) =>
        from clip in _clips.Values
        from track in clip.Tracks
        let problem = Check(track, at)
        where problem != null
        select $"{track.Place.File}:{track.Place.Line}: {problem}";

    private static string? Check(ClipTrack track, NodePlan at)
    {
        NodePlan? node = at;
        if (track.Path != ".")
            foreach (string name in track.Path.Split('/')) node = node?.Children.Find(c => c.Name == name);
        if (node == null) return $"{at.Name} has no node '{track.Path}'";

        Type? type = ClipChannel.NodeSettingType(track.Setting);
        foreach (ComponentPlan component in node.Components) type ??= component.Class.Find(track.Setting)?.Type;
        if (type == null) return $"{track.Path} has no setting '{track.Setting}'";
        return Array.Find(track.Values, v => ValueReader.ReadPlain(type, v) == null) is { } misfit
            ? $"'{misfit}' does not fit {track.Setting}"
            : null;
    }

    private static Clip ReadClip(TreeLine line, StyleSheet style, List<ContentProblem> problems)
    {
        var clip = new Clip(line.Name) { Loops = line.Settings.Exists(static s => s.Name == "loops") };
        foreach (Setting setting in line.Settings)
        {
            if (setting.Name == "loops") continue;
            if (setting.Name == "length" && Number(setting.Value) is { } length) clip.Length = length;
            else Report(setting.Place, $"a clip has length=SECONDS and may have the word loops, not '{setting.Name}={setting.Value}'");
        }
        foreach (TreeLine track in line.Children)
        {
            Ease ease = Ease.Linear;
            foreach (Setting setting in track.Settings)
            {
                if (track.Name == "marks")
                {
                    if (Number(setting.Value) is { } at) clip.Marks.Add(new ClipMark(at, setting.Name));
                    else Report(setting.Place, "a mark is METHOD=SECONDS");
                }
                else if (setting.Name == "ease")
                {
                    if (!Enum.TryParse(setting.Value, ignoreCase: true, out ease)) Report(setting.Place, $"there is no ease '{setting.Value}'");
                }
                else if (ReadTrack(track.Name, setting, style) is { } read)
                {
                    clip.Tracks.Add(read);
                }
                else
                {
                    Report(setting.Place, $"{setting.Name} needs SECONDS:VALUE, several separated by semicolons");
                }
            }
            foreach (ClipTrack read in clip.Tracks)
                if (read.Place == track.Place) read.Ease = ease;
        }
        if (clip.Length <= 0) clip.Length = clip.Tracks.SelectMany(static t => t.Times).Concat(clip.Marks.Select(static m => m.At)).DefaultIfEmpty(0).Max();
        clip.Marks.Sort(static (a, b) => a.At.CompareTo(b.At));
        return clip;

        void Report(Place place, string text) => problems.Add(new ContentProblem(place.File, place.Line, text));
    }

    private static ClipTrack? ReadTrack(string path, Setting setting, StyleSheet style)
    {
        string[] keys = Substitution.Replace(setting.Value, '$', style.Find, out string? unknown).Split(';');
        var times = new float[keys.Length];
        var values = new string[keys.Length];
        for (int i = 0; i < keys.Length; i++)
        {
            int colon = keys[i].IndexOf(':');
            if (colon < 0 || Number(keys[i][..colon]) is not { } time || (i > 0 && time < times[i - 1])) return null;
            (times[i], values[i]) = (time, TreeReader.Unquote(keys[i].AsSpan(colon + 1)));
        }
        return unknown == null ? new ClipTrack(path, setting.Name, times, values, setting.Place) : null;
    }

    private static float? Number(string text) => float.TryParse(text, NumberStyles.Float, CultureInfo.InvariantCulture, out float n) ? n : null;
}

internal sealed class Clip(string name)
{
    public string Name { get; } = name;

    public float Length { get; set; }

    public bool Loops { get; init; }

    public List<ClipTrack> Tracks { get; } = [];

    /// <summary>In the order of their times.</summary>
    public List<ClipMark> Marks { get; } = [];
}

internal readonly record struct ClipMark(float At, string Method);

/// <summary>One setting of one node and its values over time, as written.</summary>
internal sealed class ClipTrack(string path, string setting, float[] times, string[] values, Place place)
{
    public string Path { get; } = path;

    public string Setting { get; } = setting;

    public float[] Times { get; } = times;

    public string[] Values { get; } = values;

    public Place Place { get; } = place;

    public Ease Ease { get; set; }
}
