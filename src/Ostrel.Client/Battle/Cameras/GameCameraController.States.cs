/*
 * Switches the battle camera between its gun, torpedo, depth-charge and sniper views. Attack mode
 * and sniper mode changes become operations for Process, which ends the current state before it
 * begins the next. Beginning a state picks the node to follow, then either raises the sniper flag
 * or sets height, distance and tilt. UpdateInput reads the resulting state to decide how much of
 * the mouse motion reaches the free-look camera.
 */
using System.Numerics;

namespace Ostrel.Client.Battle;

/// <remarks>The four views. Each has a height and a distance that suit the followed ship, and takes its part of the mouse motion.</remarks>
public sealed partial class GameCameraController
{
    private const float DepthChargeTilt = 30,
        Awash = -0.5f,
        HighestDivedEye = -0.7f;

    public enum StateType
    {
        bullet = 0,
        torpedo = 1,
        depthcharge = 2,
        sniper = 3,
    }

    public enum Operation
    {
        switchToGun = 0,
        switchToTorpedo = 1,
        switchToDepthcarge = 2,
        turnOnSniper = 3,
        turnOffSniper = 4,
    }

    public StateType CurState { get; private set; }

    /// <summary>An operation that leads nowhere from the current state changes nothing.</summary>
    public void Process(Operation operation)
    {
        StateType next = operation switch
        {
            Operation.switchToGun => StateType.bullet,
            Operation.switchToTorpedo => StateType.torpedo,
            Operation.switchToDepthcarge => StateType.depthcharge,
            Operation.turnOnSniper => StateType.sniper,
            _ => CurState,
        };
        if (next != CurState)
        {
            OnEnd(CurState);
            OnBegin(next);
        }
        else if (operation == Operation.turnOffSniper && CurState == StateType.sniper)
            OnEnd(CurState);
        else
            Log.Default.DebugFormat("Camera state {0} has no operation {1}", CurState, operation);
    }

    /// <summary>Enters a state without leaving the current one.</summary>
    public void OnBegin(StateType state)
    {
        CurState = state;
        // The torpedo view keeps the node already followed, such as a mount given to
        // SetTorpedoTurretPivot; the other views return to the ship.
        if (state != StateType.torpedo)
            HandCamera.FollowTransform = CameraFollowTransform;
        if (state == StateType.sniper)
        {
            // Height and distance stay those of the previous view, since the sniper view takes
            // neither from the ship's length.
            FreeCamera.UnderSniper = true;
            return;
        }
        SetCameraHeightAndDistanceRelativeToShip(state);
        SetFreeCameraTiltAngle(state == StateType.depthcharge ? DepthChargeTilt : 0);
    }

    public void OnEnd(StateType state)
    {
        if (state == StateType.sniper)
            FreeCamera.UnderSniper = false;
    }

    public void SetCameraHeightAndDistanceRelativeToShip(StateType state)
    {
        // Before scaling, a length of 100 gives the gun view height 22 and distance 82, torpedo 22
        // and 76, depth charge 10 and 105.
        if (FollowedShip is not { ShipLength: var length } || state == StateType.sniper)
            return;
        (float height, float distance) = state switch
        {
            StateType.bullet => (0.2f * length + 2, 0.8f * length + 2),
            StateType.torpedo => (0.2f * length + 2, 0.75f * length + 1),
            _ => (10, length + 5),
        };
        SetCameraHeightAndDistance(height, state == StateType.depthcharge ? distance : distance * DistanceScale);
    }

    private void On_AttackModeChange(DDControlPanel.AttackMode mode)
    {
        if (mode == DDControlPanel.AttackMode.B_Fire)
            Process(Operation.switchToGun);
        else if (mode == DDControlPanel.AttackMode.B_Torpedo)
            Process(Operation.switchToTorpedo);
        else if (mode == DDControlPanel.AttackMode.B_Depthcharge)
            Process(Operation.switchToDepthcarge);
    }

    private void OnSinperModeChange(bool isOpen)
    {
        // Closing returns to the guns only from the sniper state, so a view already chosen by an
        // attack mode change is kept.
        if (isOpen)
            Process(Operation.turnOnSniper);
        else if (CurState == StateType.sniper)
            Process(Operation.switchToGun);
    }

    private void UpdateInput(Vector2 look)
    {
        // Gun and torpedo views tilt only without auto-aim, the sniper view with or without it,
        // the depth-charge view in neither case.
        bool tilts = CurState == StateType.sniper || CurState != StateType.depthcharge && !AutoAim;
        if (CurState == StateType.bullet && FollowedShip is { ShipType: GameShip.GameShipType.Submarine } boat)
        {
            tilts = false;
            // The view dives and surfaces with her: from the other side of the water she can't be seen.
            float height = boat.Node.Position.Y;
            // With the boat at -0.6 the height is -0.1, at -3 it is 1.5; added to her own, that
            // puts the rig's goal at -0.7 or deeper.
            SetCameraHeight(height > Awash ? 3 : MathF.Min(1.5f, HighestDivedEye - height));
        }
        FreeCamera.InputValue = tilts ? look : look with { Y = 0 };
    }
}
