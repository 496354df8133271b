namespace Ostrel.Client.Modes;

/// <summary>Back in port, a team is over, and invitations that came during a battle are shown.</summary>
public sealed class TeamGreeting : HubPart
{
    public override void OnHubRunning()
    {
        TeamManager.Instance.Clear();
        Schedule(TeamMessage.ShowNext, after: 1);
    }
}
