using System.Numerics;
using Keel;

namespace Ostrel.Client.Platform;

/// <summary>Mirrors the picture of a notched screen, to see a layout around the notch on either side.</summary>
public sealed class SimulatePhoneX : Component
{
    public Direction direction = Direction.right;
    private Direction _oldDirection;

    public enum Direction
    {
        left,
        right,
    }

    protected override void OnStarted()
    {
        Turn();
        if (Node.Child("Image") is { } image)
            image.Active = false;
    }

    protected override void OnFrame()
    {
        if (direction != _oldDirection)
            Turn();
    }

    private void Turn()
    {
        _oldDirection = direction;
        if (Node.Child("Image") is { } image)
            image.LocalScale = new Vector3(direction == Direction.left ? -1 : 1, 1, 1);
    }
}
