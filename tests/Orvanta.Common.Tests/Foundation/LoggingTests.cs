/*
 * Checks that log calls pass through an NLog configuration into a file, and that FileWriter keeps
 * its texts in order when it closes and reopens a file. Both tests work in a temporary folder,
 * which Dispose deletes with all it holds.
 */
using Microsoft.Extensions.Time.Testing;

namespace Orvanta.Common.Tests.Foundation;

public sealed class LoggingTests : IDisposable
{
    private readonly string _folder = Directory.CreateTempSubdirectory("ostrel-log").FullName;

    public void Dispose() => Directory.Delete(_folder, true);

    [Fact]
    public void AServersLinesGoThroughItsLogFile()
    {
        string config = Path.Combine(_folder, "log.xml");
        // Inside the interpolated string NLog's own braces would be taken for C# expressions, so
        // they are written with square brackets and replaced afterwards.
        File.WriteAllText(
            config,
            $"""
            <nlog>
              <targets><target name="f" type="File" fileName="{_folder}/server.log" layout="$[level] $[message]" /></targets>
              <rules><logger name="DEF *" minLevel="Info" writeTo="f" /></rules>
            </nlog>
            """.Replace("$[level]", "${level}").Replace("$[message]", "${message}")
        );

        Log.Initialize(config);
        // The rule lets through Info and above, so of these five calls only InfoFormat and WARN
        // leave a line. Each text starts with "own", by which the lines are found again below.
        Log.Default.Debug("own, hidden");
        Log.Default.InfoFormat("own {0}", 1);
        HWLog.Write("DEBUG", "own, hidden too");
        HWLog.Write("WARN", "own, slow");
        HWLog.Write("TRACE", "own, dropped");
        Log.UnInitialize();

        // Tests that run beside this one write to the same log.
        var lines = File.ReadLines(Path.Combine(_folder, "server.log")).Where(line => line.Contains(" own")).ToList();
        Assert.Equal("Info own 1", lines[0]);
        // HWLog adds the calling class in brackets.
        Assert.StartsWith("Warn own, slow [Orvanta.Common.Tests.Foundation.LoggingTests:", lines[1]);
        Assert.Equal(2, lines.Count);
    }

    [Fact]
    public void AppendsInOrderAndClosesIdleFiles()
    {
        var time = new FakeTimeProvider();
        using var timers = new TimerManager(time);
        var writer = new FileWriter(1000, timers);
        string path = Path.Combine(_folder, "orders.txt");
        var texts = Enumerable.Range(0, 200).Select(i => $"{i};").ToList();
        var log = new List<string>();

        using (
            Log.RedirectTo(
                (_, line) =>
                {
                    lock (log)
                        log.Add(line);
                }
            )
        )
        {
            foreach (string text in texts)
                writer.Write("orders", text, _ => path);
            // The file has been idle for the writer's 1000 ms, so this check closes it and the
            // next write opens it again: hence two opening lines in the log.
            time.Advance(TimeSpan.FromSeconds(1));
            timers.Check();
            writer.Write("orders", "end", _ => path);
            writer.Flush();
        }

        // The old text is still in front of "end", so reopening appends.
        Assert.Equal(string.Concat(texts) + "end", File.ReadAllText(path));
        Assert.Equal(2, log.Count(line => line == "FileWriter open file orders for write"));
    }
}
