namespace Keel;

/// <summary>A place in a text file, for messages.</summary>
internal readonly record struct Place(string File, int Line);

/// <summary>A setting as written: <c>name=value</c>, or a bare word for a switch that is on.</summary>
internal readonly record struct Setting(string Name, string Value, Place Place);

/// <summary>The word or words that make a component, with its settings.</summary>
internal sealed class TreePart(string className, Place place)
{
    public string ClassName { get; } = className;

    public Place Place { get; } = place;

    public List<Setting> Settings { get; } = [];
}

/// <summary>One node as written.</summary>
internal sealed class TreeLine(string name, Place place)
{
    public string Name { get; } = name;

    public Place Place { get; } = place;

    /// <summary>The template or component class that the line names after the node's name, or null.</summary>
    public string? Kind { get; set; }

    public List<Setting> Settings { get; } = [];

    public List<TreePart> Parts { get; } = [];

    public List<TreeLine> Children { get; } = [];
}

/// <summary>A tree file as written: nothing in it is bound to classes or other files yet.</summary>
internal sealed class TreeFile(ContentFile source)
{
    public ContentFile Source { get; } = source;

    /// <summary>Parameters with their defaults. One whose default is null must be set.</summary>
    public Dictionary<string, string?> Parameters { get; } = new(StringComparer.OrdinalIgnoreCase);

    public List<TreeLine> Roots { get; } = [];
}
