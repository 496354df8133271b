namespace Keel;

/// <summary>
/// Motions of several nodes by name, from a file <c>*.clips</c>. A top line is a clip with its length; each line below
/// moves settings of one node, or lists methods with their times.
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

    internal ClipSet(IEnumerable<Clip> clips)
    {
        foreach (Clip clip in clips)
            _clips[clip.Name] = clip;
    }

    public IEnumerable<string> Names => _clips.Keys;

    internal Clip? Find(string name) => _clips.GetValueOrDefault(name);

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
            foreach (string name in track.Path.Split('/'))
                node = node?.Children.Find(c => c.Name == name);
        if (node == null)
            return $"{at.Name} has no node '{track.Path}'";

        Type? type = ClipChannel.NodeSettingType(track.Setting);
        foreach (ComponentPlan component in node.Components)
            type ??= component.Class.Find(track.Setting)?.Type;
        if (type == null)
            return $"{track.Path} has no setting '{track.Setting}'";
        return Array.Find(track.Values, v => ValueReader.ReadPlain(type, v) == null) is { } misfit
            ? $"'{misfit}' does not fit {track.Setting}"
            : null;
    }
}

/// <param name="Marks">In the order of their times.</param>
internal sealed record Clip(string Name, float Length, bool Loops, ClipTrack[] Tracks, ClipMark[] Marks);

internal readonly record struct ClipMark(float At, string Method);

/// <summary>One setting of one node and its values over time, as written.</summary>
internal sealed record ClipTrack(string Path, string Setting, float[] Times, string[] Values, Ease Ease, Place Place);
