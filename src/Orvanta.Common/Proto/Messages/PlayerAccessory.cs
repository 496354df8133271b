/*
 * Answers pass and lease questions by parsing the JSON attribute text anew on each access.
 */
namespace Orvanta.Common.proto;

public sealed partial class PlayerAccessory
{
    public bool SeasonPassExclusive => new Attributes(Attributes).SeasonPassExclusive;

    public DateTime LeaseExpirationTime => new Attributes(Attributes).LeaseExpirationTime;
}
