using System.Security.Cryptography;
using System.Text;
using System.Xml;
using System.Xml.Linq;

namespace Ostrel.Client.App;

/// <summary>The list of updates, as a server publishes it: XML behind one character that is dropped.</summary>
public static class ResourceList
{
    /// <exception cref="InvalidDataException">The list can't be read.</exception>
    public static IReadOnlyList<ResourceArchive> Parse(string text)
    {
        try
        {
            XElement doc = XElement.Parse(text.Length > 0 ? text[1..] : "");
            return [.. doc.Elements().Select(archive =>
            {
                XElement url = archive.Element("url") ?? throw new InvalidDataException("an archive has no address");
                return new ResourceArchive(new Uri(url.Value.Trim()), Util.Base64StringDecode(url.Attribute("info")?.Value ?? ""));
            })];
        }
        catch (Exception error) when (error is XmlException or FormatException)
        {
            throw new InvalidDataException("the list of updates can't be read: " + error.Message, error);
        }
    }

    /// <summary>
    /// Updates replace what the game reads, so they come from this machine, over https, or from anywhere when their list is
    /// signed.
    /// </summary>
    public static bool CanTrust(Uri address, string publicKey) =>
        publicKey.Length > 0 || address.Scheme == Uri.UriSchemeHttps || (address.Scheme == Uri.UriSchemeHttp && address.IsLoopback);

    /// <param name="signature">Made over the list's bytes with SHA-256 and the publisher's RSA key, in Base64.</param>
    public static bool IsSigned(byte[] list, string signature, string publicKey)
    {
        try
        {
            using var key = RSA.Create();
            key.ImportFromPem(publicKey);
            return key.VerifyData(list, Convert.FromBase64String(signature.Trim()), HashAlgorithmName.SHA256, RSASignaturePadding.Pkcs1);
        }
        catch (Exception error) when (error is CryptographicException or FormatException or ArgumentException)
        {
            Log.Default.ErrorFormat("the signature can't be checked: {0}", error.Message);
            return false;
        }
    }
}
