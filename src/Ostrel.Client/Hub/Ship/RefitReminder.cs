using Keel;
using Orvanta.Common.proto;
using Ostrel.Client.Ships;
using Ostrel.Rules.Catalogue;

namespace Ostrel.Client.Hub;

/// <summary>Finds out whether a ship has something that the player can research or buy next.</summary>
internal static class RefitReminder
{
    private static UserData Player => UserData.Instance;

    public static bool IsDue(ShipProto type, PlayerShip ship)
    {
        if (type.SeasonPassExclusive)
            return type.CanEquipItemList.Exists(component => !Holds(ship, component) && !WasSeenToday(component));

        // What the refit menu marks as ready, so that the reminder never leads to nothing.
        return type.CanEquipItemList.Exists(component => RefitOffer.For(new RefitChoice(type, component)).IsReadyResearch)
            || GameDataManager.ShareManager.AllShipProtos.Any(next =>
                next.PreShipProtos.Contains(type) && !next.CanBuyByDiamond && new ShipProgress(next).IsAffordable
            );
    }

    private static bool Holds(PlayerShip ship, Item component) =>
        ship.Components?.ResearchedComponents.Exists(held => held.ComponentId == component.Id) == true;

    /// <summary>The components of a season's ship cost no experience, so each is only pointed out until it was looked at.</summary>
    public static bool WasSeenToday(Item component)
    {
        string seen = Engine.Current.Preferences.GetText(SeenKey(component));
        return DateTime.TryParse(seen, out DateTime time) && Util.IsSameDay(time, Util.Clock.Time.GetLocalNow().DateTime);
    }

    public static void NoteSeen(Item component) =>
        Engine.Current.Preferences.Set(SeenKey(component), $"{Util.Clock.Time.GetLocalNow().DateTime:s}");

    private static string SeenKey(Item component) => $"SeasonTicketShipComponentTips{Player.Info?.Name}|{component.Id}";
}
