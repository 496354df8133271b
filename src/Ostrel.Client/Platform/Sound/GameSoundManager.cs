using Keel;

namespace Ostrel.Client.Platform;

/// <summary>The game's entry point for sound: effects, the guide's prompts, the voices of a battle and music.</summary>
public sealed class GameSoundManager(Engine engine, ISoundScene scene, Func<string, string?> options, Timeout timeout, Random random)
{
    private const long TorpedoAlertMilliseconds = 800;
    private static readonly SoundOptions s_ducking = new() { Ducks = true };

    private readonly BattleVoices _voices = new(engine, timeout, random);
    private bool _isPlayingTorpedoAlert;
    private string? _option;
    private IReadOnlyDictionary<string, BattleVoiceNode> _lines = BattleVoiceNode.ReadAll(null);

    /// <summary>Set when the game starts.</summary>
    public static GameSoundManager Instance
    {
        get => Scope.Program.Find<GameSoundManager>() ?? throw new InvalidOperationException("there is no sound manager yet");
        set => Scope.Program.Set(value);
    }

    /// <summary>They are read again when an update has brought others.</summary>
    private IReadOnlyDictionary<string, BattleVoiceNode> Lines
    {
        get
        {
            if (options("battle_voice") is var option && option != _option)
                (_option, _lines) = (option, BattleVoiceNode.ReadAll(option));
            return _lines;
        }
    }

    /// <param name="duck">Silences all else while the effect plays.</param>
    public PlayingSound? PlayUISFX(string name, bool duck = false) => _voices.Effect = engine.Sound.Play(name, duck ? s_ducking : null);

    /// <summary>A spoken prompt of the guide; it cuts off every other effect.</summary>
    public void playGuideSFX(string name)
    {
        engine.Sound.StopEffects();
        PlayUISFX(name);
    }

    /// <summary>Offers a battle event to the voices, which may speak its line.</summary>
    public void PlayBattleSFX(string name)
    {
        if (!scene.IsTutorialBattle && Lines.TryGetValue(name, out BattleVoiceNode? line))
            _voices.Offer(line);
    }

    public void PlayTorpedoAlert()
    {
        if (_isPlayingTorpedoAlert)
            return;
        _isPlayingTorpedoAlert = true;
        PlayUISFX("torpedo_alert");
        timeout.Add(TorpedoAlertMilliseconds, () => _isPlayingTorpedoAlert = false);
    }

    public void PlayConsumableSFX(long itemId)
    {
        if (scene.SubFamilyOf(itemId) is not { } kind)
            return;
        if (kind == "smoke_generator")
            PlayBattleSFX("smoke");
        if (kind == "engine_boost")
            PlayBattleSFX("engine_supercharge");
        PlayUISFX(kind == "repair" ? "repair_2" : kind);
    }

    public void PlayBattleBeginSFX()
    {
        if (scene.EquippedShip is { } ship)
            PlayUISFX(ship.Type + "_begin");
    }

    public void PlayNationBackgroudMusic(string nation) => engine.Sound.Music.Play(nation + "BGM");

    public void PlayRandomNationBGM() => engine.Sound.Music.Play("ALLBGM");

    /// <summary>The music of the sea map that is loaded.</summary>
    public void PlayRandomBattleBGM() => engine.Sound.Music.Play(engine.Scenes.Main.Name);

    public void PlayCustomBGMConnnection(string name) => engine.Sound.Music.Play(name);

    public void PlayEquipShipNationBGM()
    {
        if (scene.EquippedShip is not { } ship)
            return;
        engine.Sound.Music.NextTrack();
        PlayNationBackgroudMusic(ship.Nation);
    }

    /// <summary>Mutes the music, or lets it be heard again.</summary>
    public void PauseBGM(bool pause) => engine.Sound.Music.IsMuted = pause;
}
