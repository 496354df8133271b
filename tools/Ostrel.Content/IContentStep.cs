using System.Reflection;

namespace Ostrel.Content;

/// <summary>One part of the content build. It runs again only when one of its inputs changed.</summary>
public interface IContentStep
{
    string Name { get; }

    /// <summary>Files and folders under the root of the repository that the step reads.</summary>
    IEnumerable<string> Inputs { get; }

    /// <summary>The step's own code, if a change of it is the only one that makes its outputs different; else all code counts.</summary>
    Assembly? Code => null;

    /// <summary>Files that the step writes into the output folder; none for a step that only checks.</summary>
    IEnumerable<string> Outputs { get; }

    /// <summary>Reads the inputs, reports what is wrong and writes the outputs into the given empty folder.</summary>
    void Run(ContentBuild build, string output);
}
