using Keel;
using Orvanta.Common.proto;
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

        long experience = Player.BattleExperience + ship.Experience;
        return type.CanEquipItemList.Exists(CanResearch)
            || GameDataManager.ShareManager.AllShipProtos.Any(next => next.PreShipProtos.Contains(type) && IsWithinReach(next, experience));

        bool CanResearch(Item component) =>
            !type.DefualtEquipItemList.Exists(item => item.Id == component.Id)
            && !UserData.HasComponent(ship, component.Id)
            && ItemManager.GetResearchExperience(component.Id) <= experience;
    }

    private static bool IsWithinReach(ShipProto next, long experience) =>
        Player.GetResearchedPlayerShip(next.ShipProtoId) is { } known
            ? known.Status is ShipStatus.Researched or ShipStatus.Sold && Player.GetItem("gold") >= next.PriceValue
            : next.ResearchExperience <= experience;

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
