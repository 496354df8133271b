/*
 * Parses the schema files embedded in this test assembly and links them together, so that
 * StockModel can build its model from them.
 */
using Orvanta.ProtoGen;

namespace Orvanta.Common.Tests.Proto;

/// <summary>The schema as its generator reads it.</summary>
internal static class SchemaFiles
{
    public static IReadOnlyList<SchemaFile> Load()
    {
        System.Reflection.Assembly assembly = typeof(SchemaFiles).Assembly;
        var files = assembly
            .GetManifestResourceNames()
            .Where(name => name.EndsWith(".schema", StringComparison.Ordinal))
            .Select(name =>
            {
                using var text = new StreamReader(assembly.GetManifestResourceStream(name)!);
                return SchemaParser.Parse(name, text.ReadToEnd());
            })
            .ToList();
        // Links the finished list; a lazy query would parse anew for each reader and hand out
        // unlinked files.
        SchemaChecker.Link(files);
        return files;
    }
}
