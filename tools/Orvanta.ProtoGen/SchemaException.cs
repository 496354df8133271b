using System;

namespace Orvanta.ProtoGen;

/// <summary>A place in a schema file, for error messages that lead there. Lines count from 0.</summary>
internal sealed class SourceLine(string path, int number)
{
    public string Path { get; } = path;
    public int Number { get; } = number;
}

internal sealed class SchemaException(SourceLine line, string message) : Exception(message)
{
    public SourceLine Line { get; } = line;
}
