/*
 * Turns the fenced examples of docs/engine.md into a running program and content folder. The test
 * sorts the matched blocks into C# sources and files in a temporary folder, compiles the sources
 * into one assembly, checks the content, and only then calls the test methods it finds in that
 * assembly. Code examples thus see all content examples, wherever each stands on the page.
 */
using System.Reflection;
using System.Runtime.Loader;
using System.Text.RegularExpressions;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.CSharp;

namespace Keel.Tests;

/// <summary>Whoever learns the engine from docs/engine.md types its examples: they must work.</summary>
public sealed partial class DocumentationTests
{
    private const string Usings =
        "global using System; global using System.Collections.Generic; global using System.Numerics; "
        + "global using Keel; global using Xunit;";

    [Fact]
    public void The_examples_compile_and_their_tests_pass()
    {
        string folder = Directory.CreateTempSubdirectory("keel-docs-").FullName;
        try
        {
            string page = File.ReadAllText(Path.Combine(ContentFolder.Find(), "..", "docs", "engine.md"));
            var code = new List<string> { Usings };
            foreach (Match example in Examples().Matches(page))
            {
                string text = example.Groups["text"].Value;
                // An example that opens the content folder gets the temporary folder added too, so
                // it can load the content written by its neighbours.
                if (example.Groups["language"].Value == "csharp")
                    code.Add(text.Replace("(ContentFolder.Find())", $"(ContentFolder.Find()).AddFolder(@\"{folder}\")"));
                else
                    Write(folder, example.Groups["path"].Value, text);
            }
            Assembly examples = Compile(code);
            CheckContent(folder);
            // Guards against a page whose examples hold no tests, which would otherwise pass
            // without running anything.
            MethodInfo[] tests = [.. examples.GetTypes().SelectMany(t => t.GetMethods()).Where(m => m.IsDefined(typeof(FactAttribute)))];
            Assert.NotEmpty(tests);
            // Each method gets a new instance, as xUnit does. DoNotWrapExceptions lets a failed
            // assertion surface as itself, not inside a TargetInvocationException.
            foreach (MethodInfo test in tests)
                test.Invoke(Activator.CreateInstance(test.DeclaringType!), BindingFlags.DoNotWrapExceptions, null, null, null);
        }
        finally
        {
            Directory.Delete(folder, recursive: true);
        }
    }

    private static void CheckContent(string examples)
    {
        using var engine = new Engine();
        // The game's folder is added as well, so examples may refer to its content. Problems in
        // files that exist there are then left out.
        engine.Assets.Files.AddFolder(ContentFolder.Find()).AddFolder(examples);
        Assert.DoesNotContain(ContentCheck.Run(engine.Assets), p => !IsOfTheGame(p));
    }

    /// <summary>Scenes of the game name classes that are not here.</summary>
    private static bool IsOfTheGame(ContentProblem problem) => File.Exists(Path.Combine(ContentFolder.Find(), problem.File));

    private static Assembly Compile(IEnumerable<string> code)
    {
        // The runtime's own list of assembly paths, so the examples compile against the same
        // libraries this process runs on.
        IEnumerable<PortableExecutableReference> references = ((string)AppContext.GetData("TRUSTED_PLATFORM_ASSEMBLIES")!)
            .Split(Path.PathSeparator)
            .Select(p => MetadataReference.CreateFromFile(p));
        var options = new CSharpCompilationOptions(
            OutputKind.DynamicallyLinkedLibrary,
            nullableContextOptions: NullableContextOptions.Enable
        );
        var compilation = CSharpCompilation.Create("Examples", code.Select(c => CSharpSyntaxTree.ParseText(c)), references, options);
        var result = new MemoryStream();
        // Warnings fail the test as errors do.
        Assert.DoesNotContain(compilation.Emit(result).Diagnostics, d => d.Severity >= DiagnosticSeverity.Warning);
        // Emit leaves the stream at its end, and loading reads from the current position.
        result.Position = 0;
        return AssemblyLoadContext.Default.LoadFromStream(result);
    }

    private static void Write(string folder, string path, string text)
    {
        string file = Path.Combine(folder, path);
        Directory.CreateDirectory(Path.GetDirectoryName(file)!);
        File.WriteAllText(file, text);
    }

    /// <summary>
    /// Takes only blocks whose first line is a comment with a path: "// content/ui/a.tree" gives
    /// the path "ui/a.tree". That line stays in the text.
    /// </summary>
    [GeneratedRegex(@"^```(?<language>\w*)\n(?<text>// (content/)?(?<path>\S+).*?)^```", RegexOptions.Multiline | RegexOptions.Singleline)]
    private static partial Regex Examples();
}
