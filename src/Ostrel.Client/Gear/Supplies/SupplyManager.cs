using System.Text.Json.Nodes;
using Orvanta.Common.proto;
using Ostrel.Client.Hub;
using Ostrel.Client.Ships;
using Ostrel.Rules.Catalogue;

namespace Ostrel.Client.Gear;

/// <summary>What a ship's consumable slots take and hold, and the commands that fill them.</summary>
public static class SupplyManager
{
    /// <summary>For each slot of a type of ship, the consumables that it accepts.</summary>
    public static List<List<Item>> GetShipSupplyItems(long shipProtoId) =>
        [
            .. Slots("GetShipSupplyItemIdById", "consume_limit", shipProtoId)
                .Select(ids => ids.Select(ItemManager.GetItemProto).OfType<Item>().ToList()),
        ];

    /// <summary>The classes of ships that can load a consumable.</summary>
    public static IEnumerable<SubFamily> ClassesFor(Item supply) =>
        GameTables
            .Catalogue.Ships.DistinctBy(type => type.ShipTypeFamily)
            .Where(type => Takes(type.ShipProtoId, supply))
            .Select(type => type.ShipTypeFamily);

    /// <summary>Opens the supplies of the current ship or, if she can't load the consumable, of the player's best ship that can.</summary>
    /// <returns>False if there is none in port. A message says so.</returns>
    public static bool OpenFor(Item supply)
    {
        MainSceneData chosen = MainSceneData.Instance;
        if (chosen.OwnShip is not { } current || !Takes(current.PiShipId, supply))
        {
            ShipProto? best = GameTables
                .Catalogue.Ships.Where(type => Takes(type.ShipProtoId, supply))
                .Where(type =>
                    UserData.Instance.GetShipByProto(type.ShipProtoId) is { } own && !chosen.IsShipLocked(own, showNotice: false)
                )
                .MaxBy(type => type.Stars);
            if (best is null)
            {
                string classes = string.Join(Localized.Text("LocalizeString303"), ClassesFor(supply).Select(type => type.LocalName));
                GameUtil.Infor(Localized.Text("gear_no_ship_for", classes));
                return false;
            }
            chosen.CurrentShip = best;
        }
        MainScene.OpenForShipInPort(MainUIMenu.SupplyPanel, supply);
        return true;
    }

    /// <summary>Whether the item is the slot's initial consumable, which is free and never runs out.</summary>
    public static bool GetDefaultShipItem(long shipProtoId, long itemId, int slot) =>
        Slots("GetShipSupplyItemIdByConsumeInit", "consume_init", shipProtoId).ElementAtOrDefault(slot) is [_, var initial, ..]
        && initial == itemId;

    /// <summary>An empty slot when the ship's record lacks it.</summary>
    public static PlayerShipConsumeSlot GetPlayerConsumeSlot(PlayerShip ship, int index) =>
        ship.ConsumeSlots.Find(slot => slot.Index == index) ?? new PlayerShipConsumeSlot { Index = index, ConsumeItemId = -1 };

    /// <summary>A number of the consumable's effect: "usage-times" (-1 for unlimited), "cd" or "duration".</summary>
    public static double GetSupplyProtoByName(Item item, string name) => (double?)Json.Parse(item.effect)?[name] ?? 0;

    /// <summary>Loads a consumable, or changes whether it is bought again. The ship's record changes by the server's push.</summary>
    /// <param name="quiet">Shows no notice.</param>
    public static void SetShipConsuem(bool autoSupply, Item item, long playerShipId, int slot, bool quiet, Action? failed = null) =>
        Commands.Player.SetShipConsuem.Ask(
            new ShipConsumeRequest
            {
                PlayerShipId = playerShipId,
                SlotIndex = slot,
                ConsumeItemId = item.Id,
                AutoSupply = autoSupply,
            },
            _ =>
            {
                if (!quiet)
                    GameUtil.Infor(Localized.Text("InstallSuccess", $"[A8D8FE]{Localized.Text(item.NameKey)}[-]"));
            },
            failed
        );

    /// <summary>Buys one of the consumable.</summary>
    public static void ExchangeComponent(Item item, long playerShipId, Action bought) =>
        Commands.Player.Exchange.Ask(
            new ExchangeRequest
            {
                TargetItemId = item.Id,
                PlayerShipId = playerShipId,
                Count = 1,
            },
            _ => bought()
        );

    private static bool Takes(long shipProtoId, Item supply) => GetShipSupplyItems(shipProtoId).Exists(slot => slot.Contains(supply));

    private static List<long[]> Slots(string statement, string column, long shipProtoId)
    {
        string? text = DB.Get()
            .Rows(Sql.Client[statement], new object[] { shipProtoId })
            .Select(row => row.GetString(column))
            .FirstOrDefault();
        JsonArray slots = string.IsNullOrEmpty(text) ? [] : Json.Parse(text)!.AsArray();
        return [.. slots.Select(slot => slot!.AsArray().Select(id => id!.GetValue<long>()).ToArray())];
    }
}
