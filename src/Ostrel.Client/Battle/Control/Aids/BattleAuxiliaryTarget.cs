using Keel;

namespace Ostrel.Client.Battle;

/// <summary>The button that keeps the lock on the current target while the view moves on.</summary>
public sealed class BattleAuxiliaryTarget : Component
{
    public Button btnAuxiliaryTarget = null!;
    public Sprite sprIcon = null!;
    public Node Selected = null!;

    public void OnBtnAuxiliaryTarget() => GameCameraController.Instance?.StayLocking ^= true;

    protected override void OnStarted() => btnAuxiliaryTarget.Clicked.Add(OnBtnAuxiliaryTarget);

    protected override void OnLateFrame()
    {
        Selected.Active = GameCameraController.Instance?.StayLocking == true;
        sprIcon.Name = Selected.Active ? "assist-on" : "assist-off";
    }
}
