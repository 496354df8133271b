using System.Reflection;

namespace Ostrel.Content.Names;

/// <summary>What the compiler left of the projects below src, in the configuration in which this tool was compiled.</summary>
public static class CompiledProjects
{
    private static readonly string s_configuration = typeof(CompiledProjects)
        .Assembly.GetCustomAttribute<AssemblyConfigurationAttribute>()!
        .Configuration;

    /// <summary>The compiled code of each project; the folders of old builds may hold several.</summary>
    public static string[] Programs(string root) =>
        [
            .. Projects(root)
                .Select(project => (Name: Path.GetFileName(project), Folder: Path.Combine(project, "obj", s_configuration)))
                .Where(output => Directory.Exists(output.Folder))
                .SelectMany(output => Directory.GetFiles(output.Folder, $"{output.Name}.dll", SearchOption.AllDirectories)),
        ];

    /// <summary>The names of the projects that were not compiled yet.</summary>
    public static string[] Missing(string root)
    {
        HashSet<string?> compiled = [.. Programs(root).Select(Path.GetFileNameWithoutExtension)];
        return [.. Projects(root).Select(project => Path.GetFileName(project)).Where(project => !compiled.Contains(project))];
    }

    /// <summary>The names that the code uses, see tools/Ostrel.Checks.</summary>
    public static string[] NameLists(string root) =>
        [
            .. Projects(root)
                .Select(project => $"{project}/obj/generated/{s_configuration}/Ostrel.Checks/Ostrel.Checks.NameCheck/Names.g.cs")
                .Where(File.Exists),
        ];

    private static string[] Projects(string root) => Directory.GetDirectories(Path.Combine(root, "src"));
}
