namespace Ostrel.Client.Battle;

/// <summary>What passes between the player's own carrier and her panel.</summary>
public static class CarrierTopics
{
    /// <summary>An order for the current squadron: a ship, a point, or a point and the direction of the torpedo run.</summary>
    public const string GoToAttack = "GoToAttack";

    public const string TurnBackCurrentPlane = "TurnBackCurrentPlane";

    /// <summary>With the squadron's id, a long.</summary>
    public const string ChangeControlPlane = "ChangeControlPlane";

    /// <summary>With true for the top view.</summary>
    public const string OnCarrierViewChanged = "OnCarrierViewChanged";

    /// <summary>With the carrier and the list of her squadrons.</summary>
    public const string CreateUIPlaneButtons = "CreateUIPlaneButtons";

    public const string OnCarrierSink = "OnCarrierSink";

    /// <summary>With the squadron's id, an int, and the seconds that are left.</summary>
    public const string RefreshPlaneButtonCDTime = "RefreshPlaneButtonCDTime";

    // These come with the squadron.
    public const string OnCurrentControlPlaneChanged = "OnCurrentControlPlaneChanged",
        OnPlaneStateChanged = "OnPlaneStateChanged",
        OnPlaneLostTarget = "OnPlaneLostTarget",
        RefreshTeamPlaneCount = "RefreshTeamPlaneCount";
}
