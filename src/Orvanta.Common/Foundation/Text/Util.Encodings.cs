/*
 * Converts between texts, bytes, Base64 and hexadecimal, computes digests, and checks Game Center
 * signatures. Texts become bytes as UTF-8 throughout, and the digest methods hand their bytes to
 * one formatter that picks the letter case. The signature check rebuilds the signed bytes from its
 * arguments, then verifies them with the certificate's RSA key. No state is kept between calls.
 */
using System.Buffers.Binary;
using System.Security.Cryptography;
using System.Security.Cryptography.X509Certificates;
using System.Text;

namespace Orvanta.Common;

public static partial class Util
{
    public static string Base64Encode(string sourceStr) => Convert.ToBase64String(Encoding.UTF8.GetBytes(sourceStr));

    /// <summary>
    /// Malformed Base64 throws FormatException, but bytes that are no valid UTF-8 turn into
    /// replacement characters, so binary data doesn't survive this.
    /// </summary>
    public static string Base64StringDecode(string sourceStr) => Encoding.UTF8.GetString(Convert.FromBase64String(sourceStr));

    public static string ByteToHexStr(byte[]? bytes) => Convert.ToHexString(bytes ?? []);

    /// <summary>Reads hexadecimal digits of either case; blanks between them are skipped.</summary>
    public static byte[] StrToHexByte(string hexString) => Convert.FromHexString(hexString.Replace(" ", ""));

    /// <summary>
    /// The type's full name is needed because this method's own name hides it here.
    /// </summary>
    public static string MD5(string text, bool lowercase = false) =>
        Hex(System.Security.Cryptography.MD5.HashData(Encoding.UTF8.GetBytes(text)), lowercase);

    /// <summary>
    /// HashData takes the key first, the reverse of this method's parameters.
    /// </summary>
    public static string HmacSha1(string text, string encryptKey, bool lowercase = false) =>
        Hex(HMACSHA1.HashData(Encoding.UTF8.GetBytes(encryptKey), Encoding.UTF8.GetBytes(text)), lowercase);

    public static string HmacMd5(string text, string encryptKey, bool lowercase = false) =>
        Hex(HMACMD5.HashData(Encoding.UTF8.GetBytes(encryptKey), Encoding.UTF8.GetBytes(text)), lowercase);

    /// <summary>
    /// Fixes the byte order whatever the machine's own: 258 gives six zero bytes, then 1 and 2.
    /// </summary>
    public static byte[] ToBigEndianBytes(ulong value)
    {
        byte[] bytes = new byte[sizeof(ulong)];
        BinaryPrimitives.WriteUInt64BigEndian(bytes, value);
        return bytes;
    }

    /// <summary>The text that the Game Center signs for a player.</summary>
    public static byte[] ConcatGameCenterSignature(string playerId, string bundleId, ulong timestamp, string salt) =>
        [
            .. Encoding.UTF8.GetBytes(playerId),
            .. Encoding.UTF8.GetBytes(bundleId),
            .. ToBigEndianBytes(timestamp),
            .. Convert.FromBase64String(salt),
        ];

    /// <summary>
    /// Whether the Game Center vouches for a player. The caller has verified that the certificate is the Game
    /// Center's: any other would vouch for anybody.
    /// </summary>
    public static bool GameCenterValid(X509Certificate2 cert, string player, string bundle, ulong timestamp, string salt, string signature)
    {
        using RSA? key = cert.GetRSAPublicKey();
        byte[] signed = ConcatGameCenterSignature(player, bundle, timestamp, salt);
        // A certificate without an RSA key gives false before the signature is decoded; with one,
        // malformed Base64 throws instead of giving false.
        bool valid =
            key is not null
            && key.VerifyData(signed, Convert.FromBase64String(signature), HashAlgorithmName.SHA256, RSASignaturePadding.Pkcs1);
        Log.Default.DebugFormat("GameCenter {0} - {1} - {2} verify {3}", player, bundle, timestamp, valid ? "ok" : "error");
        return valid;
    }

    private static string Hex(byte[] digest, bool lowercase) => lowercase ? Convert.ToHexStringLower(digest) : Convert.ToHexString(digest);
}
