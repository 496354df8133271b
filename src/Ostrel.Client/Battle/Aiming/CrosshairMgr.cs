using Keel;

namespace Ostrel.Client.Battle;

/// <summary>Decides which of the weapon crosshairs is on. Its widget's alpha fades them all.</summary>
public sealed class CrosshairMgr : Component
{
    public GunCrosshair GunCrosshair = null!;
    public SSCrosshair TorpedoCrosshair = null!;

    public GunCrosshair EnableDDCrosshair()
    {
        (GunCrosshair.Node.Active, TorpedoCrosshair.Node.Active) = (true, false);
        return GunCrosshair;
    }

    public SSCrosshair EnableSSCrosshair()
    {
        (GunCrosshair.Node.Active, TorpedoCrosshair.Node.Active) = (false, true);
        return TorpedoCrosshair;
    }

    public void Disable() => GunCrosshair.Node.Active = TorpedoCrosshair.Node.Active = false;
}
