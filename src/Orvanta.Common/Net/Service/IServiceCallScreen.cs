namespace Orvanta.Common.Net.Service;

/// <summary>What the player sees of service calls, and the links that a time-out closes. The client implements it.</summary>
public interface IServiceCallScreen
{
    /// <summary>Shows that the game waits for a reply, and blocks input until then. It is on or off, not counted.</summary>
    void ShowIndicator();

    void HideIndicator();

    /// <summary>A message box with one button.</summary>
    void ShowMessage(string text);

    /// <summary>Closes the link to the game server and the one to the battle, so that both are made anew.</summary>
    void CloseLinks();
}
