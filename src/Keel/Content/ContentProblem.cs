namespace Keel;

/// <summary>Something wrong in a file that people edit, said so that they find it.</summary>
public readonly record struct ContentProblem(string File, int Line, string Text)
{
    public override string ToString() => Line > 0 ? $"{File}:{Line}: {Text}" : $"{File}: {Text}";
}
