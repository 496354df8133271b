namespace Orvanta.Common;

/// <summary>The game's entry point for sound. Main thread only.</summary>
public sealed class GameSoundManager(
    ISoundPlatform platform, ISoundScene scene, Func<string, string?> options, Timeout timeout, Random random)
{
    private const long TorpedoAlertMilliseconds = 800;

    private readonly BattleVoices _voices = new(platform, timeout, random);
    private bool _isPlayingTorpedoAlert;

    /// <summary>Set when the program has its sound device.</summary>
    public static GameSoundManager Instance
    {
        get => field ?? throw new InvalidOperationException("there is no sound manager yet");
        set;
    }

    public ISoundPlatform Platform => platform;

    private IReadOnlyDictionary<string, BattleVoiceNode> Lines => field ??= BattleVoiceNode.ReadAll(options("battle_voice"));

    /// <param name="duck">Silences all else while the effect plays.</param>
    public IPlayingSound? PlayUISFX(string name, bool duck = false) => platform.PlayEffect(name, duck);

    /// <summary>A spoken prompt of the guide; it cuts off every other effect.</summary>
    public void playGuideSFX(string name)
    {
        platform.StopEffects();
        platform.PlayEffect(name);
    }

    /// <summary>Offers a battle event to the voices, which may speak its line.</summary>
    public void PlayBattleSFX(string name)
    {
        if (!scene.IsTutorialBattle && Lines.TryGetValue(name, out var line)) _voices.Offer(line);
    }

    public void PlayTorpedoAlert()
    {
        if (_isPlayingTorpedoAlert) return;
        _isPlayingTorpedoAlert = true;
        PlayUISFX("torpedo_alert");
        timeout.Add(TorpedoAlertMilliseconds, () => _isPlayingTorpedoAlert = false);
    }

    public void PlayConsumableSFX(long itemId)
    {
        if (scene.SubFamilyOf(itemId) is not { } kind) return;
        if (kind == "smoke_generator") PlayBattleSFX("smoke");
        if (kind == "engine_boost") PlayBattleSFX("engine_supercharge");
        PlayUISFX(kind == "repair" ? "repair_2" : kind);
    }

    public void PlayBattleBeginSFX()
    {
        if (scene.EquippedShip is { } ship) PlayUISFX(ship.Type + "_begin");
    }

    public void PlayNationBackgroudMusic(string nation) => platform.PlayMusic(nation + "BGM");

    public void PlayRandomNationBGM() => platform.PlayMusic("ALLBGM");

    public void PlayRandomBattleBGM() => platform.PlayMusic(scene.SceneName);

    public void PlayCustomBGMConnnection(string name) => platform.PlayMusic(name);

    public void PlayEquipShipNationBGM()
    {
        if (scene.EquippedShip is not { } ship) return;
        platform.NextTrack();
        PlayNationBackgroudMusic(ship.Nation);
    }

    /// <summary>Mutes the music, or lets it be heard again.</summary>
    public void PauseBGM(bool pause) => platform.MusicMuted = pause;
}
