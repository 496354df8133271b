/*
 * Keeps the microphone and speaker in step with two things: what the player wants, and whether
 * voice is possible at the moment. Buttons, visibility, pauses and network events change one of
 * these and then call Apply, which opens or closes the devices, stores the wishes and updates the
 * buttons. While the microphone is open, OnFrame sends its frames; OnVoiceFrame plays those that
 * arrive, with one player for each speaker.
 */
using Hawser;
using Keel;
using Ostrel.Client.Tutorials;

namespace Ostrel.Client.Battle;

/// <summary>
/// Voice chat with the player's own side. It uses the match's relay link, so the server knows who speaks and decides who hears. The
/// microphone is open exactly while its button says so.
/// </summary>
[Single]
public sealed class TeamVoiceTools : Component
{
    private const string MicKey = "OpenMic",
        SpeakerKey = "OpenSound";
    private const string HintPoint = "FightingVoice";
    private const double SecondsToHint = 10;
    private const float DuckedVolume = 0.7f;

    /// <summary>Says what the buttons are for.</summary>
    public Flash GameGuide = null!;

    public Sprite Microphone = null!,
        Speaker = null!;

    /// <summary>
    /// A null value records that no playback could be opened for that speaker, so it is not tried
    /// again with every frame. SetSpeaker clears the entries.
    /// </summary>
    private readonly Dictionary<long, VoicePlayer?> _voices = [];
    private VoiceRecorder? _recorder;
    /// <summary>
    /// The wishes outlive leaving the room, so voice comes back by itself on the next join. They
    /// are dropped only by a click or when a device fails to open.
    /// </summary>
    private bool _wantsMic,
        _wantsSpeaker;

    /// <summary>Once, in a ladder battle. The first match has enough tips of its own.</summary>
    private static bool IsHintDue =>
        PVPBattleController.PVPMode == PVPBattleController.Mode.Ladder
        && !PVPGuideManager.ShouldShowPVPTips
        && !GameGuideManager.IsSavePointFinish(HintPoint);

    public static TeamVoiceTools? Instance => Engine.Current.Singles.Get<TeamVoiceTools>();

    public bool IsOpenMic => _recorder is not null;

    public bool IsOpenSpeaker { get; private set; }

    public bool IsJoinRoom { get; private set; }

    public void OnClickMic()
    {
        _wantsMic = !_wantsMic;
        Apply();
    }

    public void OnClickSpeaker()
    {
        _wantsSpeaker = !_wantsSpeaker;
        Apply();
    }

    public void JoinRoom()
    {
        // Works the state out afresh instead of just setting it, so the same call also closes
        // voice when the game is paused or the channel is gone.
        IsJoinRoom = HWManager.isInChannel && !Engine.Suspension.IsPaused;
        Apply();
    }

    public void QuitRoom()
    {
        IsJoinRoom = false;
        Apply();
    }

    protected override void OnCreated()
    {
        if (BattleManager.Mode != BattleManager.BattleMode.PVP)
        {
            Node.Active = false;
            return;
        }
        (_wantsMic, _wantsSpeaker) = (Engine.Preferences.GetText(MicKey) == "1", Engine.Preferences.GetText(SpeakerKey) == "1");
        if (IsHintDue)
            Schedule(CheckGameGuide, after: SecondsToHint);
        // The client is held in a local so that the handler is removed from the same client that
        // it was added to.
        GameClient client = HWManager.client;
        client.packetHandlers[Packet.VoiceFrame] = OnVoiceFrame;
        AtEnd(() => client.packetHandlers.Remove(Packet.VoiceFrame));
    }

    /// <summary>Voice is on only while its buttons can be seen.</summary>
    protected override void OnShown() => JoinRoom();

    protected override void OnHidden() => QuitRoom();

    protected override void OnFrame()
    {
        // Empties the backlog in one go. The next Take overwrites the frame, so each is written to
        // its packet before the loop goes on.
        while (_recorder is not null && _recorder.Take() is { IsEmpty: false } frame)
            HWManager.client.Send(HWManager.client.Begin(Packet.VoiceFrame, batched: true).WriteBytes(frame));
    }

    private void Apply()
    {
        (bool hadMic, bool hadSpeaker) = (IsOpenMic, IsOpenSpeaker);
        SetMic(IsJoinRoom && _wantsMic);
        SetSpeaker(IsJoinRoom && _wantsSpeaker);
        // Stored after the devices are set, because a failed opening clears the wish: with no
        // microphone, a click on the button ends with "0" stored.
        Store(MicKey, _wantsMic);
        Store(SpeakerKey, _wantsSpeaker);
        if ((hadMic, hadSpeaker) == (IsOpenMic, IsOpenSpeaker))
            return;
        (Microphone.Name, Speaker.Name) = (IsOpenMic ? "Mic-on" : "Mic-off", IsOpenSpeaker ? "Sound-on" : "Sound-off");
        PlayerSettings.VolumeShare = IsOpenMic || IsOpenSpeaker ? DuckedVolume : 1;
        if (hadMic != IsOpenMic)
            GameShip.playerShip?.Node.Send("SendSyncMic", IsOpenMic);
    }

    private void CheckGameGuide()
    {
        GameGuide.Show();
        Schedule(static () => GameGuideManager.FinishSavePoint(HintPoint), after: GameGuide.Seconds);
    }

    private void Store(string key, bool isOn)
    {
        // Any text but "1" counts as off, so a wish that is off writes nothing over a key that was
        // never set.
        if (Engine.Preferences.GetText(key) == "1" != isOn)
            Engine.Preferences.Set(key, isOn ? "1" : "0");
    }

    private void SetMic(bool isOpen)
    {
        if (isOpen == IsOpenMic)
            return;
        _recorder?.Dispose();
        _recorder = isOpen && Engine.Sound.Voice?.OpenMicrophone() is { } microphone ? new VoiceRecorder(microphone) : null;
        // Still unequal only if opening was asked for and no microphone was found. Closing always
        // gets a null recorder and returns here.
        if (isOpen == IsOpenMic)
            return;
        _wantsMic = false;
        GameUtil.Infor("voice_no_microphone");
    }

    private void SetSpeaker(bool isOpen)
    {
        if (isOpen == IsOpenSpeaker)
            return;
        using ISampleQueue? probe = isOpen ? Engine.Sound.Voice?.OpenPlayback() : null;
        // The probe only shows that a playback device can be opened, and is released when the
        // method returns. Speakers get queues of their own when their first frame arrives.
        if (isOpen && probe is null)
        {
            _wantsSpeaker = false;
            GameUtil.Infor("voice_no_speaker");
            return;
        }
        IsOpenSpeaker = isOpen;
        foreach (VoicePlayer? voice in _voices.Values)
            voice?.Dispose();
        _voices.Clear();
        // Tells the server whether to send voice here; skipped when the network manager no longer
        // exists.
        if (Engine.Singles.Get<HWManager>() is not null)
            HWManager.client.Send(HWManager.client.Begin(Packet.RequestVoice).Write(isOpen));
    }

    private void OnVoiceFrame(ref PacketReader reader)
    {
        long speaker = reader.Read<long>();
        if (!IsOpenSpeaker || !BattleManager.Current.IsMyAlliance(speaker))
            return;
        if (!_voices.TryGetValue(speaker, out VoicePlayer? voice))
            _voices[speaker] = voice = Engine.Sound.Voice?.OpenPlayback() is { } playback ? new VoicePlayer(playback) : null;
        voice?.Play(reader.Rest);
    }

    /// <summary>The match goes on in a minimised window. What the player says meanwhile is not meant for his side.</summary>
    private void OnApplicationPause(bool isPaused) => JoinRoom();

    private void OnNetworkJoinChannel(NetworkResult result) => JoinRoom();

    private void OnNetworkDisconnect() => QuitRoom();
}
