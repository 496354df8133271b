using System.Text;

namespace Keel.Desktop;

/// <summary>
/// Builds programs from content/shaders, which travel inside this assembly. A line <c>#include "NAME"</c> puts in
/// lib/NAME.glsl; the quality level and the given switches come in as definitions.
/// </summary>
internal sealed class ShaderLibrary(EngineLog log) : IDisposable
{
    private readonly Dictionary<(string Name, string Switches, bool IsUnderWater), ShaderProgram> _programs = [];

    /// <summary>Programs are built for one level; another level builds them anew.</summary>
    public QualityLevel Quality { get; private set; }

    /// <summary>Programs for a camera under water see by other rules.</summary>
    public bool IsUnderWater { get; set; }

    public void SetQuality(QualityLevel quality)
    {
        if (quality == Quality)
            return;
        Dispose();
        Quality = quality;
    }

    /// <param name="switches">Names to define, parted by blanks.</param>
    public ShaderProgram Get(string name, string switches = "")
    {
        if (_programs.TryGetValue((name, switches, IsUnderWater), out ShaderProgram? program))
            return program;
        program = Build(name, switches);
        _programs[(name, switches, IsUnderWater)] = program;
        return program;
    }

    public void Dispose()
    {
        foreach (ShaderProgram program in _programs.Values.Distinct())
            program.Dispose();
        _programs.Clear();
    }

    /// <summary>A material may name a shader that doesn't exist or is broken: it is then drawn as a plain lit surface.</summary>
    private ShaderProgram Build(string name, string switches)
    {
        try
        {
            return new ShaderProgram(name, Source(name + ".vert", switches), Source(name + ".frag", switches));
        }
        catch (Exception e) when (name != "lit" && e is FileNotFoundException or InvalidOperationException)
        {
            log.Error(e.Message);
            return Get("lit", switches);
        }
    }

    private string Source(string file, string switches)
    {
        var text = new StringBuilder("#version 330 core\n");
        text.Append("#define QUALITY ").Append((int)Quality).Append('\n');
        if (IsUnderWater)
            text.Append("#define UNDERWATER\n");
        foreach (string name in switches.Split(' ', StringSplitOptions.RemoveEmptyEntries))
            text.Append("#define ").Append(name).Append('\n');
        Append(text, file);
        return text.ToString();
    }

    private static void Append(StringBuilder text, string file)
    {
        using Stream stream =
            typeof(ShaderLibrary).Assembly.GetManifestResourceStream("shaders/" + file)
            ?? throw new FileNotFoundException($"There is no shader {file}");
        using var reader = new StreamReader(stream);
        while (reader.ReadLine() is { } line)
        {
            if (line.StartsWith("#include "))
                Append(text, $"lib/{line[9..].Trim(' ', '"')}.glsl");
            else
                text.Append(line).Append('\n');
        }
    }
}
