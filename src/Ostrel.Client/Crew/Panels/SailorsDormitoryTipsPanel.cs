using Keel;

namespace Ostrel.Client.Crew;

/// <summary>Tells that the barracks are full, and leads to the VIP levels that enlarge them.</summary>
public sealed class SailorsDormitoryTipsPanel : Component
{
    public static void Show() => UiRoot.Open<SailorsDormitoryTipsPanel>("SailorsDormitoryTipsPanel");

    private void OnConfirm()
    {
        Node.Destroy();
        MainUISwitchContrller.Instance.ChangeMenu(MainUIMenu.VipPrefab);
    }
}
