/*
 * Tries fitting, merging, recycling and improving accessories, and choosing and buying supplies,
 * with a mishap around each. OpenBag and OpenSupplies fill the purse, hand out what the trial
 * works on and open the right panel from the ship's view. The preparation goes as far as the last
 * click before the command, and the table takes it from there. The trial of rented accessories
 * opens no panel, as the client clears those away by itself.
 */
using Keel;
using Orvanta.Common.proto;
using Ostrel.Client.Gear;

namespace Ostrel.Client.Tests.Mishaps;

public sealed class GearMishapTests
{
    private static readonly MishapTable s_table = new(
        new Trial("Player.SetShipInuseAccessory", static port => OpenBag(port, "turbine_1"), static port => port.Click("Shown/Equip")),
        new Trial(
            "Player.SetShipInuseAccessory unload",
            static port =>
            {
                OpenBag(port, "turbine_1");
                port.Click("Shown/Equip");
                // Equip has to be answered first, so that the mishap meets the unloading and not
                // the fitting.
                port.Game.AwaitServer();
            },
            static port => port.Click("Shown/Unload")
        ),
        new Trial(
            "Player.ComposeAccessory",
            static port =>
            {
                // Seven of one kind, so that Fill finds enough alike to merge.
                OpenBag(port, "turbine_1", "turbine_1", "turbine_1", "turbine_1", "turbine_1", "turbine_1", "turbine_1");
                // Mode 1 is the merge and mode 2 the recycling; their buttons are reached only
                // after the switch.
                port.Game.Shown<AccessoryPanel>().Modes.Current = 1;
                port.Click("Merge/Fill");
            },
            static port => port.Click("Merge/Start")
        ),
        new Trial(
            "Player.RecoverAccessory",
            static port =>
            {
                // Only the turbine is put in; the gearbox stays behind and shows whether more was
                // taken than was chosen.
                OpenBag(port, "turbine_1", "gearbox_4");
                port.Game.Shown<AccessoryPanel>().Modes.Current = 2;
                port.Click("Cells/turbine_1/Item");
            },
            static port => port.Click("Recycle/Start")
        ),
        new Trial(
            "Player.RecoverAccessory rented",
            static port =>
            {
                port.Game.Give("season_rudder_5", 1);
                // Done to the server's accessories and then to the client's, so both hold the
                // lease to be over. It touches whatever he has: a date of 2026-05-01 becomes
                // 2025-05-01, and text without "2026-" stays as it is.
                port.Game.OnServer(static player => EndLeases(player.Get<PlayerAccessories>()));
                EndLeases(UserData.Instance.PlayerAccessories!);
            },
            static _ => UserData.Instance.DeleteUnusedExpiredAccessories()
        )
        {
            Except = [Mishap.Refused],
        },
        new Trial(
            "Player.UpgradeAccessory",
            static port =>
            {
                OpenBag(port, "turbine_3");
                port.Click("Work/Upgrade");
            },
            static port => port.Click("AccessoryUpgrade/Start")
        ),
        new Trial(
            "Player.ResetAccessory",
            static port =>
            {
                OpenBag(port, "turbine_3");
                port.Click("Work/Reset");
            },
            static port =>
            {
                // Start only asks; the command goes with the confirmation.
                port.Click("AccessoryReset/Start");
                port.Confirm("gear_reset_ask");
            }
        ),
        new Trial(
            "Player.UpgradePrecisionPartsBox",
            static port =>
            {
                OpenBag(port, "turbine_3");
                port.Click("Work/Upgrade");
                // The box is enlarged from within the upgrade panel, so that one has to be opened
                // first.
                port.Click("AccessoryUpgrade/Enlarge");
            },
            static port => port.Click("PrecisionPartsBoxUpgradePanel/Start")
        ),
        new Trial(
            "Player.SetShipConsuem",
            static port => OpenSupplies(port, held: 3),
            static port => port.Click("SupplyPanel/Info/Replace")
        ),
        new Trial(
            "Player.SetShipConsuem switch",
            static port =>
            {
                OpenSupplies(port, held: 3);
                port.Click("SupplyPanel/Info/Replace");
                // The switch is about a supply that is already fitted, so the answer to Replace
                // has to be in before it is turned.
                port.Game.AwaitServer();
            },
            static port => port.Find("SupplyPanel/Auto").Need<Toggle>().IsOn ^= true
        ),
        new Trial("Player.Exchange supply", static port => OpenSupplies(port, held: 0), static port => port.Click("SupplyPanel/Info/Buy"))
        {
            Except = [Mishap.BackTooLate, Mishap.Closed, Mishap.Restarted],
        }
    );

    public static TheoryData<string, Mishap> Cases => s_table.Cases();

    [Theory]
    [MemberData(nameof(Cases))]
    public void The_player_pays_once_sees_what_he_got_and_can_go_on(string command, Mishap mishap) => s_table.Play(command, mishap);

    /// <summary>
    /// The accessories are given one by one, so a name that is repeated gives several, and before
    /// the bag opens, so that it shows them.
    /// </summary>
    private static void OpenBag(PlayedPort port, params string[] accessories)
    {
        port.SetItem("gold", 1_000_000);
        port.SetItem("diamond", 50_000);
        foreach (string accessory in accessories)
            port.Game.Give(accessory, 1);
        // Set to an exact number after the gifts, so the parts at hand are 200 whatever was given.
        port.SetItem("precision_parts", 200);
        port.Click("EquipedView/Fittings");
    }

    /// <summary>The link would not outlast the time that they take.</summary>
    private static void EndLeases(PlayerAccessories held) =>
        held.Accessories.ForEach(static accessory => accessory.Attributes = accessory.Attributes!.Replace("2026-", "2025-"));

    /// <summary>
    /// The number held decides what the panel offers: with 3 kits the trials click Replace, with 0
    /// they click Buy.
    /// </summary>
    private static void OpenSupplies(PlayedPort port, int held)
    {
        port.SetItem("gold", 1_000_000);
        port.SetItem("repair_kit_2", held);
        port.Click("EquipedView/Supplies");
        // Picks the kit, as Replace and Buy under Info act on the supply that is chosen.
        port.Click("SupplyPanel/repair_kit_2");
    }
}
