/*
 * Gives the battle tests short ways to cause events and to read the screen. Hits and fires go
 * through the battle's own handlers for packets and buffs, so the displays react as they would to
 * the server. The readers look only at active nodes, which makes an empty list mean that nothing
 * is shown.
 */
using Keel;
using Orvanta.Common.Battle;
using Orvanta.Common.proto;
using Ostrel.Client.Battle;

namespace Ostrel.Client.Tests;

/// <summary>Makes things happen in a battle, and reads its screen.</summary>
internal static class HudBattle
{
    /// <summary>
    /// Each name in the path is looked up below the node found for the name before it, starting at
    /// the root of the interface.
    /// </summary>
    public static Node Shown(this TestBattle battle, string path) =>
        path.Split('/').Aggregate(battle.Engine.Scenes.Find(UiRoot.Name)!, static (node, name) => node.Descendant(name)!);

    public static HUDTitle Title(this GameShip ship) => ship.Node.Need<ShipHud>().Title!;

    public static List<string> Texts(this Node node) =>
        [.. node.AllBelow<Label>(withInactive: false).Select(static label => label.Text).Where(static text => text != "")];

    public static List<string> Numbers(this Node node) =>
        [.. node.AllBelow<Numerals>(withInactive: false).Where(static n => n.Enabled).Select(static n => n.Text.ToString())];

    public static void Hit(
        this GameShip victim,
        GameShip by,
        int damage,
        BattleAttackType weapon = BattleAttackType.he_gun,
        BreakdownType armour = BreakdownType.NoBreakdown
    )
    {
        // Durability stops at zero, and zero marks the ship as sunk: 1200 damage on 1000 leaves 0.
        int left = (int)Math.Max(victim.CurDurability - damage, 0);
        victim.Battle.OnDamagePacketNotify(
            new DamagePacket
            {
                AttackPlayerId = by.playerId,
                UnderAttackPlayerId = victim.playerId,
                AttackType = weapon,
                BreakdownType = armour,
                Value = damage,
                UnderAttackPlayerBlood = left,
                Sunk = left == 0,
            }
        );
    }

    /// <summary>
    /// Full durability is enough damage whatever is left, and a remaining fraction is cut off in
    /// Hit.
    /// </summary>
    public static void SinkBy(this GameShip victim, GameShip by) => victim.Hit(by, (int)victim.durability);

    public static void SetOnFire(this GameShip ship, int firePoint, double seconds)
    {
        PlayerBattleData cause = ship.Battle.GetPlayerBattleData(ship.playerId)!;
        // The end is a server time in milliseconds, so 1.5 seconds adds 1500.
        long end = OnlineManager.ServerNowTimestamp + (long)(seconds * 1000);
        BuffStatusInfo fire = ship.Battle.Rules.Buffs.NewStatus(BuffStatus.debuff_fire, cause, end, 0, [1000, 1, 10]);
        // Set after the status is made, since fires are told apart by their fire point.
        fire.Data[0] = firePoint;
        ship.Battle.AddBuffs(ship.playerId, [ship.ShipData!.AddBuffStatus(fire)!]);
    }
}
