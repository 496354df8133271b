using System.ComponentModel;
using System.Diagnostics;
using System.Runtime.InteropServices;
using System.Text.RegularExpressions;

namespace Ostrel.Tours;

/// <summary>
/// Loudspeakers that nobody hears: a PulseAudio server of the tour's own, which records all that the game plays. The game opens
/// its sound device after this, as it does on a player's machine.
/// </summary>
internal sealed partial class Speakers : IDisposable
{
    private const string Prefix = "ostrel-speakers-";

    /// <summary>Of the game: its mixer, and those of the sound libraries.</summary>
    private static readonly Regex s_threads = new("^(Sound|SDLAudio|Pulse)");

    private readonly string _folder = Directory.CreateTempSubdirectory($"{Prefix}{Environment.ProcessId}-").FullName;
    private readonly Process _server;
    private readonly MemoryStream _recorded = new();
    private Process? _recorder;
    private string _module = "";

    /// <exception cref="TourException">There is no PulseAudio here.</exception>
    public Speakers()
    {
        RemoveAbandoned();
        // Without clients it ends by itself, so a tour that is killed leaves only its folder behind.
        _server = Start(
            "pulseaudio",
            // As on players' machines, there is a silent device while there is no other.
            "-n --daemonize=no --use-pid-file=no --exit-idle-time=10 -L module-always-sink",
            $"-L \"module-native-protocol-unix socket={Socket} auth-anonymous=1\""
        );
        _ = _server.StandardOutput.ReadToEndAsync();
        if (!SpinWait.SpinUntil(() => File.Exists(Socket), TimeSpan.FromSeconds(20)))
            throw new TourException("PulseAudio does not start");
        // The sound library reads them from the system, where .NET doesn't write.
        SetVariable("PULSE_SERVER", "unix:" + Socket, 1);
        SetVariable("SDL_AUDIO_DRIVER", "pulseaudio", 1);
    }

    /// <summary>How many samples of each channel have been recorded.</summary>
    public long Position
    {
        get
        {
            lock (_recorded)
                return _recorded.Length / Recording.BytesAFrame;
        }
    }

    /// <summary>How many seconds the threads that carry the sound have waited for a processor in all, where the system counts them.</summary>
    public double Waited =>
        new[] { _server, _recorder }
            .OfType<Process>()
            .SelectMany(static process => Threads($"{process.Id}"))
            .Concat(Threads("self").Where(static thread => s_threads.IsMatch(Read(thread, "comm"))))
            .Sum(static thread =>
                double.TryParse(Read(thread, "schedstat").Split(' ').ElementAtOrDefault(1), out double waited) ? waited : 0
            ) / 1e9;

    private string Socket => Path.Combine(_folder, "socket");

    public void Connect()
    {
        if (_recorder is not null)
            return;
        _module = Control($"load-module module-null-sink sink_name=speakers format=float32le rate={Recording.Rate} channels=2");
        Control("set-default-sink speakers");
        _recorder = Start(
            "parec",
            $"--server=unix:{Socket} -d speakers.monitor --raw --format=float32le --rate={Recording.Rate} --channels=2 --latency-msec=50"
        );
        new Thread(Listen) { IsBackground = true }.Start(_recorder.StandardOutput.BaseStream);
    }

    public void Disconnect()
    {
        if (_recorder is null)
            return;
        _recorder.Kill();
        _recorder = null;
        Control($"unload-module {_module}");
    }

    public Recording Read(long from)
    {
        lock (_recorded)
        {
            ReadOnlySpan<byte> bytes = _recorded.GetBuffer().AsSpan(0, (int)_recorded.Length)[((int)from * Recording.BytesAFrame)..];
            return new Recording(MemoryMarshal.Cast<byte, float>(bytes).ToArray());
        }
    }

    public void Dispose()
    {
        _recorder?.Kill();
        _server.Kill();
        Directory.Delete(_folder, recursive: true);
    }

    /// <summary>Deletes the folders of tours that were killed.</summary>
    private static void RemoveAbandoned()
    {
        HashSet<string> running = [.. Process.GetProcesses().Select(static process => process.Id.ToString())];
        foreach (string folder in Directory.GetDirectories(Path.GetTempPath(), $"{Prefix}*-*"))
        {
            if (running.Contains(Path.GetFileName(folder)[Prefix.Length..].Split('-')[0]))
                continue;
            try
            {
                Directory.Delete(folder, recursive: true);
            }
            catch (UnauthorizedAccessException)
            {
                // Another user's.
            }
        }
    }

    private static string[] Threads(string process) =>
        Directory.Exists($"/proc/{process}/task") ? Directory.GetDirectories($"/proc/{process}/task") : [];

    /// <summary>Empty for a thread that has just ended.</summary>
    private static string Read(string thread, string file)
    {
        try
        {
            return File.ReadAllText(Path.Combine(thread, file));
        }
        catch (IOException)
        {
            return "";
        }
    }

    private string Control(string command)
    {
        using Process control = Start("pactl", $"--server=unix:{Socket} {command}");
        return control.StandardOutput.ReadToEnd();
    }

    private void Listen(object? stream)
    {
        byte[] buffer = new byte[4096];
        while (((Stream)stream!).Read(buffer) is > 0 and var count)
            lock (_recorded)
                _recorded.Write(buffer, 0, count);
    }

    private Process Start(string program, params string[] arguments)
    {
        var start = new ProcessStartInfo(program, string.Join(' ', arguments))
        {
            RedirectStandardOutput = true,
            RedirectStandardError = true,
        };
        start.Environment["HOME"] = start.Environment["XDG_RUNTIME_DIR"] = start.Environment["PULSE_RUNTIME_PATH"] = _folder;
        try
        {
            Process process = Process.Start(start)!;
            process.BeginErrorReadLine();
            return process;
        }
        catch (Win32Exception)
        {
            throw new TourException($"{program} is not installed: PulseAudio is needed to record what the game plays");
        }
    }

    [LibraryImport("libc", EntryPoint = "setenv", StringMarshalling = StringMarshalling.Utf8)]
    private static partial int SetVariable(string name, string value, int overwrites);
}
