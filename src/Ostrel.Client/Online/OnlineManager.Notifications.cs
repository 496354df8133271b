using Orvanta.Common.proto;

namespace Ostrel.Client.Online;

/// <remarks>For platforms that can notify a player while the game is closed.</remarks>
public sealed partial class OnlineManager
{
    /// <param name="token">The id under which the platform's notification service knows this device.</param>
    public static void UpdatePushToken(string token) =>
        ServiceConnection.RequestAsync(
            Commands.Player.UpdatePushToken,
            new PushToken { Platform = DevicePlatform.PC, Token = token },
            reply =>
            {
                if (!reply.Success)
                    GameManager.ShareManager().AddStaticMessageBox(reply.Error ?? "");
            }
        );
}
