namespace Orvanta.Common.proto;

public sealed partial class PlayerSailor
{
    public bool SeasonPassExclusive => new Attributes(Attributes).SeasonPassExclusive;

    public int SeasonPassNumber => new Attributes(Attributes).SeasonPassNumber;

    public DateTime LeaseExpirationTime => new Attributes(Attributes).LeaseExpirationTime;
}
