using System.Security.Cryptography;
using System.Text;
using Keel;

namespace Ostrel.Client.Online;

/// <summary>
/// What the last login left on this machine. Its token opens the player's account, so it is encrypted with a key that lies
/// apart from the preferences.
/// </summary>
public static class StoredLogin
{
    private const string TokenKey = "login-token";
    private const int NonceSize = 12,
        TagSize = 16,
        KeySize = 32;

    private static byte[] Key => SecretFile.ReadOrMake("login.key", KeySize);

    /// <summary>Empty when there is none, or none that this machine can read.</summary>
    public static string Token
    {
        get
        {
            string stored = Engine.Current.Preferences.GetText(TokenKey);
            return stored.Length == 0 ? "" : Decrypt(stored);
        }
        set => Engine.Current.Preferences.Set(TokenKey, Encrypt(value));
    }

    public static void ForgetToken() => Engine.Current.Preferences.Delete(TokenKey);

    private static string Encrypt(string text)
    {
        byte[] plain = Encoding.UTF8.GetBytes(text),
            stored = new byte[NonceSize + TagSize + plain.Length];
        Span<byte> nonce = stored.AsSpan(0, NonceSize);
        RandomNumberGenerator.Fill(nonce);
        using var aes = new AesGcm(Key, TagSize);
        aes.Encrypt(nonce, plain, stored.AsSpan(NonceSize + TagSize), stored.AsSpan(NonceSize, TagSize));
        return Convert.ToBase64String(stored);
    }

    private static string Decrypt(string text)
    {
        try
        {
            ReadOnlySpan<byte> stored = Convert.FromBase64String(text);
            byte[] plain = new byte[stored.Length - NonceSize - TagSize];
            using var aes = new AesGcm(Key, TagSize);
            aes.Decrypt(stored[..NonceSize], stored[(NonceSize + TagSize)..], stored.Slice(NonceSize, TagSize), plain);
            return Encoding.UTF8.GetString(plain);
        }
        catch (Exception error) when (error is FormatException or CryptographicException or OverflowException or ArgumentException)
        {
            Log.Default.Warn("the stored login can't be read: a new one is needed");
            return "";
        }
    }
}
