using System.Security.Cryptography;

namespace Orvanta.Common;

/// <summary>Proof that something comes from the publisher: RSA over SHA-256, with keys in PEM and signatures in Base64.</summary>
public static class Signatures
{
    public static string Make(byte[] content, string privateKey)
    {
        using var key = RSA.Create();
        key.ImportFromPem(privateKey);
        return Convert.ToBase64String(key.SignData(content, HashAlgorithmName.SHA256, RSASignaturePadding.Pkcs1));
    }

    /// <summary>False too when the key or the signature can't be read.</summary>
    public static bool Hold(byte[] content, string? signature, string publicKey)
    {
        try
        {
            using var key = RSA.Create();
            key.ImportFromPem(publicKey);
            return key.VerifyData(content, Convert.FromBase64String(signature ?? ""), HashAlgorithmName.SHA256, RSASignaturePadding.Pkcs1);
        }
        catch (Exception error) when (error is CryptographicException or FormatException or ArgumentException)
        {
            Log.Default.ErrorFormat("a signature can't be checked: {0}", error.Message);
            return false;
        }
    }
}
