using Keel;
using Orvanta.Common.proto;

namespace Ostrel.Client.Data;

/// <summary>A message that this machine keeps for the player, also after the game was closed.</summary>
/// <param name="Name">Of its <see cref="OwnPreferences"/>.</param>
public readonly record struct KeptMessage<T>(string Name)
    where T : WireMessage, new()
{
    private static Preferences Preferences => Engine.Current.Preferences;

    private string Key => OwnPreferences.Key(Name);

    public void Keep(T message) => Preferences.Set(Key, Convert.ToBase64String(message.ToBytes()));

    public void Forget() => Preferences.Delete(Key);

    /// <summary>Null if there is none.</summary>
    public T? Find()
    {
        try
        {
            return Preferences.GetText(Key) is { Length: > 0 } text ? WireMessage.Decode<T>(Convert.FromBase64String(text)) : null;
        }
        catch (Exception damaged) when (damaged is FormatException or ProtoException)
        {
            Log.Default.Error(damaged);
            Forget();
            return null;
        }
    }
}
