using Keel;

namespace Ostrel.Client.Live;

/// <summary>The menu with the events of a player's first days.</summary>
public sealed class NewBieActivityPanel : Component
{
    public ActivityBoard Board = null!;

    protected override void OnStarted() => Board.Show(ActivityTab.Newcomers);
}
