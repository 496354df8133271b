/*
 * Answers lease and season pass questions about an item from its JSON attribute text, with all
 * parsing left to the Attributes class.
 */
namespace Orvanta.Common.proto;

public sealed partial class PlayerItem
{
    public DateTime LeaseExpirationTime => View.LeaseExpirationTime;

    public int SeasonPassExp => View.SeasonPassExp;

    public List<long> SeasonPassReceivedLevels => View.SeasonPassReceivedLevels;

    /// <summary>
    /// Parses the text again on each access, so a changed text shows at once.
    /// </summary>
    private Attributes View => new(Attributes);

    public void GetDayTaskTimes(DateTime now, out DateTime begin, out DateTime end) => View.GetDayTaskTimes(now, out begin, out end);

    public void GetWeekTaskTimes(DateTime now, out DateTime begin, out DateTime end) => View.GetWeekTaskTimes(now, out begin, out end);
}
