namespace Orvanta.Common.proto;

public sealed partial class PlayerSailor
{
    /// <summary>A pile of experience books, which is listed among the sailors.</summary>
    public bool IsBook => Type == NewbieSailorType.ExperienceSailor;

    /// <summary>He stands in the catalogue, and belongs to nobody yet.</summary>
    public bool IsOffered => PlayerSailorId == 0;

    public bool HasStation => EquippedShipId > 0;

    public bool HasTalent => Talent is { Id: not 0 };

    public bool SeasonPassExclusive => new Attributes(Attributes).SeasonPassExclusive;

    public int SeasonPassNumber => new Attributes(Attributes).SeasonPassNumber;

    public DateTime LeaseExpirationTime => new Attributes(Attributes).LeaseExpirationTime;
}
