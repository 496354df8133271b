using Keel;

namespace Ostrel.Client.Ui;

/// <summary>The plate with a player's VIP level. His name is gilded with it.</summary>
public static class VipBadge
{
    private const long HighestShown = 999;

    public static string Plate(long level) => level > 0 ? "0vipBG1" : "VIPBg";

    public static void Write(long level, Label onPlate, Label playerName)
    {
        bool isVip = level > 0;
        onPlate.Text = isVip ? $"VIP {Math.Min(level, HighestShown)}" : "VIP";
        onPlate.Color = onPlate.Engine.Assets.Style.Color(isVip ? "onAccent" : "dim");
        playerName.Color = playerName.Engine.Assets.Style.Color(isVip ? "premium" : "text");
    }
}
