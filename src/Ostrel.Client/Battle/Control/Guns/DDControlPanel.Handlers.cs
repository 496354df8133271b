/*
 * Connects the weapon buttons and shortcut keys to the panel's choosing and firing methods. Bind
 * does this for one weapon button, whose node name tells OnModeButtonClicked the mode.
 */
using Keel;

namespace Ostrel.Client.Battle;

/// <remarks>The handlers of buttons and keys.</remarks>
public sealed partial class DDControlPanel
{
    private void Bind(AttackModeButton weapon)
    {
        weapon.Node.Need<Button>().Clicked.Add(OnAttackModeButtonClicked);
        weapon.FireKey.Pressed.Add(OnFireButtonClicked);
        weapon.SalvoKey.Pressed.Add(OnSalvoKey);
    }

    private void OnAttackModeButtonClicked()
    {
        if (GameShip.playerShip is not null)
            OnModeButtonClicked(Button.Current!.Node.Name);
    }

    private void OnSalvoKey()
    {
        // Set only while the request is raised, so a listener must read it during the event and
        // not later.
        WantsSalvo = true;
        OnFireButtonClicked();
        WantsSalvo = false;
    }

    private void SelectGuns() => Select(AttackMode.B_Fire);

    private void SelectTorpedoes() => Select(AttackMode.B_Torpedo);

    private void SelectDepthCharges() => Select(AttackMode.B_Depthcharge);

    private void SelectHE() => SelectShells(wantsHE: true);

    private void SelectAP() => SelectShells(wantsHE: false);

    private void SelectShells(bool wantsHE)
    {
        SelectGuns();
        // OnHEAPButtonClicked toggles, so a key for the shells already chosen must not reach it,
        // or it would swap them.
        if (isHE != wantsHE)
            OnHEAPButtonClicked();
    }
}
