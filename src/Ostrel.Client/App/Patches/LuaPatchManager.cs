using System.Text;
using Keel;
using Orvanta.Common.proto;

namespace Ostrel.Client.App;

/// <summary>
/// Keeps and runs the Lua code by which a server mends clients without a new build. Only code that is signed with
/// <see cref="GameSettings.CodeKey"/> runs, so without that key none does.
/// </summary>
[Single]
public sealed class LuaPatchManager : Feature
{
    private const string ContentKey = "HotfixCodeContentKey",
        ProtocolKey = "HotfixProtocolVersionKey";

    /// <summary>Set while code runs. If it is still set at the next start, the code crashed the program.</summary>
    private const string RunningKey = "HotfixRunning";

    private LuaSandbox? _lua;
    private LuaPatchCodes? _codes;

    public static LuaPatchManager Instance => Engine.Current.Singles.Need<LuaPatchManager>();

    private static string Key => GameSettings.Current.CodeKey;

    private LuaSandbox Lua => _lua ??= new LuaSandbox(PatchOperations.All, Listen);

    /// <summary>What a record's signature is made over: it holds for one id and one protocol.</summary>
    public static byte[] SignedBytes(LuaPatchCode code) =>
        Encoding.UTF8.GetBytes($"{GameConstants.ProtocolVersion}\n{code.CodeId}\n{code.LuaCode}");

    /// <summary>Runs what is stored, unless its last run never ended: then it rests until the server sends something new.</summary>
    public void LoadLocalLuaCodes()
    {
        if (Key.Length == 0 || ReadStored() is not { } stored)
            return;
        _codes = stored;
        if (Engine.Preferences.Has(RunningKey))
            Log.Default.Warn("the stored hot fixes did not finish their last run: they are skipped");
        else
            RunAll(stored.Codes);
    }

    /// <summary>Runs what is stored and sends its version to the server, which can then send what is missing.</summary>
    public void CheckNeedUpdateLuaScripts()
    {
        LoadLocalLuaCodes();
        ReportVersion();
    }

    /// <summary>Takes new records in the place of those with the same ids, and runs them.</summary>
    public void UpdateLocalLuaCodes(LuaPatchCodes codes)
    {
        if (Key.Length == 0 || !OnlineManager.ShareManager().LoginSuccess || !AreSigned(codes))
        {
            Log.Default.WarnFormat("hot fixes of version {0} are refused", codes.Version);
            return;
        }
        _codes ??= new LuaPatchCodes();
        _codes.Version = codes.Version;
        foreach (LuaPatchCode code in codes.Codes)
        {
            _codes.Codes.RemoveAll(held => held.CodeId == code.CodeId);
            _codes.Codes.Add(code);
        }
        // Stored first: a server would send code that hangs again and again to a client that never reports having it.
        Engine.Preferences.Set(ContentKey, Util.ByteToHexStr(_codes.ToBytes()));
        RunAll(codes.Codes);
        ReportVersion();
    }

    public override void OnConnected() => CheckNeedUpdateLuaScripts();

    protected override void OnCreated() => Engine.Scenes.SceneLoaded.Add(OnSceneLoaded);

    protected override void OnDestroyed()
    {
        Engine.Scenes.SceneLoaded.Remove(OnSceneLoaded);
        _lua?.Dispose();
    }

    private static bool AreSigned(LuaPatchCodes codes) =>
        codes.Codes.TrueForAll(code => Signatures.Hold(SignedBytes(code), code.Signature, Key));

    private void OnService_System_NotifyUpdateLuaPatchCodes(LuaPatchCodes codes) => UpdateLocalLuaCodes(codes);

    private void OnSceneLoaded(Scene scene)
    {
        if (scene.Name == SceneLoader.Loading)
            LoadLocalLuaCodes();
        if (_lua is not null)
            Raise(scene.Name);
    }

    private LuaPatchCodes? ReadStored()
    {
        Preferences preferences = Engine.Preferences;
        if (preferences.GetText(ProtocolKey) != GameConstants.ProtocolVersion)
        {
            preferences.Set(ContentKey, "");
            preferences.Set(ProtocolKey, GameConstants.ProtocolVersion);
        }
        if (preferences.GetText(ContentKey) is not { Length: > 0 } text)
            return null;
        try
        {
            LuaPatchCodes stored = WireMessage.Decode<LuaPatchCodes>(Util.StrToHexByte(text));
            if (AreSigned(stored))
                return stored;
            Log.Default.Error("the stored hot fixes are not signed with this build's key");
        }
        catch (Exception unreadable) when (unreadable is FormatException or ProtoException)
        {
            Log.Default.ErrorFormat("the stored hot fixes can't be read: {0}", unreadable.Message);
        }
        return null;
    }

    private void RunAll(List<LuaPatchCode> codes) =>
        Watch(() =>
        {
            foreach (LuaPatchCode code in codes)
                Complain(code.CodeId, Lua.Run(code.LuaCode ?? ""));
        });

    private void Listen([Topic] string topic) => NotificationCenter.DefaultCenter.AddObserver(this, topic, _ => Raise(topic));

    private void Raise(string topic) => Watch(() => Complain(topic, Lua.Raise(topic)));

    /// <summary>The budgets stop loops and greed; this is for what they can't stop, such as a search that never ends.</summary>
    private void Watch(Action run)
    {
        Engine.Preferences.Set(RunningKey, 1);
        run();
        Engine.Preferences.Delete(RunningKey);
    }

    private static void Complain(object where, string? problem)
    {
        if (problem is not null)
            Log.Default.ErrorFormat("excute hot fix lua failed!\n{0}: {1}", where, problem);
    }

    private void ReportVersion() => OnlineManager.ServiceConnection.RequestAsync(Commands.System.SetLuaPatchCodes, _codes?.Version ?? 0);
}
