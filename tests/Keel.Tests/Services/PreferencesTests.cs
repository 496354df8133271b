/*
 * Checks that preferences survive in a file, can be shared by two open instances and recover from
 * damaged content. Each test works in a temporary folder of its own, deleted afterwards. Opening a
 * second Preferences on the same path while the first is still in use shows that each change is on
 * disk as soon as the call returns.
 */
namespace Keel.Tests.Services;

public sealed class PreferencesTests : IDisposable
{
    private readonly string _folder = Directory.CreateTempSubdirectory("keel-").FullName;
    private readonly List<string> _lines = [];
    private readonly EngineLog _log;

    public PreferencesTests() => _log = new EngineLog { Write = (_, text) => _lines.Add(text) };

    public void Dispose() => Directory.Delete(_folder, recursive: true);

    private string Shared => Path.Combine(_folder, "player", "preferences.json");

    private Preferences Open() => new(_log, Shared);

    [Fact]
    public void Values_come_back_and_numbers_are_read_as_each_other()
    {
        Preferences first = Open();
        first.Set("名 \"key\"", "text\n");
        first.Set("id", long.MaxValue);
        first.Set("volume", 0.7);
        first.Set("whole", 3.0);
        first.Set("gone", 1);
        first.Delete("gone");

        Preferences next = Open();
        Assert.Equal("text\n", next.GetText("名 \"key\""));
        Assert.Equal(long.MaxValue, next.GetWhole("id"));
        // 0.7 read as a whole number gives 0, and 3.0 gives 3. A number is not read as text,
        // though: "id" exists, but GetText returns the fallback "x".
        Assert.Equal((0.7f, 0, 3, 3.0), (next.GetFloat("volume"), next.GetInt("volume"), next.GetInt("whole"), next.GetReal("whole")));
        Assert.False(next.Has("gone"));
        Assert.Equal((5, "x"), (next.GetInt("none", 5), next.GetText("id", "x")));
        // The folder holds just the preferences, so saving leaves no helper file behind.
        Assert.Single(Directory.GetFiles(Path.Combine(_folder, "player")));
    }

    [Fact]
    public void Two_games_on_one_file_keep_what_the_other_changes()
    {
        Preferences first = Open(),
            second = Open();
        first.Set("volume", 1);
        DateTime moment = File.GetLastWriteTimeUtc(Shared);
        second.Set("language", "ko");
        // Many systems count time in steps of some milliseconds.
        File.SetLastWriteTimeUtc(Shared, moment);
        first.Set("name", "Anna");
        second.Delete("volume");

        Preferences next = Open();
        Assert.Equal(("ko", "Anna", false), (next.GetText("language"), next.GetText("name"), next.Has("volume")));
        Assert.Empty(_lines);
    }

    [Theory]
    [InlineData("{\"a\":1,")]
    [InlineData("[]")]
    [InlineData("")]
    public void A_damaged_file_is_set_aside(string content)
    {
        string file = Path.Combine(_folder, "p.json");
        File.WriteAllText(file, content);
        var preferences = new Preferences(_log, file);
        // The damage is reported once, on opening. The next Set then writes a good file while the
        // old content stays beside it as .bad.
        Assert.Single(_lines);
        preferences.Set("b", 2);
        Assert.Equal(content, File.ReadAllText(file + ".bad"));
        Assert.Equal(2, new Preferences(_log, file).GetInt("b"));
    }
}
