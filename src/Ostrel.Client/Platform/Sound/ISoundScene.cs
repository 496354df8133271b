namespace Ostrel.Client.Platform;

/// <summary>What the sounds depend on.</summary>
public interface ISoundScene
{
    /// <summary>The scripted tutorial battle has voices of its own.</summary>
    bool IsTutorialBattle { get; }

    /// <summary>Type and nation key of the ship in use, or null when the player has none.</summary>
    (string Type, string Nation)? EquippedShip { get; }

    /// <summary>Key name of an item's sub-family, or null when the catalogue lacks the item.</summary>
    string? SubFamilyOf(long itemId);
}
