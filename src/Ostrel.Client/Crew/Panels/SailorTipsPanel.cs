using Keel;

namespace Ostrel.Client.Crew;

/// <summary>Warns a player who is about to sail with stations unmanned.</summary>
public sealed class SailorTipsPanel : Component
{
    /// <summary>Runs when he sails all the same.</summary>
    public Action? curCallback { get; set; }

    public static SailorTipsPanel? Show() => UiRoot.Open<SailorTipsPanel>("SailorTipsPanel");

    private void OnJoinBattle()
    {
        curCallback?.Invoke();
        Node.Destroy();
    }

    private void OnAppointSailor()
    {
        MainUISwitchContrller.Instance.ChangeMenu(MainUIMenu.SailorPanel);
        Node.Destroy();
    }
}
