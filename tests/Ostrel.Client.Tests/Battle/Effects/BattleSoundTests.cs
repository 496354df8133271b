/*
 * Checks that the sounds named by effects, voice lines and maps exist, and that gunfire is heard
 * according to calibre, distance and crowding. The battle's sound output is replaced by Ears,
 * whose Heard list holds the clips in the order they were played. Shots are placed relative to
 * Ear, the point from which the engine listens.
 */
using System.Numerics;
using Keel;
using Orvanta.Common.Battle;
using Ostrel.Client.Battle;

namespace Ostrel.Client.Tests;

/// <summary>A missing template, clip or list of music is a warning in the log, which fails these tests.</summary>
public sealed class BattleSoundTests : IDisposable
{
    private readonly TestBattle _battle = new("Fletcher", new SkirmishShip("Iowa", new Vector3(0, 0, 900)));
    private readonly Ears _ears = new();

    public BattleSoundTests() => (_battle.Engine.Sound.Output, _battle.Engine.Graphics.IsDrawn) = (_ears, true);

    private Vector3 Ear => _battle.Engine.Sound.Ear!.Position;

    public void Dispose() => _battle.Dispose();

    [Fact]
    public void Every_effect_signal_and_map_has_its_sound()
    {
        Engine engine = _battle.Engine;
        var stage = new Node("stage");
        // Lazy: each effect is attached to the stage only when Assert.All below walks the list.
        IEnumerable<string> effects = Enum.GetValues<Effect>()
            .SelectMany(effect => BattleEffects.Attach(effect, stage).AllBelow<EffectSound>())
            .Select(sound => sound.Clip);
        IReadOnlyDictionary<string, BattleVoiceNode> lines = BattleVoiceNode.ReadAll(ClientConfig.GetValue("battle_voice"));
        IEnumerable<string> signals = lines.Values.SelectMany(line => line.Voices);
        Assert.All(effects.Concat(signals), clip => Assert.NotNull(engine.Assets.Get<SoundClip>(clip)));

        IEnumerable<SailorTalentTemplate> talents = _battle.Manager.Rules.Tables.Sailors.Talents.Values;
        // A talent with dialogue names a voice line in Music, not a clip, so it is looked up among
        // the keys.
        Assert.All(talents.Where(talent => talent.I18NDialogue.Length > 0), talent => Assert.Contains(talent.Music, lines.Keys));

        // Each map has a music list under its file name. The file climates is not a map, and
        // UNDERWATERBGM is a list without a map file.
        IEnumerable<string> maps = Directory.GetFiles(Path.Combine(ContentFolder.Find(), "maps")).Select(Path.GetFileNameWithoutExtension)!;
        foreach (string list in maps.Except(["climates"]).Append("UNDERWATERBGM"))
        {
            engine.Sound.Music.Play(list);
            Assert.Equal(list, engine.Sound.Music.List);
        }
    }

    /// <summary>
    /// At 20 the calibre's own clip and the far one both sound, at 500 only the far one, and at
    /// 1000 none.
    /// </summary>
    [Theory]
    [InlineData(127, 20, "gun_light gun_far")]
    [InlineData(203, 20, "gun_medium gun_far")]
    [InlineData(406, 20, "gun_heavy gun_far")]
    [InlineData(406, 500, "gun_far")]
    [InlineData(406, 1000, "")]
    public void A_gun_sounds_by_its_calibre_and_distance(float calibre, float distance, string clips)
    {
        BattleEffects.Play(Effect.Muzzle, Ear + new Vector3(distance, 0, 0), BattleEffects.SizeOf(calibre));
        _battle.Play(3);
        Assert.Equal(clips, string.Join(' ', _ears.Heard.Where(clip => clip.StartsWith("gun", StringComparison.Ordinal))));
    }

    [Fact]
    public void A_din_of_far_guns_leaves_room_for_a_near_one_and_for_an_alarm()
    {
        // Distances run from 100 to 149 and sizes over 0.5, 1 and 1.5; shot 7, for instance, is
        // fired at 107 with size 1.
        for (int i = 0; i < 200; i++)
            BattleEffects.Play(Effect.Muzzle, Ear + new Vector3(100 + i % 50, 0, 0), 0.5f + i % 3 * 0.5f);
        _battle.Play(0.5);
        // Forgets only the record of the din, so that the list below holds just what follows.
        _ears.Heard.Clear();

        BattleEffects.Play(Effect.Muzzle, Ear + Vector3.UnitX * 10);
        _battle.Engine.Sound.Play("torpedo_alert");

        // No time is played before this, so all three clips must start at once.
        Assert.Equal(["gun_medium", "gun_far", "torpedo_alert"], _ears.Heard);
    }
}
