using Keel;

namespace Ostrel.Client.Platform;

/// <summary>What the player has set on this machine. Whatever is set here is kept, and takes effect at once.</summary>
public static class PlayerSettings
{
    public const string SensitivityChanged = "SensitivityChanged";

    public const float UsualVolume = 0.7f,
        UsualSensitivity = 0.5f;

    /// <summary>What the player gets who asks for none: with that the view would never turn again.</summary>
    private const float LeastSensitivity = 0.1f;

    private static readonly ProgramValue<float> s_volumeShare = new(1);

    public static float EffectVolume
    {
        get => Stored.GetFloat("VolumeSFX", UsualVolume);
        set
        {
            Stored.Set("VolumeSFX", value);
            ApplyVolumes();
        }
    }

    public static float MusicVolume
    {
        get => Stored.GetFloat("VolumeMusic", UsualVolume);
        set
        {
            Stored.Set("VolumeMusic", value);
            ApplyVolumes();
        }
    }

    /// <summary>How much of both volumes is heard. It is not kept.</summary>
    public static float VolumeShare
    {
        get => s_volumeShare.Value;
        set
        {
            s_volumeShare.Value = value;
            ApplyVolumes();
        }
    }

    /// <summary>How fast dragging turns the view, up to 1.</summary>
    public static float Sensitivity
    {
        get => Stored.GetFloat("SwipSensitivity", UsualSensitivity);
        set
        {
            Stored.Set("SwipSensitivity", value > 0 ? value : LeastSensitivity);
            NotificationCenter.DefaultCenter.Announce(SensitivityChanged);
            Engine.Current.Receivers.Broadcast("UpdateSwipSensivitity", Sensitivity);
        }
    }

    /// <summary>The ship is steered with a stick, not with a lever and a rudder.</summary>
    public static bool UsesJoystick
    {
        get => Stored.GetText(UserData.Instance.GetPlayerGameControl()) == "Joystick";
        set
        {
            Stored.Set(UserData.Instance.GetPlayerGameControl(), value ? "Joystick" : "GameSlider");
            Engine.Current.Receivers.Broadcast("OnControlModeChanged");
        }
    }

    /// <summary>A mark shows where to aim at a moving target.</summary>
    public static bool SecondaryAim
    {
        get => IsOn(KeyOfPlayer("AimAuto"));
        set => Switch(KeyOfPlayer("AimAuto"), value, "OnAimAutoChanged");
    }

    public static bool TurnReminder
    {
        get => IsOn(KeyOfPlayer("TurnRemind"));
        set => Switch(KeyOfPlayer("TurnRemind"), value, "OnTurnRemindChanged");
    }

    /// <summary>The guns lead the locked ship by themselves.</summary>
    public static bool AutoAim
    {
        get => IsOn(KeyOfPlayer("AutoAim"));
        set => Switch(KeyOfPlayer("AutoAim"), value, "OnAutoAimChanged");
    }

    /// <summary>The engine stops when the stick is let go.</summary>
    public static bool AutoStop
    {
        get => Stored.GetInt("AutoStop") == 1;
        set => Switch("AutoStop", value);
    }

    public static bool Push
    {
        get => IsOn("EnablePush");
        set => Switch("EnablePush", value);
    }

    public static bool UsualPush => IsOn("EnablePushDefault");

    public static void ApplyVolumes() =>
        (Engine.Current.Sound.EffectVolume, Engine.Current.Sound.Music.Volume) = (EffectVolume * VolumeShare, MusicVolume * VolumeShare);

    private static Preferences Stored => Engine.Current.Preferences;

    /// <summary>He aims alike on all servers.</summary>
    private static string KeyOfPlayer(string name) => $"{UserData.Instance.Info?.Id}{name}";

    private static bool IsOn(string key) => Stored.GetInt(key, 1) == 1;

    /// <param name="message">The method that is broadcast, with 1 or 0.</param>
    private static void Switch(string key, bool isOn, [NameOf("method")] string? message = null)
    {
        Stored.Set(key, isOn ? 1 : 0);
        if (message is not null)
            Engine.Current.Receivers.Broadcast(message, isOn ? 1 : 0);
    }
}
