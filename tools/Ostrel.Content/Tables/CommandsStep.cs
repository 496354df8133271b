/*
 * Converts the command list from its text table to an XML file in the output folder, passing each
 * error to the build report with its line.
 */
using Orvanta.Common.Net.Service;

namespace Ostrel.Content.Tables;

/// <summary>Makes the table of the commands between client and server.</summary>
public sealed class CommandsStep : IContentStep
{
    public const string SourceFile = "content/tables/commands.tsv";
    private const string OutputFile = "common-service.xml";

    public string Name => "commands";

    public IEnumerable<string> Inputs => [SourceFile];

    public IEnumerable<string> Outputs => [OutputFile];

    public void Run(ContentBuild build, string output)
    {
        // ReadLines is lazy, so the file is read while ToXml walks the lines.
        IEnumerable<string> lines = File.ReadLines(Path.Combine(build.Root, SourceFile));
        System.Xml.Linq.XElement table = CommandList.ToXml(lines, (line, error) => build.Report.Error(new Source(SourceFile, line), error));
        table.Save(Path.Combine(output, OutputFile));
    }
}
