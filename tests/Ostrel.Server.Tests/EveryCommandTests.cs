/*
 * Sends each command a client may call, apart from the login, with an empty body and compares the
 * answer with what the command table declares.
 */
using Orvanta.Common.Net;
using Orvanta.Common.Net.Service;
using Ostrel.Server.World;

namespace Ostrel.Server.Tests;

public sealed class EveryCommandTests
{
    /// <summary>Clients give a link up when a command stays without an answer, and screens stay closed after an error.</summary>
    [Fact]
    public void Every_command_is_answered_even_when_its_body_says_nothing()
    {
        using var server = new TestServer();
        TestPlayer player = server.LogIn();
        var failures = new List<string>();
        // Pushes are left out because they are not requests for the server to answer.
        foreach (
            ServiceFile.Command command in server.Server.World.Tables.Commands.Commands.Where(command =>
                !command.IsPush && command.FullName != "Player.Auth"
            )
        )
        {
            try
            {
                object? reply = player.Call<object>(command.FullName, Replies.Empty(command.InputType));
                // Both directions count as failures: no reply where a type is declared, and a
                // reply where none is. They are gathered, as errors are, so that one run names
                // every faulty command.
                if (reply is null != (command.OutputType is null))
                    failures.Add($"{command.FullName}: {reply ?? "nothing"}");
            }
            catch (ErrorException error)
            {
                failures.Add($"{command.FullName}: {error.Error} {error.Data}");
            }
        }
        Assert.Empty(failures);
    }
}
