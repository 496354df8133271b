/*
 * Maps a Trigger to a fixed Reaction and plays it. Callers reach the one instance through the
 * program scope; Feedback looks the trigger up in ReactionTo and sends each part that is not null
 * to its channel. BattleInfoManager and the camera may be absent, and their parts are then
 * skipped. CameraShake stands apart from the table and is called directly with a length of time.
 */
using Keel;

namespace Ostrel.Client.Battle;

/// <summary>Turns what happens to the player into its fixed reaction: a sound, a voice, a line of text.</summary>
public sealed partial class BattleFeedbackMgr
{
    /// <summary>
    /// Shared with BattleInfoManager.AddInfo, which plays it with each line it shows.
    /// </summary>
    internal const string WarningSound = "Sounds/UI/Warning";
    private const string ClickSound = "Sounds/UI/Click";
    private const long FanfareMilliseconds = 6000;

    /// <summary>
    /// A value has an effect only through its arm in ReactionTo; one without an arm, such as
    /// AlterCourse, passes through Feedback silently.
    /// </summary>
    public enum Trigger
    {
        None,
        Lighten,
        AlterSpeed,
        AlterCourse,
        ClickWeapon,
        ClickLaunch,
        ClickStartShooting,
        ClickShutShooting,
        WeaponsAreCooling,
        WeaponsCoolingOver,
        MainGunTurnTo,
        TorpedoFiringAngle,
        HitTarget,
        UseSupply,
        TorpeWarning,
        IsTorpedoDamaged,
        IsDepthChargeDamaged,
        IsGunDamaged,
        TargetKiller,
        FriendlyOccupiedBase,
        EnemyOccupiedBase,
        StateOfDamage,
        EndOfDamageStatus,
        TorpedoAttackRange,
        FindObstacles,
        DurabilityDeficiency,
        OxygenDeficiency,
        victory,
        defeat,
        dogfall,
        PlaneTakeOffing,
        PlaneLanding,
        PlaneReturning,
        PlaneReloading,
        PlaneSupplying,
        CarrierViewNeeded,
        PlaneAttacking,
        CarrierOnFireCantTakeOff,
        PlanesLost,
    }

    public static BattleFeedbackMgr Instance => Scope.Program.Get<BattleFeedbackMgr>();

    private static GameSoundManager Sounds => GameSoundManager.Instance;

    public void Feedback(Trigger trigger)
    {
        // The `or` patterns bind before `&&`, so the missing scene silences all three outcomes of
        // a battle and no other trigger.
        if (trigger is Trigger.victory or Trigger.defeat or Trigger.dogfall && GameScene.Instance is null)
            return;
        // The three parts are independent. TorpedoFiringAngle has a sound and a line,
        // FriendlyOccupiedBase a sound and a voice, and an unlisted trigger gets the default value
        // with nothing to play.
        Reaction reaction = ReactionTo(trigger);
        if (reaction.Sound is not null)
            Sounds.PlayUISFX(reaction.Sound);
        // AddInfo brings its own warning sound, so an entry with just a Line is still heard. It
        // drops the line in a battle tutorial.
        if (reaction.Line is not null)
            BattleInfoManager.Instance?.AddInfo(reaction.Line);
        if (reaction.Voice is not null)
            Sounds.PlayBattleSFX(reaction.Voice);
        // Victory and defeat silence the music for six seconds so that their sound stands alone; a
        // dogfall leaves it playing. The callback holds no state of this object and asks for
        // Sounds again when it runs.
        if (trigger is Trigger.victory or Trigger.defeat)
        {
            Sounds.PauseBGM(true);
            Timeout.Lasting.Add(FanfareMilliseconds, static () => Sounds.PauseBGM(false));
        }
    }

    /// <summary>In the sniper view, which hides the own ship, the screen flashes too.</summary>
    public void CameraShake(float time)
    {
        // Without a camera there is neither a shake nor a screen effect, whose on-off value
        // depends on the camera's state.
        if (GameCameraController.Instance is not { } camera)
            return;
        camera.ShakeCamera(time);
        // The effect gets five times the shake's value: 0.5 for a shake gives 2.5 here. Outside
        // the sniper view the call is still made, with false.
        BattleInfoManager.Instance?.SetScreenEffect(camera.CurState == GameCameraController.StateType.sniper, time * 5);
    }

    /// <summary>
    /// The one place to change what a trigger does. Positional arguments are the sound and then the
    /// line; a reaction without a sound has to name its Line, or the text key would be played as a
    /// sound.
    /// </summary>
    private static Reaction ReactionTo(Trigger trigger) =>
        trigger switch
        {
            Trigger.Lighten => new("Sounds/UI/Warning2"),
            Trigger.AlterSpeed => new("Sounds/UI/Shift"),
            Trigger.ClickWeapon or Trigger.ClickLaunch or Trigger.UseSupply => new(ClickSound),
            Trigger.ClickStartShooting or Trigger.ClickShutShooting => new(ClickSound),
            Trigger.WeaponsAreCooling or Trigger.MainGunTurnTo => new(WarningSound),
            Trigger.TorpedoFiringAngle => new(WarningSound, "LocalizeString182"),
            Trigger.IsDepthChargeDamaged => new(WarningSound, "LocalizeString183"),
            Trigger.IsGunDamaged => new(WarningSound, "LocalizeString184"),
            Trigger.IsTorpedoDamaged => new(WarningSound, "LocalizeString185"),
            Trigger.TorpedoAttackRange => new(WarningSound, "LocalizeString186"),
            Trigger.FindObstacles => new(Line: "LocalizeString187"),
            Trigger.DurabilityDeficiency => new(WarningSound, "LocalizeString188"),
            Trigger.FriendlyOccupiedBase => new("Sounds/Combat/occupation1", Voice: "friendly_occupied_base"),
            Trigger.EnemyOccupiedBase => new("Sounds/Combat/occupation2", Voice: "enemy_occupied_base"),
            Trigger.victory => new("Sounds/UI/victory", Voice: "victory"),
            Trigger.defeat => new("Sounds/UI/defeat"),
            Trigger.dogfall => new("Sounds/UI/dogfall"),
            Trigger.PlaneTakeOffing => new(Line: "GameLocalizeString0"),
            Trigger.PlaneLanding => new(Line: "GameLocalizeString1"),
            Trigger.PlaneReturning => new(Line: "GameLocalizeString2"),
            Trigger.PlaneReloading => new(Line: "GameLocalizeString3"),
            Trigger.PlaneSupplying => new(Line: "GameLocalizeString4"),
            Trigger.CarrierViewNeeded => new(Line: "GameLocalizeString5"),
            Trigger.PlaneAttacking => new(Line: "GameLocalizeString6"),
            Trigger.CarrierOnFireCantTakeOff => new(Line: "GameLocalizeString8"),
            Trigger.PlanesLost => new(Line: "squadron_is_lost"),
            _ => default,
        };

    /// <summary>
    /// The fields go to different channels: Sound to PlayUISFX, Line to AddInfo as a text key,
    /// Voice to PlayBattleSFX. The default value has null in all three and so does nothing.
    /// </summary>
    private readonly record struct Reaction(string? Sound = null, [NameOf("text")] string? Line = null, string? Voice = null);
}
