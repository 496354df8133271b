using System.ComponentModel;
using System.Diagnostics;
using System.Runtime.InteropServices;

namespace Ostrel.Tours;

/// <summary>
/// Loudspeakers that nobody hears: a PulseAudio server of the tour's own, which records all that the game plays. The game opens
/// its sound device after this, as it does on a player's machine.
/// </summary>
internal sealed partial class Speakers : IDisposable
{
    private readonly string _folder = Directory.CreateTempSubdirectory("ostrel-speakers-").FullName;
    private readonly Process _server,
        _recorder;

    /// <exception cref="TourException">There is no PulseAudio here.</exception>
    public Speakers()
    {
        // An abandoned server ends by itself.
        _server = Start(
            "pulseaudio",
            "-n --daemonize=no --use-pid-file=no --exit-idle-time=10 --log-level=error",
            $"-L \"module-null-sink sink_name=speakers format=float32le rate={Recording.Rate} channels=2\"",
            $"-L \"module-native-protocol-unix socket={Socket} auth-anonymous=1\""
        );
        if (!SpinWait.SpinUntil(() => File.Exists(Socket), TimeSpan.FromSeconds(20)))
            throw new TourException("PulseAudio does not start");
        _recorder = Start(
            "parec",
            $"--server=unix:{Socket} -d speakers.monitor --raw --format=float32le --rate={Recording.Rate} --channels=2 --latency-msec=50",
            _file
        );
        // The sound library reads it from the system, where .NET doesn't write.
        SetVariable("PULSE_SERVER", "unix:" + Socket, 1);
    }

    private string Socket => Path.Combine(_folder, "socket");

    private string _file => Path.Combine(_folder, "recording");

    /// <summary>Where the recording is now.</summary>
    public long Position => File.Exists(_file) ? new FileInfo(_file).Length / Recording.BytesAFrame : 0;

    public Recording Read(long from)
    {
        using FileStream file = new(_file, FileMode.Open, FileAccess.Read, FileShare.ReadWrite);
        file.Position = from * Recording.BytesAFrame;
        var samples = new float[(file.Length - file.Position) / Recording.BytesAFrame * 2];
        file.ReadExactly(MemoryMarshal.AsBytes(samples.AsSpan()));
        return new Recording(samples);
    }

    public void Dispose()
    {
        _recorder.Kill();
        _server.Kill();
        Directory.Delete(_folder, recursive: true);
    }

    private Process Start(string program, params string[] arguments)
    {
        var start = new ProcessStartInfo(program, string.Join(' ', arguments)) { RedirectStandardError = true };
        start.Environment["HOME"] = start.Environment["XDG_RUNTIME_DIR"] = start.Environment["PULSE_RUNTIME_PATH"] = _folder;
        try
        {
            return Process.Start(start)!;
        }
        catch (Win32Exception)
        {
            throw new TourException($"{program} is not installed: PulseAudio is needed to record what the game plays");
        }
    }

    [LibraryImport("libc", EntryPoint = "setenv", StringMarshalling = StringMarshalling.Utf8)]
    private static partial int SetVariable(string name, string value, int overwrites);
}
