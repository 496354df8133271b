/*
 * Writes the player's figures into one grid per group. Show pairs each grid with an entry of
 * s_groups, spawns a line for each row, and reads the values from a BattleFigures made from the
 * player's own result. A new statistic needs only a row in s_groups, as long as BattleFigures
 * knows its key. Show adds lines without clearing earlier ones, so call it once for a page.
 */
using Keel;
using Orvanta.Common.proto;

namespace Ostrel.Client.Battle;

/// <summary>The player's own statistics of a battle, in groups. The first row of a group is its heading, and often its total.</summary>
public sealed class StatisticsPage : Component
{
    /// <summary>For each of <see cref="StatisticsGrids"/>, its rows: the key of the name, then the keys of the figures.</summary>
    private static readonly string[][][] s_groups =
    [
        [
            ["TotalDamage", "damage"],
            ["BulletHitAndDamage", "gun_hit", "gun_damage"],
            ["TropedoHitAndDamage", "torpedo_hit", "torpedo_damage"],
            ["DepthChargeHitAndCount", "depth_charge_hit", "depth_charge_attack"],
            ["MineHitAndCount", "mine_hit", "mine_attack"],
            ["PlaneBombHitAndDamage", "plane_bomb_hit", "plane_bomb_damage"],
            ["AntiaircraftGunHitAndDamage", "antiaircraft_gun_hit", "antiaircraft_gun_damage"],
            ["FireCountAndDamage", "fireCount", "fireDamage"],
            ["WaterSeepageCountAndDamage", "waterSeepageCount", "waterSeepageDamage"],
            ["HitArmorBodyCount", "hitArmorBody"],
            ["MagazineDamagedCount", "magazineDamaged"],
            ["ModularDamagedCount", "modularDamaged"],
        ],
        [
            ["ReceiveTotalDamage", "damage_by"],
            ["ReceiveBulletHitAndDamage", "gun_hits_By", "gun_damage_by"],
            ["ReceiveTropedoHitAndDamage", "torpedo_hits_By", "torpedo_damage_by"],
            ["ReceiveDepthChargeHitAndDamage", "depth_charge_hits_By", "depth_charge_damage_by"],
            ["ReceiveMineHitAndDamage", "mine_hits_By", "mine_damage_by"],
            ["ReceivePlaneBombHitAndDamage", "plane_bomb_hits_By", "plane_bomb_damage_by"],
            ["ReceiveFireCountAndDamage", "fireCount_by", "fireDamage_by"],
            ["ReceiveWaterSeepageCountAndDamage", "waterSeepageCount_by", "waterSeepageDamage_by"],
            ["ReceiveHitArmorBodyCount", "hitArmorBody_by"],
            ["ReceiveMagazineDamagedCount", "magazineDamaged_by"],
            ["ReceiveModularDamagedCount", "modularDamaged_by"],
        ],
        [
            ["Sink", "sink"],
            ["SinkCruiser", "sinkCruiser"],
            ["SinkDestroyer", "sinkDestroyer"],
            ["SinkBattleship", "sinkBattleship"],
            ["SinkSubmarine", "sinkSubmarine"],
            ["SinkCarrier", "sinkCarrier"],
        ],
        [
            ["Others"],
            ["AccidentalTotalShipsAndDamage", "hit_alliance", "damage_alliance"],
            ["BattleStartTime", "startTime"],
            ["BattleTotalTime", "time"],
            ["BattleVoyage", "distance"],
        ],
        [
            ["SinkPlane", "sink_plane"],
            ["SinkFighterAirplane", "sink_fighter_airplane"],
            ["SinkBomberAirplane", "sink_bomber_airplane"],
            ["SinkTorpedoAirplane", "sink_torpedo_airplane"],
        ],
    ];

    /// <summary>
    /// The order must be that of s_groups, because the two are matched by position alone.
    /// </summary>
    public List<Node> StatisticsGrids = [];
    public Template HeadingProto = null!,
        StatisticsRowProto = null!;

    public void Show(BattleSummarize summary)
    {
        var figures = new BattleFigures(summary.Own);
        // Zip ends with the shorter list, so a group without a grid is passed over silently.
        foreach ((Node grid, string[][] rows) in StatisticsGrids.Zip(s_groups))
        foreach (string[] row in rows)
        {
            // This compares references, not contents, which is enough because rows[0] is the very
            // array that the loop visits first. Headings are also kept from dimming below. That
            // matters for "Others", which has no keys, and All is true for an empty list.
            bool isHeading = row == rows[0];
            string[] keys = row[1..];
            Node line = (isHeading ? HeadingProto : StatisticsRowProto).Spawn(grid);
            line.Part<Label>("Name").Key = row[0];
            // Two figures are joined as hits and damage, or hits and count, and a heading without
            // keys gets an empty text. The time is in milliseconds: 725000 becomes "12:05". The
            // start time comes from the summary instead of the figures, which is why the test for
            // zeros below leaves it out. That test wants all figures of a row to be 0, so hits
            // without damage stay bright.
            line.Part<Label>("Value").Text = keys switch
            {
                ["startTime"] => Dates.Minute(summary.StartAt),
                ["time"] => $"{figures["time"] / 60_000:00}:{figures["time"] / 1000 % 60:00}",
                _ => string.Join(" / ", keys.Select(key => GameUtil.ConvertToString(figures[key]))),
            };
            // What did not happen steps back.
            if (!isHeading && keys is not ["startTime"] && keys.All(key => figures[key] == 0))
                line.Part<Label>("Name").Color = line.Part<Label>("Value").Color = Engine.Assets.Style.Color("dim");
        }
    }
}
