namespace Orvanta.Common.proto;

public sealed partial class PlayerShip
{
    /// <summary>The player owns the ship, and not just for a limited time.</summary>
    public bool IsPermanent => Status == ShipStatus.Normal && ExpiredAt == 0;

    public bool SeasonPassExclusive => new Attributes(Attributes).SeasonPassExclusive;

    public DateTime LeaseExpirationTime => new Attributes(Attributes).LeaseExpirationTime;
}
