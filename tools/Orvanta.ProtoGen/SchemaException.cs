using System;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.Text;

namespace Orvanta.ProtoGen;

/// <summary>A place in a schema file, for error messages that lead there.</summary>
internal sealed class SourceLine(string path, int line)
{
    public Location Location => Location.Create(path, default, new LinePositionSpan(new(line, 0), new(line, 0)));
}

internal sealed class SchemaException(SourceLine line, string message) : Exception(message)
{
    public SourceLine Line { get; } = line;
}
