namespace Keel;

/// <summary>Opens web pages in the player's own browser. Nothing but http and https addresses ever reaches the system.</summary>
public sealed class Browser
{
    private readonly EngineLog _log;

    internal Browser(EngineLog log) => _log = log;

    /// <summary>Hands an address to the system; the host sets it, and a host without a desktop has none.</summary>
    public Action<Uri>? Launch { get; set; }

    /// <summary>False if the address is none that may be opened, or nothing here can open it.</summary>
    public bool Open(string address)
    {
        if (!Uri.TryCreate(address, UriKind.Absolute, out Uri? uri) || uri.Scheme is not ("http" or "https"))
        {
            _log.Warn($"'{address}' is no web address: not opened");
            return false;
        }
        if (Launch is null)
            return false;
        try
        {
            Launch(uri);
            return true;
        }
        catch (Exception e)
        {
            _log.Error($"{uri} can't be opened", e);
            return false;
        }
    }
}
