using Keel;

namespace Ostrel.Client.Ui;

/// <summary>The plate with a player's VIP level. His name is gilded with it.</summary>
public static class VipBadge
{
    private const long HighestShown = 999;

    public static void Show(long level, Sprite plate, Label onPlate, Label playerName)
    {
        bool isVip = level > 0;
        plate.Name = isVip ? "0vipBG1" : "VIPBg";
        plate.Node.Get<Button>()?.NormalSprite = plate.Name;
        onPlate.Text = isVip ? $"VIP {Math.Min(level, HighestShown)}" : "VIP";
        onPlate.Color = onPlate.Engine.Assets.Style.Color(isVip ? "onAccent" : "dim");
        playerName.Color = playerName.Engine.Assets.Style.Color(isVip ? "premium" : "text");
    }

    /// <summary>Computer captains have the mark of their kind in its place.</summary>
    public static void ShowComputer(Sprite plate, Label onPlate)
    {
        plate.Name = "ComputerPlate";
        onPlate.Key = "computer_captain";
        onPlate.Color = onPlate.Engine.Assets.Style.Color("info");
    }
}
