using Keel;

namespace Ostrel.Client.Battle;

/// <summary>Decides which of the weapon crosshairs is on. Its widget's alpha fades them all.</summary>
public sealed class CrosshairMgr : Component
{
    public GunCrosshair gunCH = null!;
    public SSCrosshair ssCH = null!;

    public GunCrosshair EnableDDCrosshair()
    {
        (gunCH.Node.Active, ssCH.Node.Active) = (true, false);
        return gunCH;
    }

    public SSCrosshair EnableSSCrosshair()
    {
        (gunCH.Node.Active, ssCH.Node.Active) = (false, true);
        return ssCH;
    }

    public void Disable() => gunCH.Node.Active = ssCH.Node.Active = false;
}
