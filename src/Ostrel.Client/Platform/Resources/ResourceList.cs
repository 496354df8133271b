using System.Xml;
using System.Xml.Linq;

namespace Ostrel.Client.Platform;

/// <summary>The list of updates, as a server publishes it: XML behind one character that is dropped.</summary>
public static class ResourceList
{
    /// <exception cref="InvalidDataException">The list can't be read.</exception>
    public static IReadOnlyList<ResourceArchive> Parse(string text)
    {
        try
        {
            var doc = XElement.Parse(text.Length > 0 ? text[1..] : "");
            return
            [
                .. doc.Elements()
                    .Select(archive =>
                    {
                        XElement url = archive.Element("url") ?? throw new InvalidDataException("an archive has no address");
                        var address = new Uri(url.Value.Trim());
                        if (!CanTrust(address))
                            throw new InvalidDataException($"{address} is no safe place for an archive");
                        return new ResourceArchive(address, Util.Base64StringDecode(url.Attribute("info")?.Value ?? ""));
                    }),
            ];
        }
        catch (Exception error) when (error is XmlException or FormatException)
        {
            throw new InvalidDataException("the list of updates can't be read: " + error.Message, error);
        }
    }

    /// <summary>Updates replace what the game reads, so they come from this machine or over https.</summary>
    public static bool CanTrust(Uri address) =>
        address.Scheme == Uri.UriSchemeHttps || (address.Scheme == Uri.UriSchemeHttp && address.IsLoopback);
}
