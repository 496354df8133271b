namespace Ostrel.Content;

/// <summary>The place in a file that a value came from.</summary>
public readonly record struct Source(string File, int Line)
{
    public override string ToString() => Line > 0 ? $"{File}:{Line}" : File;
}
