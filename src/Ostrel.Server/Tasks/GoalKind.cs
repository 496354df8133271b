namespace Ostrel.Server.Tasks;

/// <summary>What tasks, events and achievements count. The numbers are those of condition_type in the task table.</summary>
public enum GoalKind
{
    Battle = 1,
    Victory = 2,
    ShipSunk = 3,
    Damage = 4,
    MinuteOnline = 5,
    ShipResearched = 6,
    ComponentResearched = 7,
    BookUsed = 8,
    TorpedoHit = 9,
    CrateOpened = 10,
    Expedition = 11,
    CampaignBattle = 12,
    SailorRecruited = 13,
    AccessoryFitted = 14,
    Rank = 15,

    /// <summary>Done by whoever is there to be given the task.</summary>
    Muster = 16,
    BerthBought = 17,

    /// <summary>A ship came to the player, however that came about.</summary>
    ShipGained = 18,

    /// <summary>An order for real money was paid.</summary>
    Payment = 19,

    /// <summary>An account of a partner was bound.</summary>
    PartnerBound = 20,

    /// <summary>A new player has named this one as his friend.</summary>
    Invitation = 21,
    LadderBattle = 100,
}
