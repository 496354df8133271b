namespace Orvanta.Common;

/// <summary>A program's options. Unknown ones are errors, --help lists them all, and --version tells the game's.</summary>
public sealed class CommandLine(string program, params CommandLine.Option[] options)
{
    private const string HelpOption = "help",
        VersionOption = "version";

    private readonly Option[] _options =
    [
        .. options,
        new(VersionOption, "", "print the version, and that of the protocol in brackets"),
        new(HelpOption, "", "print these options"),
    ];
    private readonly Dictionary<string, string> _given = [];

    /// <summary>The value that was given for an option; null when the option was left out.</summary>
    public string? this[string name] => _given.GetValueOrDefault(name);

    public bool Has(string name) => _given.ContainsKey(name);

    /// <summary>Reads the arguments.</summary>
    /// <returns>Null when the program can go on; otherwise its exit code, after the help or the mistake was printed.</returns>
    public int? Read(IReadOnlyList<string> arguments, TextWriter output, TextWriter errors)
    {
        for (int at = 0; at < arguments.Count; at++)
        {
            string argument = arguments[at] == "-h" ? "--" + HelpOption : arguments[at];
            if (Array.Find(_options, known => "--" + known.Name == argument) is not { } option)
                return Fail($"unknown option {argument}");
            if (option.Value.Length == 0)
                _given[option.Name] = "";
            else if (++at < arguments.Count && !arguments[at].StartsWith("--", StringComparison.Ordinal))
                _given[option.Name] = arguments[at];
            else
                return Fail($"{argument} needs a value: {option.Value}");
        }
        if (Has(VersionOption))
        {
            output.WriteLine($"{program} {BuildVersion.Text}");
            return 0;
        }
        if (!Has(HelpOption))
            return null;
        output.WriteLine($"Usage: {program} [options]");
        foreach (Option option in _options)
            output.WriteLine($"  {$"--{option.Name} {option.Value}", -28}{option.Meaning}");
        return 0;

        int Fail(string mistake)
        {
            errors.WriteLine($"{program}: {mistake}. --help lists the options.");
            return 2;
        }
    }

    /// <param name="Value">What stands for the value in the help; empty for a switch.</param>
    public sealed record Option(string Name, string Value, string Meaning);
}
