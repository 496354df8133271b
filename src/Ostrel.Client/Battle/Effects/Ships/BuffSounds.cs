/*
 * Picks the sound for a status that the local player receives, inflicts on an enemy or gets rid
 * of. BuffController decides which of the three applies, and each passes its own set of names to
 * Signal, which plays the one that fits the kind.
 */
using Orvanta.Common.proto;
using static Orvanta.Common.proto.BuffStatus;

namespace Ostrel.Client.Battle;

/// <summary>What the player hears when a status begins or ends.</summary>
internal static class BuffSounds
{
    public static void Received(BuffStatus kind)
    {
        // This general alert comes on top of the line that Signal picks. The ranges here and in
        // Signal follow the numeric order of BuffStatus, so reordering its values changes what is
        // heard.
        if (kind is debuff_fire or debuff_water_seepage or (>= debuff_motor_breakdown and <= debuff_torpedo_breakdown))
            GameSoundManager.Instance.PlayUISFX("debuff_begin");
        Signal(kind, "fire_begin", "water_seepage_begin", "Magazine_Boomed", "module_damage_begin");
    }

    public static void Inflicted(BuffStatus kind) => Signal(kind, "made_fire", "made_water_seepage", "made_Magazine_Boom", null);

    public static void Ended(BuffStatus kind) => Signal(kind, "fire_end", "water_seepage_end", null, "module_damage_end");

    /// <summary>
    /// A null name keeps that group silent, as do kinds outside the four groups.
    /// </summary>
    private static void Signal(BuffStatus kind, string fire, string leak, string? magazine, string? breakdown)
    {
        string? line = kind switch
        {
            debuff_fire => fire,
            debuff_water_seepage => leak,
            debuff_magazine_boom => magazine,
            (>= debuff_motor_breakdown and <= debuff_vice_gun_breakdown) or debuff_antiaircraft_gun_breakdown => breakdown,
            _ => null,
        };
        if (line is not null)
            GameSoundManager.Instance.PlayBattleSFX(line);
    }
}
