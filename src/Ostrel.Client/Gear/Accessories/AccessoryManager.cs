using Orvanta.Common.proto;
using Ostrel.Rules.Catalogue;

namespace Ostrel.Client.Gear;

/// <summary>What the player does with his accessories. The server pushes none of these changes, so each reply is applied here.</summary>
public static class AccessoryManager
{
    /// <summary>From this quality on, recycling asks first.</summary>
    private const int RareQuality = 4;

    /// <summary>The accessories that no ship wears, in the order of the player's list.</summary>
    public static IEnumerable<PlayerAccessory> Spare => All.Where(static accessory => !accessory.IsFitted);

    public static long RoomInBox =>
        GameTables.Accessories.RoomInBox(Player.Info!.PrecisionPartsBoxLevel, Player.GetPrecisionPartItemValue());

    private static UserData Player => UserData.Instance;

    private static List<PlayerAccessory> All => Player.PlayerAccessories?.Accessories ?? [];

    public static bool IsAccessoryCanEquip(PlayerAccessory accessory, AccessoryType type, ShipProto ship) =>
        !accessory.IsFitted && accessory.Kind.Slot == type && accessory.Kind.Fits(ship) && !accessory.IsExpired;

    /// <summary>Whether a spare accessory fits the slot and is of higher quality than what is in it, if anything is.</summary>
    public static bool HasBetterAccessory(PlayerAccessory? fitted, AccessoryType type, ShipProto ship) =>
        All.Exists(other => other.Kind.QualityId > (fitted?.Kind.QualityId ?? 0) && IsAccessoryCanEquip(other, type, ship));

    /// <summary>Fits an accessory in place of what the slot holds; null empties the slot.</summary>
    public static void SetShipInuseAccessory(long shipId, AccessoryType type, PlayerAccessory? accessory) =>
        Commands.Player.SetShipInuseAccessory.Ask(
            new SetShipAccessoryRequest
            {
                PlayerShipId = shipId,
                Index = (int)type,
                PlayerAccesoryId = accessory?.Id ?? 0,
            },
            _ =>
            {
                if (Player.GetShip(shipId) is not { } ship)
                    return;
                ship.Accessories.RemoveAll(slot => slot.Index == (int)type);
                ship.Accessories.Add(new PlayerShipAccessory { Index = (int)type, Accessory = accessory });
                ship.Accessories.Sort(static (a, b) => a.Index.CompareTo(b.Index));
                Player.InitEquipedAccessoryIdSet();
                Announce(ShipTopics.AccessoryChanged);
            }
        );

    /// <param name="done">Runs after the merge, whether luck held or not.</param>
    public static void ComoposeAccessory(IEnumerable<PlayerAccessory> used, Action done)
    {
        Ints request = IdsOf(used);
        Commands.Player.ComposeAccessory.Ask(
            request,
            reply =>
            {
                All.RemoveAll(accessory => request.Values.Contains(accessory.Id));
                if (reply.Accessory is { } made)
                {
                    Player.ReceiveAccessory(made);
                    PlayerItem prize = new() { Id = made.PiAccessoryId, Value = 1 };
                    GameUtil.ShowItemsPanel([prize], "配件合成", ShowItemsFormBoxType.accessorySucceed);
                }
                else
                {
                    GameUtil.ShowItemsPanel(reply.FailureBackItems, "配件合成", ShowItemsFormBoxType.accessoryFailed);
                }
                done();
                Announce(PlayerTopics.AccessoriesChanged);
            }
        );
    }

    /// <summary>What recycling would give now: precision parts beyond the box's room are left out.</summary>
    public static List<PlayerItem> RecycleGains(IEnumerable<PlayerAccessory> accessories, out long lostParts)
    {
        List<PlayerItem> gains = GameTables.Accessories.RecycleYield(accessories);
        PlayerItem? parts = gains.Find(static gain => gain.Id == ItemId.PrecisionParts);
        lostParts = Math.Max(0, (parts?.Value ?? 0) - RoomInBox);
        parts?.Value -= lostParts;
        return gains.FindAll(static gain => gain.Value > 0);
    }

    /// <summary>Recycles accessories; rare and upgraded ones only after a question.</summary>
    public static void ConfirmRecycleAccessory(IEnumerable<PlayerAccessory> recycleList)
    {
        List<PlayerAccessory> chosen = [.. recycleList];
        if (chosen.Count == 0)
            GameUtil.Infor("AccessoriesRecoveryTips");
        else if (chosen.Exists(static accessory => accessory.Kind.QualityId >= RareQuality || accessory.Level > 0))
            GameUtil.Alert(Localized.Text("AccessoriesRecoveryConfirmTips"), () => RecycleAccessory(chosen));
        else
            RecycleAccessory(chosen);
    }

    public static void UpgradeAccessory(PlayerAccessory accessory, int targetLevel, Action done) =>
        Commands.Player.UpgradeAccessory.Ask(
            new UpgradePlayerAccessoryRequest { TargetLevel = targetLevel, Accessory = accessory },
            reply => Adopt(accessory, reply.Accessory!, done)
        );

    public static void ResetAccessory(PlayerAccessory accessory, Action done) =>
        Commands.Player.ResetAccessory.Ask(accessory, reply => Adopt(accessory, reply.Accessory!, done));

    /// <summary>The ship is gone: what was fitted to her is in store again.</summary>
    public static void CleanExpiredShipAccessory(PlayerShip playerShip)
    {
        foreach (PlayerShipAccessory slot in playerShip.Accessories)
        {
            if (slot.Accessory is { } fitted)
                Player.RemoveEquipedAccessoryId(fitted.Id);
            slot.Accessory = null;
        }
    }

    private static void RecycleAccessory(List<PlayerAccessory> chosen)
    {
        List<PlayerItem> gains = RecycleGains(chosen, out _);
        Commands.Player.RecoverAccessory.Ask(
            IdsOf(chosen),
            _ =>
            {
                All.RemoveAll(chosen.Contains);
                GameUtil.ShowItemsPanel(gains, "配件回收");
                Announce(PlayerTopics.AccessoriesChanged);
            }
        );
    }

    private static void Adopt(PlayerAccessory accessory, PlayerAccessory changed, Action done)
    {
        accessory.Become(changed);
        done();
        Announce(PlayerTopics.AccessoriesChanged);
    }

    private static Ints IdsOf(IEnumerable<PlayerAccessory> accessories)
    {
        var ids = new Ints();
        ids.Values.AddRange(accessories.Select(static accessory => accessory.Id));
        return ids;
    }

    private static void Announce([Topic] string topic) => NotificationCenter.DefaultCenter.Announce(topic);
}
