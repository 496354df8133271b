using Keel;

namespace Ostrel.Client.App;

/// <summary>Shows the game's sign over everything for three seconds.</summary>
public sealed class LogoPanel : Component
{
    public static LogoPanel? Show() => UiRoot.Open<LogoPanel>("LogoPanel");

    protected override void OnStarted() => Schedule(Node.Destroy, after: 3);
}
