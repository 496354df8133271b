namespace Keel;

/// <summary>An error in a file that people edit, with its place.</summary>
public readonly record struct ContentProblem(string File, int Line, string Text)
{
    public override string ToString() => Line > 0 ? $"{File}:{Line}: {Text}" : $"{File}: {Text}";
}
