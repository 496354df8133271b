using System.Globalization;
using System.Text.RegularExpressions;

namespace Ostrel.Client.Platform;

/// <summary>Addresses of web pages, as tables and servers give them.</summary>
public static partial class WebAddress
{
    /// <summary>Puts values in place of {0} to {5}, escaped. All other braces belong to the address.</summary>
    public static string Fill(string? address, params object?[] values) =>
        Placeholder()
            .Replace(
                address ?? "",
                found =>
                {
                    int place = found.Value[1] - '0';
                    return place < values.Length
                        ? Uri.EscapeDataString(Convert.ToString(values[place], CultureInfo.InvariantCulture) ?? "")
                        : found.Value;
                }
            );

    /// <summary>Null for anything but a whole http or https address.</summary>
    public static string? HostOf(string? address) =>
        Uri.TryCreate(address, UriKind.Absolute, out Uri? uri) && uri.Scheme is "http" or "https" ? uri.IdnHost : null;

    [GeneratedRegex(@"\{[0-5]\}")]
    private static partial Regex Placeholder();
}
