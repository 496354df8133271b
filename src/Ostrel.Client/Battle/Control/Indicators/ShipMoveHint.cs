using System.Numerics;
using Keel;

namespace Ostrel.Client.Battle;

/// <summary>Chains of arrows on the sea that show where the ordered gear and rudder take the own ship.</summary>
public sealed class ShipMoveHint : Component
{
    private const float Amidships = 0.1f,
        SteerageKnots = 5;

    public int ArrowNum = 5;

    /// <summary>The spacing and the size of the arrows, in ship lengths.</summary>
    public float ArrowDistance = 0.16f,
        ArrowSize = 0.09f;

    /// <summary>Degrees from one arrow of a turning chain to the next.</summary>
    public float ArrowRotation = 10;

    public Color ForwardColor = Color.White,
        BackwardColor = Color.White;

    private bool _isOn,
        _isDrawn;

    public enum DirectionTag
    {
        Up = 0,
        Down = 1,
        Left = 2,
        Right = 3,
        Stop = 4,
    }

    public DirectionTag Dir { get; private set; } = DirectionTag.Stop;

    /// <summary>Below steerage speed the gear decides which way she moves. Astern, the rudder turns her the other way.</summary>
    public static DirectionTag Wanted(float gear, float rudder, float knots) =>
        MathF.Abs(rudder) >= Amidships ? (rudder < 0 == (knots >= SteerageKnots || gear >= 0) ? DirectionTag.Left : DirectionTag.Right)
        : gear >= 1 ? DirectionTag.Up
        : gear < 0 ? DirectionTag.Down
        : DirectionTag.Stop;

    public void OnTurnRemindChanged(int value) => _isOn = value == 1;

    protected override void OnShown() => _isOn = PlayerSettings.TurnReminder;

    protected override void OnLateFrame()
    {
        if (BattleManager.Current.IsMyShipSunk() || BattleManager.Current.IsBattleEnd)
        {
            Node.Destroy();
            return;
        }
        if (JoystickController.Own is not { Ship: var ship } helm)
            return;
        Node.Position = WaterShapes.LevelOf(ship.Node.Position);
        Node.Rotation = Angles.ToRotation(0, Angles.YawOf(ship.Node.Forward));
        DirectionTag wanted = Wanted(helm.Stall, helm.TurningInput, GameUtil.GetKtByMps(ship.Physics.ForwardSpeed));
        // The stick's own arrows lie in the same place, and the telescope would look along them.
        bool isDrawn =
            _isOn && GameJoystick.Touch == default && GameCameraController.Instance?.CurState != GameCameraController.StateType.sniper;
        if ((wanted, isDrawn) == (Dir, _isDrawn))
            return;
        (Dir, _isDrawn) = (wanted, isDrawn);
        Draw(isDrawn ? wanted : DirectionTag.Stop, ship.ShipLength);
    }

    private void Draw(DirectionTag hint, float shipLength)
    {
        WaterShapes shapes = Node.Need<WaterShapes>();
        float turn = hint switch
        {
            DirectionTag.Left => -ArrowRotation,
            DirectionTag.Right => ArrowRotation,
            _ => 0,
        };
        shapes.Begin();
        if (hint == DirectionTag.Up || turn != 0)
            Chain(0, ForwardColor);
        if (hint == DirectionTag.Down || turn != 0)
            Chain(180, BackwardColor);
        shapes.End();

        void Chain(float yaw, Color color)
        {
            Vector3 at = WaterShapes.Along(yaw) * (shipLength / 2);
            for (int i = 1; i <= ArrowNum; i++, yaw += turn)
            {
                float scale = i == ArrowNum ? 1.5f : 1;
                at += WaterShapes.Along(yaw) * (ArrowDistance * shipLength * scale);
                shapes.Chevron(
                    at,
                    yaw,
                    ArrowSize * shipLength * scale,
                    color.WithAlpha(color.A * float.Lerp(0.3f, 1, (float)i / ArrowNum))
                );
            }
        }
    }
}
