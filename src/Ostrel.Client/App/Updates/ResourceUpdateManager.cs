using System.Globalization;
using Keel;

namespace Ostrel.Client.App;

/// <summary>
/// Brings the game's files up to date before the login. A step that fails shows a message, and starts again when the player confirms;
/// nothing goes on meanwhile.
/// </summary>
public sealed class ResourceUpdateManager(GameSettings settings, GameFiles files)
{
    private const string VersionKey = "ProtocolVersion",
        ReleaseKey = "ShippedTables";

    // All texts are in the tables, so these can't be.
    private const string NoTables =
        "The game's data is damaged or missing.\n游戏数据已损坏或丢失。\n遊戲資料已損毀或遺失。\n게임 데이터가 손상되었거나 없습니다.";

    private const string DiskFull =
        "The disk is full. Make some room and try again.\n磁盘已满。请腾出一些空间，然后重试。\n"
        + "磁碟已滿。請騰出一些空間，然後重試。\n디스크가 가득 찼습니다. 공간을 확보한 뒤 다시 시도해 주세요.";

    private const string NotWritable =
        "Ostrel can't save anything in this folder. Allow changes to it, and try again.\n无法写入此文件夹。请允许写入，然后重试。\n"
        + "無法寫入此資料夾。請允許寫入，然後重試。\n이 폴더에 저장할 수 없습니다. 쓰기를 허용한 뒤 다시 시도해 주세요.\n";

    private static readonly ProgramValue<Download?> s_current = new();

    private bool _hasChanged;

    /// <summary>The archive that is being loaded, or null.</summary>
    public static Download? Current
    {
        get => s_current.Value;
        private set => s_current.Value = value;
    }

    /// <summary>The list of updates did not come at the first try.</summary>
    public bool WasServerAway { get; private set; }

    /// <summary>Makes sure that there are tables that this build can read: those that came with it, if need be.</summary>
    public IEnumerable<Wait> PlaceTables()
    {
        ResourceManager.Clear();
        while (!TryPlaceTables())
            foreach (Wait wait in Tell(WhyNoTables()))
                yield return wait;
    }

    /// <summary>Loads what the server in use has newer.</summary>
    /// <param name="host">Its node gets the call "ShowResourceUpdatePanel" when there is something to load.</param>
    /// <param name="callback">Called when all is up to date; the argument says whether anything changed.</param>
    public IEnumerable<Wait> CheckVersionAndUpdate(Component host, Action<bool> callback)
    {
        OnlineManager.Server server = OnlineManager.ShareManager().ResourceUpdateServer;
        string place = $"{server.ResourceUrl}/{ResourceManager.PlatformFolder}/{server.Tag}/{GameConstants.ProtocolVersion}/";
        if (Uri.TryCreate(place, UriKind.Absolute, out Uri? folder) && ResourceList.CanTrust(folder))
        {
            for (bool isDone = false; !isDone; )
                foreach (Wait wait in Update(folder, host, () => isDone = true))
                    yield return wait;
        }
        else
        {
            Log.Default.WarnFormat("no updates from {0}: it is neither this machine nor speaks https", server.ResourceUrl);
        }
        Current = null;
        callback(_hasChanged);
    }

    private static string WhyNoTables() =>
        Folders.ProblemOf(Folders.Data) switch
        {
            FolderProblem.Full => DiskFull,
            FolderProblem.NotWritable => NotWritable + Folders.Data,
            _ => NoTables,
        };

    private bool TryPlaceTables()
    {
        Preferences preferences = Engine.Current.Preferences;
        bool isNewVersion = preferences.GetText(VersionKey, "0") != GameConstants.ProtocolVersion;
        string release = GameFiles.ShippedTablesMark;
        if (!isNewVersion && preferences.GetText(ReleaseKey) == release && files.HasUsableTables)
            return true;
        try
        {
            DB.ReleaseAllDb();
            files.TakeShippedTables();
            if (isNewVersion)
                files.TakeShippedBundles();
            preferences.Set(VersionKey, GameConstants.ProtocolVersion);
            preferences.Set(ReleaseKey, release);
            if (files.HasUsableTables)
                return true;
            Log.Default.Error("the tables that came with the program can't be read");
        }
        catch (Exception error) when (IsFileFault(error))
        {
            Log.Default.Error(error);
        }
        return false;
    }

    /// <summary>One try, from the list to the last archive: after a failed download the list may be another.</summary>
    private IEnumerable<Wait> Update(Uri folder, Component host, Action done)
    {
        string fresh = "?rand=" + Random.Shared.NextDouble().ToString(CultureInfo.InvariantCulture);
        var list = new Download(new Uri(folder, "res.xml" + fresh));
        Download? signature = settings.UpdateKey.Length > 0 ? new Download(new Uri(folder, "res.xml.sig" + fresh)) : null;
        yield return Wait.Until(() => list.IsDone && signature?.IsDone != false);
        if (ReadNews(list, signature, out string? problem) is not { } news)
        {
            Log.Default.ErrorFormat("{0} => {1}", folder, problem);
            WasServerAway = true;
            foreach (Wait wait in Tell(host.Engine.Texts["LocalizeString283"] + "\n" + problem))
                yield return wait;
            yield break;
        }

        if (news.Count > 0)
            host.Node.Send("ShowResourceUpdatePanel");
        foreach (ResourceArchive archive in news)
        {
            Log.Default.InfoFormat("Download: {0}", archive.Address);
            Download download = Current = new Download(archive.Address);
            yield return Wait.Until(() => download.IsDone);
            if (download.Error is { } failure)
            {
                Log.Default.Error(failure);
                foreach (Wait wait in Tell("LocalizeString285"))
                    yield return wait;
                yield break;
            }
            // A damaged archive would be just as damaged the next time. Its files are asked for again at the next start.
            if (!TryUnpack(archive, download.Bytes))
                foreach (Wait wait in Tell("LocalizeString284"))
                    yield return wait;
        }
        done();
    }

    private List<ResourceArchive>? ReadNews(Download list, Download? signature, out string? problem)
    {
        problem = list.Error ?? signature?.Error;
        if (problem is not null)
            return null;
        try
        {
            if (signature is not null && !Signatures.Hold(list.Bytes, signature.Text, settings.UpdateKey))
                throw new InvalidDataException("the signature is wrong");
            return [.. ResourceList.Parse(list.Text).Where(archive => archive.IsNews(files))];
        }
        catch (Exception unreadable) when (IsFileFault(unreadable))
        {
            problem = unreadable.Message;
            return null;
        }
    }

    private bool TryUnpack(ResourceArchive archive, byte[] bytes)
    {
        _hasChanged = true;
        try
        {
            DB.ReleaseAllDb();
            archive.Unpack(bytes, files);
            return true;
        }
        catch (Exception error) when (IsFileFault(error))
        {
            Log.Default.Error(error);
            return false;
        }
    }

    private static bool IsFileFault(Exception error) => error is IOException or InvalidDataException or UnauthorizedAccessException;

    /// <summary>Shows a message, and waits until the player has read it.</summary>
    private static IEnumerable<Wait> Tell(string text)
    {
        bool isRead = false;
        LoadingScreen.Instance.Hide();
        if (!Engine.Current.Texts.Has("Confirm"))
            Engine.Current.Texts.Replace("", new Dictionary<string, string> { ["Confirm"] = "OK" });
        GameUtil.Alarm(text, () => isRead = true, noCloseBg: true);
        yield return Wait.Until(() => isRead);
    }
}
