using Keel;

namespace Ostrel.Client.Platform;

/// <summary>What differs between the editions of the game for stores and regions. Keys come from the settings alone.</summary>
public static class GameVersionController
{
    private static GameSettings.PushKeys Push => GameSettings.Current.Push;

    /// <summary>The code that leads to the game on pictures that players share; null in an edition without a page of its own.</summary>
    public static Texture? GetShareCodeImg() => Engine.Current.Assets.Get<Texture>("Code/CodeImage_OSTREL");

    public static string GetAppStoreMarketChannel() => "AppStoreCN";

    public static string GetChannelId() => "12000A000000202100";

    public static string GetFirstPushAppKey() => Push.FirstAppKey;

    public static string GetSecondPushAppId() => Push.SecondAppId;

    public static string GetSecondPushAppKey() => Push.SecondAppKey;

    public static string GetSecondPushAppSecret() => Push.SecondAppSecret;
}
