/*
 * Tests the address that GetRemoteUrl makes and the archive that ZipDirectory packs from what
 * WriteFile wrote. Each test works in a temporary folder of its own, deleted afterwards.
 */
using ICSharpCode.SharpZipLib.Zip;

namespace Ostrel.Client.Tests.App;

public sealed class FileTests : IDisposable
{
    private readonly string _folder = Directory.CreateTempSubdirectory("ostrel-files-").FullName;

    public void Dispose() => Directory.Delete(_folder, recursive: true);

    /// <summary>
    /// The platform's folder goes in front of the last segment, so /res/banner becomes
    /// /res/android/banner; an extension or a missing scheme leaves the text as it is.
    /// </summary>
    [Theory]
    [InlineData("http://host.test/res/banner", "http://host.test/res/android/banner")]
    [InlineData("http://host.test/res/banner.png", "http://host.test/res/banner.png")]
    [InlineData("res/banner", "res/banner")]
    public void Only_web_addresses_without_extension_get_the_platforms_folder(string given, string expected) =>
        Assert.Equal(expected, GameUtil.GetRemoteUrl(given));

    [Fact]
    public void An_archive_has_the_lines_written_under_paths_that_tell_nothing_of_this_machine()
    {
        string logs = Path.Combine(_folder, "logs"),
            archive = Path.Combine(_folder, "logs.zip");
        // The folder does not exist yet, which gives false and no archive rather than an
        // exception.
        Assert.False(GameUtil.ZipDirectory(logs, archive, ""));
        Assert.False(File.Exists(archive));

        string file = Path.Combine(Directory.CreateDirectory(Path.Combine(logs, "old")).FullName, "a.txt");
        GameUtil.WriteFile(file, "lost", overwrite: false);
        // Overwriting drops "lost", the next call appends, and each call ends its line, which
        // gives the two lines read back below.
        GameUtil.WriteFile(file, "first", overwrite: true);
        GameUtil.WriteFile(file, "second", overwrite: false);
        Assert.True(GameUtil.ZipDirectory(logs, archive, "anchor"));

        using var zip = new ZipFile(archive);
        Assert.Equal(["logs/", "logs/old/", "logs/old/a.txt"], zip.Cast<ZipEntry>().Select(entry => entry.Name));
        // Entry 2 is the file itself: its name can be listed without the password, but its content
        // cannot be read.
        Assert.Throws<ZipException>(() => zip.GetInputStream(2));
        zip.Password = "anchor";
        Assert.Equal("first\nsecond\n", new StreamReader(zip.GetInputStream(2)).ReadToEnd().ReplaceLineEndings("\n"));
    }
}
