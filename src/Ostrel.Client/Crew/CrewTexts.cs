/*
 * Turns crew data into display strings, colours and price labels for the crew's panels and tips.
 * Many methods are extensions that find a name by id through SailorManager or ItemManager and pass
 * its key to Localized.Text. Longer descriptions are put together from the shorter ones. A price
 * is shown either as a fixed amount or as a function of the event offers, which lets the label
 * work it out again.
 */
using System.Globalization;
using Keel;
using Orvanta.Common.Battle;
using Orvanta.Common.proto;
using Ostrel.Rules.Shop;

namespace Ostrel.Client.Crew;

/// <summary>How sailors, jobs and talents are put into words and colours.</summary>
public static class CrewTexts
{
    /// <summary>By catalogue quality, from 0 to 4. Talents use 1 to 4.</summary>
    public static Color ColorOf(int quality) => Style($"grade{Math.Clamp(quality, 0, 4) + 1}");

    public static Color Style(string name) => Engine.Current.Assets.Style.Color(name);

    /// <summary>
    /// The invariant culture keeps the separators alike in every locale: 12345 gives "12,345", and
    /// 0 still gives "0".
    /// </summary>
    public static string Number(long number) => number.ToString("#,0", CultureInfo.InvariantCulture);

    /// <summary>
    /// Takes a fraction, since % in the format multiplies by 100: 0.125 gives "+12.50%", -0.05
    /// gives "-5.00%", and 0 has no sign.
    /// </summary>
    public static string Percent(double share) => share.ToString("+0.00%;-0.00%;0.00%", CultureInfo.InvariantCulture);

    public static string Soft(string text) => $"[A9BDCFFF]{text}[-]";

    public static string Good(string text) => $"[5ECB94FF]{text}[-]";

    public static string Name(this PlayerSailor sailor) => Localized.Text(sailor.I18nName ?? "");

    /// <summary>How long a rented sailor stays.</summary>
    /// <param name="hardMode">To the hour.</param>
    public static string Lease(PlayerSailor sailor, bool hardMode) =>
        GameUtil.CountDownTimeFormatStringForSeasonItem(true, sailor.LeaseExpirationTime, isStopTime: true, hardMode);

    public static string Name(this SailorTemplate job) => Localized.Text(job.I18NTitle);

    public static string Name(this SailorStationId station) => Localized.Text(station.ToString());

    /// <summary>
    /// A nation that is not in the dictionary gives an empty sprite name instead of an exception.
    /// </summary>
    public static string Flag(long nation) =>
        ItemManager.ShipNationDictionary.GetValueOrDefault(nation) is { } known ? $"{known.KeyName}_flag" : "";

    public static string Nation(long nation) => Localized.Text(ItemManager.ShipNationDictionary.GetValueOrDefault(nation)?.In18nName ?? "");

    public static string List(IEnumerable<string> names) => string.Join(Localized.Text("LocalizeString303"), names);

    /// <summary>
    /// The newcomer's job has one text for all stations; for other jobs the effective positions are
    /// named one by one.
    /// </summary>
    public static string Stations(this SailorTemplate job) =>
        job.Id == SailorCareers.Newcomer ? Localized.Text("AllPosTips") : List(job.EffectivePositions.Select(Name));

    public static string Name(this SailorTalentLevel level) =>
        $"{Localized.Text(SailorManager.Rules.Talents[level.TalentId].I18NName)} {GameUtil.GetRomanNumeralByLevel(level.Level)}";

    public static string Describe(this SailorTalentLevel level) => $"{Localized.Text(level.I18NDescription)} {Good(Percent(level.Share))}";

    /// <summary>
    /// Name, stations and then one line per skill. The shares are valued at the level passed in, so
    /// the same job reads differently at another level.
    /// </summary>
    public static string Describe(this SailorTemplate job, int level) =>
        string.Join('\n', [job.Name(), Soft(job.Stations()), .. job.Skills.Select(skill => Line(SkillValue.Of(skill, level)))]);

    public static string Describe(this PlayerItem price) =>
        $"{Number(price.Value)} {Localized.Text(ItemManager.GetItemProto(price.Id)!.NameKey)}";

    public static void Show(this PriceLabel label, PlayerItem price) =>
        label.SetPrice(ItemManager.GetItemProto(price.Id)!.KeyName, price.Value);

    /// <summary>Shows what something costs now, beside what it costs without an event.</summary>
    public static void Show(this PriceLabel label, Func<EventOffers, PlayerItem> price) =>
        label.Follow(() =>
        {
            // The function is called twice, with the running offers and with none. Only the amount
            // is taken from the second call, so both must give a price in the same currency. It
            // may run again whenever the label follows a change.
            PlayerItem now = price(SailorManager.Offers);
            label.SetPrice(ItemManager.GetItemProto(now.Id)!.KeyName, now.Value, full: price(EventOffers.None).Value);
        });

    private static string Line(SkillValue skill) => $"{skill.Effect} {Good(Percent(skill.Share))}";
}
