/*
 * Checks how CommandLine reads options and what it tells the caller to do next. Read returns null
 * to go on, 0 when it has printed the version or the help and the program should end, and 2 for a
 * mistake, which it describes on the error writer.
 */
namespace Orvanta.Common.Tests.Foundation;

public sealed class CommandLineTests
{
    [Theory]
    [InlineData("--data here --verbose", null, "", "")]
    [InlineData("--data here --version", 0, "(" + GameConstants.ProtocolVersion + ")", "")]
    [InlineData("--data here --help", 0, "--data FOLDER", "")]
    [InlineData("--data here --dta there", 2, "", "unknown option --dta")]
    [InlineData("--data here --data --verbose", 2, "", "--data needs a value")]
    public void Options_are_read_listed_or_refused(string arguments, int? exitCode, string printed, string mistake)
    {
        var options = new CommandLine("game", new("data", "FOLDER", "saves"), new("verbose", "", "more"));
        using StringWriter output = new(),
            errors = new();

        Assert.Equal(exitCode, options.Read(arguments.Split(' '), output, errors));

        // What was read before a mistake or a request for help is kept, and a second --data
        // without a value does not erase the first.
        Assert.Equal("here", options["data"]);
        Assert.Contains(printed, output.ToString());
        Assert.Contains(mistake, errors.ToString());
    }
}
