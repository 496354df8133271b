namespace Ostrel.Client.Platform;

/// <summary>Gives the sounds access to the player who is logged in.</summary>
public sealed class SoundScene : ISoundScene
{
    /// <summary>The tutorial sets it while its battle runs.</summary>
    public bool IsTutorialBattle { get; set; }

    public (string Type, string Nation)? EquippedShip =>
        UserData.Instance.GetShip(UserData.Instance.EquipedShipId) is { } ship
        && GameDataManager.ShareManager.GetShipProto(ship.PiShipId) is { } type
            ? (type.ShipType, type.ShipNation.KeyName)
            : null;

    public string? SubFamilyOf(long itemId) => ItemManager.GetItemProto(itemId)?.SubFamilie.KeyName;
}
