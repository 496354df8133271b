using System.Text.Json;

namespace Keel;

/// <summary>
/// What the player's machine remembers: texts and numbers by any key. Every change is written at once, the file whole or
/// not at all. Whole and real numbers are read as each other.
/// </summary>
public sealed class Preferences
{
    private readonly EngineLog _log;
    private string? _file;

    /// <summary>What the file holds, as far as this game knows. Its date would not do: quick changes can have the same.</summary>
    private byte[] _content = [];

    /// <summary>Each value is a string, a long or a double.</summary>
    private Dictionary<string, object> _values = [];

    /// <summary>Without a file they last as long as the program.</summary>
    public Preferences(EngineLog log, string? file = null)
    {
        _log = log;
        _file = file;
        if (_file is not null && File.Exists(_file))
            Open(_file);
    }

    public bool Has(string key) => _values.ContainsKey(key);

    public string GetText(string key, string otherwise = "") => _values.GetValueOrDefault(key) as string ?? otherwise;

    public long GetWhole(string key, long otherwise = 0) =>
        _values.GetValueOrDefault(key) switch
        {
            long whole => whole,
            double real => (long)real,
            _ => otherwise,
        };

    public int GetInt(string key, int otherwise = 0) => (int)Math.Clamp(GetWhole(key, otherwise), int.MinValue, int.MaxValue);

    public double GetReal(string key, double otherwise = 0) =>
        _values.GetValueOrDefault(key) switch
        {
            long whole => whole,
            double real => real,
            _ => otherwise,
        };

    public float GetFloat(string key, float otherwise = 0) => (float)GetReal(key, otherwise);

    public void Set(string key, string value) => Store(key, value);

    public void Set(string key, long value) => Store(key, value);

    public void Set(string key, double value)
    {
        if (!double.IsFinite(value))
            throw new ArgumentOutOfRangeException(nameof(value), value, $"{key} is no number");
        Store(key, value);
    }

    public void Delete(string key)
    {
        TakeChangesOfOthers();
        if (_values.Remove(key))
            Write();
    }

    private void Store(string key, object value)
    {
        if (value.Equals(_values.GetValueOrDefault(key)))
            return;
        TakeChangesOfOthers();
        _values[key] = value;
        Write();
    }

    private void Open(string file)
    {
        try
        {
            Read(File.ReadAllBytes(file));
        }
        catch (Exception e) when (IsDamage(e))
        {
            _log.Error($"{file} is damaged: it is kept as .bad, and all preferences start anew", e);
            File.Move(file, file + ".bad", overwrite: true);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            _log.Error($"{file} can't be read: it is left as it is, and nothing is remembered", e);
            _file = null;
        }
    }

    /// <summary>Two games can share a file. Each would undo what the other has changed if it wrote only what it knows.</summary>
    private void TakeChangesOfOthers()
    {
        if (_file is null || !File.Exists(_file))
            return;
        try
        {
            byte[] content = File.ReadAllBytes(_file);
            if (!content.AsSpan().SequenceEqual(_content))
                Read(content);
        }
        catch (Exception e) when (IsDamage(e) || e is IOException or UnauthorizedAccessException)
        {
            _log.Warn($"{_file} was changed and can't be read: {e.Message}");
        }
    }

    private void Read(byte[] content)
    {
        var values = new Dictionary<string, object>();
        _content = content;
        using var document = JsonDocument.Parse(content);
        foreach (JsonProperty p in document.RootElement.EnumerateObject())
            values[p.Name] =
                p.Value.ValueKind == JsonValueKind.String ? p.Value.GetString()!
                : p.Value.TryGetInt64(out long whole) ? whole
                : p.Value.GetDouble();
        _values = values;
    }

    private static bool IsDamage(Exception e) => e is JsonException or InvalidOperationException or FormatException;

    /// <summary>The new file is complete before it takes the old one's name. Only the player may read it.</summary>
    private void Write()
    {
        if (_file is null)
            return;
        try
        {
            Directory.CreateDirectory(Path.GetDirectoryName(Path.GetFullPath(_file))!);
            string next = _file + ".new";
            var options = new FileStreamOptions { Mode = FileMode.Create, Access = FileAccess.Write };
            if (!OperatingSystem.IsWindows())
                options.UnixCreateMode = UnixFileMode.UserRead | UnixFileMode.UserWrite;
            byte[] content = WriteAll();
            using (var stream = new FileStream(next, options))
                stream.Write(content);
            File.Move(next, _file, overwrite: true);
            _content = content;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            _log.Error($"{_file} can't be written", e);
        }
    }

    private byte[] WriteAll()
    {
        using var stream = new MemoryStream();
        using var writer = new Utf8JsonWriter(stream, new JsonWriterOptions { Indented = true });
        writer.WriteStartObject();
        foreach ((string key, object value) in _values)
        {
            writer.WritePropertyName(key);
            if (value is string text)
                writer.WriteStringValue(text);
            else if (value is long whole)
                writer.WriteNumberValue(whole);
            else
                writer.WriteNumberValue((double)value);
        }
        writer.WriteEndObject();
        writer.Flush();
        return stream.ToArray();
    }
}
