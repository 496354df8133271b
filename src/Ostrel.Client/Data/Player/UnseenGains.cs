using Orvanta.Common.proto;
using Ostrel.Rules.Catalogue;

namespace Ostrel.Client.Data;

/// <summary>
/// What came of requests whose answers the player never got: the link stayed away until he had to log in again, or he closed the game. This
/// machine remembers what he had then; what he has more when the server tells his state anew is shown to him in port.
/// </summary>
public sealed class UnseenGains
{
    private readonly List<PlayerItem> _gains = [];

    public static UnseenGains Instance => Scope.Login.Get<UnseenGains>();

    private static long FuelPeriod => Math.Max(1, GameDataManager.ShareManager.GetGameOption(GameOptionType.FuelIncreaseSecond)) * 1000;

    private static KeptMessage<PlayerItems> Before => new("HeldUnanswered");

    /// <summary>No answer will come any more.</summary>
    /// <param name="unanswered">The commands for whose answers the player waits.</param>
    public static void Remember(IReadOnlyCollection<string> unanswered)
    {
        if (unanswered.Count == 0 || unanswered.Any(ShowsItselfLater) || UserData.Instance.Info is null)
            return;
        var before = new PlayerItems();
        before.Items.AddRange(Held());
        Before.Keep(before);
    }

    /// <summary>The server has told the player's state anew.</summary>
    public void Compare()
    {
        if (Before.Find() is not { } before)
            return;
        Before.Forget();
        ILookup<long, long> known = before.Items.ToLookup(item => item.Id, item => item.Value);
        List<PlayerItem> gains = Held();
        gains.RemoveAll(item => (item.Value -= known[item.Id].Sum()) <= 0);
        // Battles report themselves what they paid, and who has fought since on another machine knows what he has.
        if (!gains.Exists(item => item.Id == ItemId.RegularBattle || item.Id == ItemId.Get("ladder_battle")))
            Add(gains.Where(item => item.Id == ItemId.Rank || ItemManager.GetItemProto(item.Id) is { hideItem: 0 }));
    }

    public void Add(IEnumerable<PlayerItem> gains) => _gains.AddRange(gains);

    /// <summary>Hands them out once. The player's rank is among them if he was promoted.</summary>
    public List<PlayerItem> Take()
    {
        List<PlayerItem> gains = _gains.Merge();
        _gains.Clear();
        return gains;
    }

    /// <summary>What opened crates held, and what campaigns paid, is asked anew.</summary>
    private static bool ShowsItselfLater(string command) =>
        command == Commands.Player.OpenPackage.Name || command == Commands.Campaign.CommitCampaignBattle.Name;

    /// <summary>All that can be gained.</summary>
    private static List<PlayerItem> Held()
    {
        UserData player = UserData.Instance;
        List<PlayerItem> held = [.. player.PlayerItems?.Items ?? []];
        foreach (PlayerShip ship in player.Ships?.Ships.Where(static ship => ship.Status == ShipStatus.Normal) ?? [])
            Add(ship.PiShipId, 1, ship.IsPermanent ? 0 : ship.ExpiredAt - ship.GaindAt);
        foreach (PlayerAccessory accessory in player.PlayerAccessories?.Accessories ?? [])
            Add(accessory.PiAccessoryId, 1);
        foreach (PlayerSailor sailor in player.PlayerSailors.Values)
            Add(sailor.SailorTemplateId + FixedItemIds.FirstSailor, Math.Max(1, sailor.Count));
        // What flows into the tank by itself, one in each period, is no gain.
        if (player.Fuel is { } fuel)
            Add(ItemId.Fuel, fuel.Value + fuel.Bonus - (fuel.UpdatedAt / FuelPeriod));
        return held.Merge();

        void Add(long id, long count, long duration = 0) =>
            held.Add(
                new PlayerItem
                {
                    Id = id,
                    Value = count,
                    Duration = duration,
                }
            );
    }
}
