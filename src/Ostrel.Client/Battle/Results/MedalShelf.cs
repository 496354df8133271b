using Keel;
using Orvanta.Common.proto;
using static Orvanta.Common.proto.BattleDamageEffect;

namespace Ostrel.Client.Battle;

/// <summary>The medals that a player earned, the most valuable first. They come up one after the other.</summary>
public sealed class MedalShelf : Component
{
    private const float Pace = 0.1f;

    private static readonly BattleDamageEffect[] s_order =
    [
        sink,
        magazine_boom,
        magazine_breakdown,
        gun_hit,
        torpedo_hit,
        depth_charge_hit,
        mine_hit,
        plane_bomb_hit,
        fire,
        water_seepage,
        gun_breakdown,
        vice_gun_breakdown,
        torpedo_breakdown,
        depth_charge_breakdown,
        rudder_breakdown,
        motor_breakdown,
        antiaircraft_gun_breakdown,
        stop,
        plane_sink,
    ];

    public Template Cell = null!;

    /// <summary>Where there is little room, only so many of the best are shown.</summary>
    public int Most = int.MaxValue;

    /// <summary>Shown when there is no medal.</summary>
    public Node? Empty;

    /// <summary>The list also has effects that the player only suffered, and those that earn no medal.</summary>
    public static IEnumerable<(BattleMedal Medal, long Count)> MedalsOf(IEnumerable<BattleEffectInfo> effects) =>
        effects
            .Where(static effect => effect.Count > 0)
            .OrderBy(static effect => Array.IndexOf(s_order, effect.Effect))
            .GroupBy(static effect => GameDataManager.ShareManager.GetBattleMedal(effect.Effect), static effect => effect.Count)
            .Where(static counts => counts.Key != BattleMedal.Max)
            .Select(static counts => (counts.Key, counts.Sum()));

    public void Show(IEnumerable<BattleEffectInfo> effects, float delay) =>
        Node.FillRows(
            Cell,
            MedalsOf(effects).Take(Most),
            (cell, earned) =>
            {
                cell.Part<Sprite>("Medal").Name = earned.Medal.ToString();
                cell.Part<TweenScale>("Medal").Delay = delay += Pace;
                cell.Part<TweenAlpha>("Description").Delay = delay;
                cell.Part<Label>("Description").Key = earned.Medal + "Description";
                cell.Part<Label>("Count").Text = $"×{earned.Count}";
            },
            Empty
        );
}
