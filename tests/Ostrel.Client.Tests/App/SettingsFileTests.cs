/*
 * Reads settings from a temporary file: comments are allowed, omitted keys keep their defaults,
 * and an unknown key throws.
 */
using System.Text.Json;

namespace Ostrel.Client.Tests.App;

public sealed class SettingsFileTests : IDisposable
{
    private readonly string _file = Path.GetTempFileName();

    public void Dispose() => File.Delete(_file);

    [Fact]
    public void What_the_file_leaves_out_stands_and_a_misspelt_key_does_not_pass_for_none()
    {
        File.WriteAllText(_file, """{ /* far away */ "Gate": "https://gate.test/", "Push": { "SecondAppId": "7" } }""");
        var read = GameSettings.Read(_file);
        Assert.Equal(("https://gate.test/resource", true, "", "7"), (read.Resources, read.IsOpenShop, read.CodeKey, read.Push.SecondAppId));

        File.WriteAllText(_file, """{ "UpdatesKey": "x" }""");
        Assert.Throws<JsonException>(() => GameSettings.Read(_file));
    }
}
