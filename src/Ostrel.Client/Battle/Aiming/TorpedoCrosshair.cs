using Keel;

namespace Ostrel.Client.Battle;

/// <summary>Two marks beside the middle of the screen while a gun ship aims her torpedoes: green when a launcher bears.</summary>
public sealed class TorpedoCrosshair : Component
{
    public Sprite LeftSpr = null!,
        RightSpr = null!;
    public Color ValidColor,
        InvalidColor;

    public void SetVaild(bool isValid) => LeftSpr.Color = RightSpr.Color = isValid ? ValidColor : InvalidColor;

    protected override void OnFrame()
    {
        LeftSpr.Node.Active = RightSpr.Node.Active = GameShip.playerShip is { isSunk: false, Radar.IsTorpedoMode: true };
        if (LeftSpr.Node.Active)
            SetVaild(GameCameraController.Instance?.CheckTorpedoIsLocked() == true);
    }
}
