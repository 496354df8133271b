using Keel;

namespace Ostrel.Client.Battle;

/// <summary>The button that keeps the lock on the current target while the view moves on.</summary>
public sealed class BattleAuxiliaryTarget : Component
{
    public Button Choose = null!;
    public Sprite Icon = null!;
    public Node Selected = null!;

    public void OnBtnAuxiliaryTarget() => GameCameraController.Instance?.StayLocking ^= true;

    protected override void OnStarted() => Choose.Clicked.Add(OnBtnAuxiliaryTarget);

    protected override void OnLateFrame()
    {
        Selected.Active = GameCameraController.Instance?.StayLocking == true;
        Icon.Name = Selected.Active ? "assist-on" : "assist-off";
    }
}
