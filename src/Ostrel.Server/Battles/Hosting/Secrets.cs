/*
 * Draws secrets from the cryptographic random generator and compares them in a time that does not
 * depend on where they differ.
 */
using System.Runtime.InteropServices;
using System.Security.Cryptography;

namespace Ostrel.Server.Battles;

/// <summary>The tokens and passwords of matches.</summary>
internal static class Secrets
{
    public static string New() => RandomNumberGenerator.GetHexString(32);

    public static bool Match(string secret, string offered) =>
        CryptographicOperations.FixedTimeEquals(MemoryMarshal.AsBytes(secret.AsSpan()), MemoryMarshal.AsBytes(offered.AsSpan()));
}
