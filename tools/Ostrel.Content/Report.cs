namespace Ostrel.Content;

/// <summary>Collects what is wrong with the content, each with its file and line, so that one run shows everything.</summary>
public sealed class Report
{
    private readonly List<string> _errors = [];

    public IReadOnlyList<string> Errors => _errors;

    public bool Failed => _errors.Count > 0;

    public void Error(Source at, string message)
    {
        // A file from which several tables are made would repeat its mistake for each.
        if (!_errors.Contains($"{at}: {message}"))
            _errors.Add($"{at}: {message}");
    }
}
