namespace Keel;

/// <summary>The texts of the current language by key. A key without a translation is returned as it is.</summary>
public sealed class Texts
{
    private IReadOnlyDictionary<string, string> _texts = new Dictionary<string, string>();

    /// <summary>The system's locale, such as "ko_KR". The program sets it; in a test it is null.</summary>
    public string? SystemLocale { get; set; }

    /// <summary>The language's name, as the game writes it.</summary>
    public string Language { get; private set; } = "";

    /// <summary>The language as fonts know it, such as "zh-TW": one and the same Chinese letter is drawn differently in each.</summary>
    public string Tag { get; private set; } = "";

    /// <summary>Raised after all texts were replaced: whatever shows one asks again.</summary>
    public Signal Changed { get; } = new();

    public string this[[NameOf("text")] string key] => _texts.GetValueOrDefault(key, key);

    public bool Has(string key) => _texts.ContainsKey(key);

    public void Replace(string language, IReadOnlyDictionary<string, string> texts, string tag = "")
    {
        (Language, _texts, Tag) = (language, texts, tag);
        Changed.Raise();
    }
}
