using Ostrel.Client.Tutorials;

namespace Ostrel.Client.Seasons;

/// <summary>Greets a player in the hub with what his league has earned him.</summary>
public sealed class SeasonNews : HubPart
{
    public override void OnHubInitialised() => Check();

    public override void OnHubShownAgain() => Check();

    private static void Check()
    {
        if (Naming.IsDue)
            return;
        RankManager.Instance.CheckMeritUpgrade();
        RankManager.Instance.CheckMeritInherit();
    }
}
