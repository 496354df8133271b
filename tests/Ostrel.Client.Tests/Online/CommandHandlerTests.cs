/*
 * Compares the client's push handlers, found by reflection, with the commands that the server's
 * dispatcher knows. It looks both ways: each handler must fit a push, and the commands without a
 * handler must be exactly those in the list file. An entry that has since gained a handler
 * therefore fails the test just as a new gap does.
 */
using System.Reflection;
using Keel;
using Orvanta.Common.Net.Service;
using Ostrel.Content;
using Ostrel.Server.Services;

namespace Ostrel.Client.Tests.Online;

/// <summary>Handlers are found by name, so a misspelt one would never be called. The server checks its own when it starts.</summary>
public sealed class CommandHandlerTests
{
    private const string ListFile = "tests/Ostrel.Client.Tests/Online/unhandled-commands.txt";
    /// <summary>
    /// DeclaredOnly keeps an inherited handler from turning up again for each subclass.
    /// </summary>
    private const BindingFlags Declared =
        BindingFlags.Instance | BindingFlags.Static | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;

    private static IEnumerable<MethodInfo> PushHandlers =>
        typeof(Requests)
            .Assembly.GetTypes()
            .SelectMany(type => type.GetMethods(Declared))
            .Where(method => method.Name.StartsWith("OnService_", StringComparison.Ordinal));

    [Fact]
    public void Every_handler_fits_a_command_and_the_commands_without_one_are_the_listed_ones()
    {
        using var game = new PlayedGame();
        ClassMethodServiceDispatcher server = game.World.Get<ServiceHost>().Dispatcher;
        var pushes = server.Services.Commands.Where(command => command.IsPush).ToDictionary(command => command.PushHandler);
        // Names alone count here, so a handler with a wrong signature is not reported as missing;
        // Fits reports it below.
        HashSet<string> handled = [.. PushHandlers.Select(method => method.Name)];
        string[] unhandled =
        [
            .. server.Unserved.Concat(pushes.Values.Where(push => !handled.Contains(push.PushHandler))).Select(command => command.FullName),
        ];
        // Empty lines and lines that begin with # are skipped; any other line must be a command's
        // full name.
        string[] listed = [.. File.ReadLines(Path.Combine(ContentBuild.FindRoot(), ListFile)).Where(line => line is not ("" or ['#', ..]))];

        string[] faults =
        [
            .. PushHandlers
                .Where(method => !Fits(method, pushes.GetValueOrDefault(method.Name)))
                .Select(method => $"{method.DeclaringType}.{method.Name} is not a component's method that fits a push"),
            .. unhandled.Except(listed).Select(name => $"{name} has no handler, and is not in {ListFile}"),
            .. listed.Except(unhandled).Select(name => $"{name} has a handler or is no command: remove it from {ListFile}"),
        ];
        Assert.True(faults.Length == 0, string.Join('\n', faults));
    }

    /// <summary>
    /// A null push means that no push has this handler name, as when it is misspelt. The return
    /// type must be the push's output, or void if it has none. The body may be left out, but if
    /// taken it must have exactly the input type.
    /// </summary>
    private static bool Fits(MethodInfo method, ServiceFile.Command? push) =>
        push is not null
        && !method.IsStatic
        && method.DeclaringType!.IsSubclassOf(typeof(Component))
        && method.ReturnType == (push.OutputType ?? typeof(void))
        && method.GetParameters() switch
        {
            [] => true,
            [var body] => body.ParameterType == push.InputType,
            _ => false,
        };
}
