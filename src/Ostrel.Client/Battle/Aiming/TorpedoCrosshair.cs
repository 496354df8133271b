using Keel;

namespace Ostrel.Client.Battle;

/// <summary>Two marks beside the middle of the screen while a gun ship aims her torpedoes: green when a launcher bears.</summary>
public sealed class TorpedoCrosshair : Component
{
    public Sprite LeftLine = null!,
        RightLine = null!;
    public Color ValidColor,
        InvalidColor;

    public void SetVaild(bool isValid) => LeftLine.Color = RightLine.Color = isValid ? ValidColor : InvalidColor;

    protected override void OnFrame()
    {
        LeftLine.Node.Active = RightLine.Node.Active = GameShip.playerShip is { isSunk: false, Radar.IsTorpedoMode: true };
        if (LeftLine.Node.Active)
            SetVaild(GameCameraController.Instance?.CheckTorpedoIsLocked() == true);
    }
}
