using System.Reflection;
using System.Security.Cryptography;
using System.Text;

namespace Ostrel.Content;

/// <summary>Runs the steps of the content build and keeps a stamp of each one's inputs, so that unchanged content costs nothing.</summary>
public sealed class ContentBuild(string root, string output)
{
    /// <summary>The versions of the compiler and of the game's code behind it: when they change, everything is built again.</summary>
    private static readonly Guid[] s_code =
    [
        .. typeof(ContentBuild)
            .Assembly.GetReferencedAssemblies()
            .Where(name =>
                name.Name!.StartsWith("Ostrel.", StringComparison.Ordinal) || name.Name.StartsWith("Orvanta.", StringComparison.Ordinal)
            )
            .Select(name => Assembly.Load(name).ManifestModule.ModuleVersionId),
        typeof(ContentBuild).Module.ModuleVersionId,
    ];

    public string Root { get; } = root;

    public string Output { get; } = output;

    /// <summary>The key that encrypts the database; empty leaves it open.</summary>
    public string DatabaseKey { get; init; } = "";

    public Report Report { get; } = new();

    /// <summary>The folder above the current one that holds the solution.</summary>
    public static string FindRoot()
    {
        for (string? folder = AppContext.BaseDirectory; folder is not null; folder = Path.GetDirectoryName(folder))
        {
            if (File.Exists(Path.Combine(folder, "Ostrel.slnx")))
                return folder;
        }

        throw new DirectoryNotFoundException("Ostrel.slnx is in no folder above the program");
    }

    /// <summary>True when all content is in order. A step that fails leaves its earlier outputs as they were.</summary>
    public bool Run(IEnumerable<IContentStep> steps)
    {
        Directory.CreateDirectory(Output);
        foreach (IContentStep step in steps)
            RunWhenChanged(step);
        return !Report.Failed;
    }

    private void RunWhenChanged(IContentStep step)
    {
        string stamp = Path.Combine(Output, $".{step.Name}.stamp");
        string print = Fingerprint(step);
        if (File.Exists(stamp) && File.ReadAllText(stamp) == print && step.Outputs.All(o => File.Exists(Path.Combine(Output, o))))
            return;

        int errors = Report.Errors.Count;
        string work = Directory.CreateTempSubdirectory("ostrel-content-").FullName;
        try
        {
            step.Run(this, work);
            if (Report.Errors.Count > errors)
                return;
            foreach (string file in step.Outputs)
                Replace(Path.Combine(work, file), Path.Combine(Output, file));
            File.WriteAllText(stamp, print);
        }
        catch (ContentException e)
        {
            Report.Error(e.At, e.Message);
        }
        finally
        {
            Directory.Delete(work, recursive: true);
        }
    }

    /// <summary>The new file appears whole: it is copied beside the old one and then takes its name.</summary>
    private static void Replace(string source, string target)
    {
        Directory.CreateDirectory(Path.GetDirectoryName(target)!);
        File.Copy(source, target + ".new", overwrite: true);
        File.Move(target + ".new", target, overwrite: true);
    }

    private string Fingerprint(IContentStep step)
    {
        using var hash = IncrementalHash.CreateHash(HashAlgorithmName.SHA256);
        foreach (Guid code in step.Code is { } own ? [own.ManifestModule.ModuleVersionId] : s_code)
            hash.AppendData(code.ToByteArray());
        hash.AppendData(Encoding.UTF8.GetBytes(DatabaseKey));
        foreach (string path in step.Inputs.SelectMany(Files).Order(StringComparer.Ordinal))
        {
            hash.AppendData(Encoding.UTF8.GetBytes(Path.GetRelativePath(Root, path)));
            hash.AppendData(SHA256.HashData(File.ReadAllBytes(path)));
        }

        return Convert.ToHexString(hash.GetHashAndReset());
    }

    private IEnumerable<string> Files(string input)
    {
        string path = Path.Combine(Root, input);
        return Directory.Exists(path) ? Directory.EnumerateFiles(path, "*", SearchOption.AllDirectories)
            : File.Exists(path) ? [path]
            : [];
    }
}
