/*
 * Tests the checks that guard the client's source: names of texts, items and templates,
 * notification topics, mutable statics and the order of layers. Most tests hand a snippet to Run,
 * which compiles it and returns what the generator reports. Names are judged in two stages:
 * NameCheck lists those it finds in the code, and NamesStep compares the list with a ContentFolder
 * during a content build. LayerCheck gets a small client of its own, and the search for unused
 * texts reads this test assembly, including QuayNames.
 */
using System.Collections.Immutable;
using System.Diagnostics.CodeAnalysis;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.CSharp;
using Microsoft.CodeAnalysis.Diagnostics;
using Ostrel.Checks;
using Ostrel.Content.Names;

namespace Ostrel.Content.Tests;

/// <summary>Compiles small pieces of code against the real client, with the checks that the build runs.</summary>
public sealed class CodeCheckTests
{
    /// <summary>
    /// Stays on one line without a line break at its end, because the code is appended to it and
    /// the tests expect line numbers that start at 1 with the snippet itself.
    /// </summary>
    private const string Usings =
        "using System; using System.Collections.Generic; using Keel; using Orvanta.Common; using Ostrel.Client; using Ostrel.Client.Data; using Ostrel.Client.Ui; ";

    /// <summary>
    /// The host's list of assembly paths, which holds the framework and also what this test project
    /// depends on, such as the client and Keel. Snippets can therefore use the real types.
    /// </summary>
    private static readonly ImmutableArray<MetadataReference> s_references =
    [
        .. ((string)AppContext.GetData("TRUSTED_PLATFORM_ASSEMBLIES")!)
            .Split(Path.PathSeparator)
            .Select(path => MetadataReference.CreateFromFile(path)),
    ];

    [Fact]
    public void Names_that_the_content_lacks_are_reported_with_file_and_line()
    {
        const string code = """
            class Sample { const string Typo = "Confrim"; void Run(Label label, bool flag, string unknown) {
                GameUtil.Infor(flag ? "Confirm" : "Confirmed");
                (label.Text, label.Key) = ("no key", Typo);
                label.Text = "no key" + Localized.Text(unknown, "no key") + label.Engine.Texts["Cancle"];
                UserData.Instance.GetItem(def: 0, keyname: flag switch { true => "gold", _ => "glod" });
                UiRoot.Open<Widget>("Note", root: "no template");
                UiRoot.Open<Widget>("Nothing");
                UiRoot.Open<Button>("Note");
            } [NameOf("text")] string[] _keys = ["Cancel", "Cancelled"];
            [NameOf("text")] string KeyOf(bool flag) => flag ? "Cancel" : "Cancels"; }
            """;
        using var content = new ContentFolder();
        // Gives "Note" a Label but no Button, so opening it as a Widget passes and opening it as a
        // Button is reported.
        content.Write("content/Note.tree", "Note\n  Text Label\n");
        // The path of the written file becomes the path of the syntax tree, from which the errors
        // take their file name.
        GeneratorDriverRunResult result = Run(new NameCheck(), code, content.Write("src/Sample.cs", code));
        // The check must produce exactly one tree. It is saved as a file because NamesStep takes
        // the paths of such lists.
        string list = content.Write("Names.g.cs", result.GeneratedTrees.Single().ToString());

        Assert.Equal(
            [
                "src/Sample.cs:2: there is no text \"Confirmed\"",
                "src/Sample.cs:3: there is no text \"Confrim\"",
                "src/Sample.cs:4: there is no text \"Cancle\"",
                "src/Sample.cs:5: there is no item \"glod\"",
                "src/Sample.cs:7: there is no template \"Nothing\"",
                "src/Sample.cs:8: the template \"Note\" has no Keel.Button",
                "src/Sample.cs:9: there is no text \"Cancelled\"",
                "src/Sample.cs:10: there is no text \"Cancels\"",
            ],
            content.Build(furtherSteps: new NamesStep([list])).Report.Errors.Select(error => error.Replace('\\', '/'))
        );
    }

    [Fact]
    public void Texts_that_nothing_names_are_reported()
    {
        using var content = new ContentFolder();
        content.Write(
            "content/texts/quay.tsv",
            """
            key	zh	en	tw	ko
            quay_open	1	1	1	1
            quay_step_7	1	1	1	1
            quay_Moored_now	1	1	1	1
            quay_forgotten	1	1	1	1
            quay_Moored_later	1	1	1	1
            """
        );
        IReadOnlyList<string> errors = content
            .Build(furtherSteps: new UnusedTextsStep([typeof(QuayNames).Assembly.Location], []))
            .Report.Errors;
        Assert.Equal(
            ["content/texts/quay.tsv:5", "content/texts/quay.tsv:6"],
            errors.Select(error => error.Replace('\\', '/').Split(": ")[0]).Where(place => place.Contains("quay"))
        );
    }

    /// <summary>
    /// A literal is refused even as one branch of a conditional. Only the topic is checked: the
    /// string in the third case is the argument that goes with it.
    /// </summary>
    [Theory]
    [InlineData("this.Observe(\"refresh\", () => { })", true)]
    [InlineData("NotificationCenter.DefaultCenter.Announce(Enabled ? ShipTopics.Changed : \"refresh\")", true)]
    [InlineData("NotificationCenter.DefaultCenter.PostNotification(ShipTopics.Changed, \"argument\")", false)]
    public void A_topic_must_be_a_constant(string statement, bool isRefused) =>
        Assert.Equal(
            isRefused ? ["OST001"] : [],
            Run(new NameCheck(), $"class Sample : Component {{ void Run() => {statement}; }}").Diagnostics.Select(found => found.Id)
        );

    /// <summary>
    /// The topic is a constant here, which rules out OST001 and leaves the missing observer as the
    /// only cause. Observing it in the same class is enough.
    /// </summary>
    [Theory]
    [InlineData("NotificationCenter.DefaultCenter.Announce(News)", true)]
    [InlineData("{ this.Observe(News, () => { }); NotificationCenter.DefaultCenter.Announce(News); }", false)]
    public void Somebody_observes_every_topic_that_is_posted(string statement, bool isRefused) =>
        Assert.Equal(
            isRefused ? ["OST005"] : [],
            Run(new NameCheck(), $"class Sample : Component {{ const string News = \"news\"; void Run() {{ {statement}; }} }}")
                .Diagnostics.Select(found => found.Id)
        );

    /// <summary>
    /// What counts is whether state can change, not the word readonly: a readonly List is refused,
    /// and so is an instance of Sample once it holds a HashSet. Properties and events with
    /// accessors of their own store nothing and pass, as do a table typed as read-only, a record of
    /// plain values, a LoginValue and a field marked ProcessWide.
    /// </summary>
    [Theory]
    [InlineData("static int s_count;", true)]
    [InlineData("static int Count { get; set; }", true)]
    [InlineData("static string Name => field ??= \"\";", true)]
    [InlineData("static event Action Changed;", true)]
    [InlineData("static readonly List<int> s_open = [];", true)]
    [InlineData("readonly HashSet<int> _seen = []; static Sample Instance { get; } = new();", true)]
    [InlineData("static readonly NotificationCenter s_center = new();", true)]
    [InlineData("static int Count { get => UserData.Instance.GetHashCode(); set { } }", false)]
    [InlineData("static readonly LoginValue<int> s_count = new();", false)]
    [InlineData("static event Action Changed { add { } remove { } }", false)]
    [InlineData("static readonly IReadOnlyDictionary<int, int> s_table = new Dictionary<int, int>();", false)]
    [InlineData("record Row(int Id, string Name); static readonly Row s_first = new(1, \"\");", false)]
    [InlineData("[ProcessWide(\"ids\")] static int s_lastId;", false)]
    public void A_mutable_static_is_refused(string members, bool isRefused) =>
        Assert.Equal(
            isRefused ? ["OST002"] : [],
            Run(new StaticCheck(), $"class Sample {{ {members} }}").Diagnostics.Select(found => found.Id)
        );

    /// <summary>
    /// App may use Shop and Hub may use Shop, but Ui may not use Shop, nor Hub use App. GameUtil is
    /// one class spread over two layers, so a call is judged by the folder that declares the
    /// method: Sell belongs to Shop, Show to Ui. The last case, in a folder below Hub, gets OST004
    /// instead.
    /// </summary>
    [Theory]
    [InlineData("Ui", "Ui", "new Shop.Till()", "OST003")]
    [InlineData("Ui", "Ui", "GameUtil.Sell()", "OST003")]
    [InlineData("Ui", "Ui", "GameUtil.Show()", null)]
    [InlineData("Hub", "Hub", "GameUtil.Sell()", null)]
    [InlineData("Hub", "Hub", "new App.Start()", "OST003")]
    [InlineData("App", "App", "new Shop.Till()", null)]
    [InlineData("Hub/Bars", "Hub.Bars", "GameUtil.Show()", "OST004")]
    public void The_clients_layers_point_downwards(string folder, string space, string statement, string? error)
    {
        (string Path, string Code)[] files =
        [
            ("App/Start.cs", "namespace Ostrel.Client.App; class Start;"),
            ("Shop/Till.cs", "namespace Ostrel.Client.Shop; class Till;"),
            ("Shop/GameUtil.Sell.cs", "namespace Ostrel.Client; static partial class GameUtil { public static void Sell() { } }"),
            ("Ui/GameUtil.Show.cs", "namespace Ostrel.Client; static partial class GameUtil { public static void Show() { } }"),
            ($"{folder}/Sample.cs", $"namespace Ostrel.Client.{space}; class Sample {{ void Run() => {statement}; }}"),
        ];
        // The assembly name and the paths imitate the client's. Only the core library is
        // referenced, so that these small classes don't meet the real ones of the same name.
        var compilation = CSharpCompilation.Create(
            "Ostrel.Client",
            files.Select(file => CSharpSyntaxTree.ParseText(file.Code, path: $"/src/Ostrel.Client/{file.Path}")),
            [MetadataReference.CreateFromFile(typeof(object).Assembly.Location)]
        );
        GeneratorDriverRunResult result = CSharpGeneratorDriver.Create(new LayerCheck()).RunGenerators(compilation).GetRunResult();
        // Fails on a second finding as well; no finding gives null, which is what the allowed
        // cases expect.
        Assert.Equal(error, result.Diagnostics.SingleOrDefault()?.Id);
    }

    /// <summary>
    /// Compiles the snippet, runs one check over it and returns the findings together with any
    /// generated source. The path matters only to tests that look at file names.
    /// </summary>
    private static GeneratorDriverRunResult Run(IIncrementalGenerator check, string code, string path = "")
    {
        var compilation = CSharpCompilation.Create(
            "Ostrel.Sample",
            [CSharpSyntaxTree.ParseText(Usings + code, new CSharpParseOptions(LanguageVersion.Preview), path)],
            s_references,
            new CSharpCompilationOptions(OutputKind.DynamicallyLinkedLibrary)
        );
        // A snippet that doesn't compile could yield no findings and pass for accepted code, so
        // errors stop the test here. Warnings are let through.
        Assert.DoesNotContain(compilation.GetDiagnostics(), found => found.Severity == DiagnosticSeverity.Error);
        // The overload that takes options wants plain source generators, hence the conversion.
        return CSharpGeneratorDriver
            .Create([check.AsSourceGenerator()], optionsProvider: new AllSwitchedOn())
            .RunGenerators(compilation)
            .GetRunResult();
    }

    /// <summary>
    /// Stands in for the build's settings, so that a check which asks for a switch finds it on.
    /// </summary>
    private sealed class AllSwitchedOn : AnalyzerConfigOptionsProvider
    {
        public override AnalyzerConfigOptions GlobalOptions { get; } = new Options();

        public override AnalyzerConfigOptions GetOptions(SyntaxTree tree) => GlobalOptions;

        public override AnalyzerConfigOptions GetOptions(AdditionalText textFile) => GlobalOptions;

        private sealed class Options : AnalyzerConfigOptions
        {
            /// <summary>
            /// Answers "true" whatever the key, so a check that expects another kind of value from
            /// an option would get this as well.
            /// </summary>
            public override bool TryGetValue(string key, [NotNullWhen(true)] out string? value)
            {
                value = "true";
                return true;
            }
        }
    }

    /// <summary>Strings and enum members of a program, from which the names of texts are put together.</summary>
    internal static class QuayNames
    {
        /// <summary>
        /// Read from the compiled assembly, so changing a value here, or the name of Moored below,
        /// changes which keys of the test count as named.
        /// </summary>
        public const string Open = "quay_open",
            Step = "quay_step",
            State = "quay_",
            Now = "_now";

        public enum Berth
        {
            Moored,
        }
    }
}
