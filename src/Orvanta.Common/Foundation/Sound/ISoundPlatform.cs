namespace Orvanta.Common;

/// <summary>What plays the game's clips and music, found by name.</summary>
public interface ISoundPlatform
{
    float EffectVolume { get; set; }

    float MusicVolume { get; set; }

    bool MusicMuted { get; set; }

    /// <summary>Plays a clip once where the player listens, at the effect volume.</summary>
    /// <param name="duck">Silences all else while the clip plays.</param>
    /// <param name="volume">Part of the effect volume.</param>
    /// <returns>The playing sound, or null when there is no such clip.</returns>
    IPlayingSound? PlayEffect(string name, bool duck = false, float volume = 1, float pitch = 1);

    void StopEffects();

    /// <summary>How long a clip plays, or null when there is no such clip.</summary>
    TimeSpan? EffectLength(string name);

    /// <summary>Starts a named list of music in the order that the list itself decides.</summary>
    void PlayMusic(string playlist);

    void NextTrack();
}

public interface IPlayingSound
{
    bool IsPlaying { get; }

    void Stop();
}

/// <summary>What the sounds depend on.</summary>
public interface ISoundScene
{
    /// <summary>The scripted tutorial battle has voices of its own.</summary>
    bool IsTutorialBattle { get; }

    string SceneName { get; }

    /// <summary>Type and nation key of the ship in use, or null when the player has none.</summary>
    (string Type, string Nation)? EquippedShip { get; }

    /// <summary>Key name of an item's sub-family, or null when the catalogue lacks the item.</summary>
    string? SubFamilyOf(long itemId);
}
