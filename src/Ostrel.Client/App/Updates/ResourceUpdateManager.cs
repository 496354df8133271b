using System.Globalization;
using Keel;

namespace Ostrel.Client.App;

/// <summary>
/// Brings the game's files up to date before the login. Each step that fails tells the player and begins again when he says
/// so; nothing goes on under the message.
/// </summary>
public sealed class ResourceUpdateManager(GameSettings settings, GameFiles files)
{
    private const string VersionKey = "ProtocolVersion";

    /// <summary>The archive that is being loaded, or none.</summary>
    public static Download? Current { get; private set; }

    /// <summary>Makes sure that there are tables that this build can read: those that came with it, if need be.</summary>
    public IEnumerable<Wait> PlaceTables()
    {
        Preferences preferences = Engine.Current.Preferences;
        while (preferences.GetText(VersionKey, "0") != GameConstants.ProtocolVersion || !files.HasUsableTables)
        {
            try
            {
                DB.ReleaseAllDb();
                files.TakeShippedTables();
                preferences.Set(VersionKey, GameConstants.ProtocolVersion);
                if (files.HasUsableTables) break;
                Log.Default.Error("the tables that came with the program can't be read");
            }
            catch (Exception error) when (error is IOException or UnauthorizedAccessException)
            {
                Log.Default.Error(error);
            }
            // There are no texts without tables.
            foreach (Wait wait in AskToRetry("The game's data is damaged or missing.")) yield return wait;
        }
    }

    /// <summary>Loads what the server in use has newer.</summary>
    /// <param name="host">Its node hears "ShowResourceUpdatePanel" when there is something to load.</param>
    /// <param name="callback">Called when all is up to date; the argument tells whether anything changed.</param>
    public IEnumerable<Wait> CheckVersionAndUpdate(Component host, Action<bool> callback)
    {
        Engine engine = host.Engine;
        OnlineManager.Server server = OnlineManager.ShareManager().ResourceUpdateServer;
        string random = Random.Shared.NextDouble().ToString(CultureInfo.InvariantCulture);
        var address = new Uri($"{server.ResourceUrl}/android/{server.Tag}/{GameConstants.ProtocolVersion}/res.xml?rand={random}");
        if (!ResourceList.CanTrust(address, settings.UpdateKey))
        {
            Log.Default.WarnFormat("no updates from {0}: it is neither this machine nor speaks https", address.Host);
            callback(false);
            yield break;
        }

        IReadOnlyList<ResourceArchive>? news = null;
        while (news is null)
        {
            var list = new Download(address);
            yield return Wait.Until(() => list.IsDone);
            Download? signature = settings.UpdateKey.Length > 0 ? new Download(new Uri(address, "res.xml.sig")) : null;
            if (signature is not null) yield return Wait.Until(() => signature.IsDone);
            string? problem = list.Error ?? signature?.Error;
            if (problem is null) news = Read(list, signature, out problem);
            if (news is null)
                foreach (Wait wait in AskToRetry(engine.Texts["LocalizeString283"] + "\n" + problem)) yield return wait;
        }
        if (news.Count > 0) host.Node.Send("ShowResourceUpdatePanel");
        foreach (ResourceArchive archive in news)
            foreach (Wait wait in Load(archive, engine)) yield return wait;
        Current = null;
        callback(news.Count > 0);
    }

    private IReadOnlyList<ResourceArchive>? Read(Download list, Download? signature, out string? problem)
    {
        problem = null;
        try
        {
            if (signature is not null && !ResourceList.IsSigned(list.Bytes, signature.Text, settings.UpdateKey))
                throw new InvalidDataException("the signature is wrong");
            return [.. ResourceList.Parse(list.Text).Where(archive => archive.IsNews(files))];
        }
        catch (InvalidDataException unreadable)
        {
            Log.Default.Error(problem = unreadable.Message);
            return null;
        }
    }

    private IEnumerable<Wait> Load(ResourceArchive archive, Engine engine)
    {
        for (bool isDone = false; !isDone;)
        {
            Log.Default.InfoFormat("Download: {0}", archive.Address);
            Download download = Current = new Download(archive.Address);
            yield return Wait.Until(() => download.IsDone);
            string? problem = null;
            if (download.Error is { } failure) (problem, _) = ("LocalizeString283", failure);
            else if (!TryUnpack(archive, download.Bytes)) problem = "LocalizeString284";
            isDone = problem is null;
            if (problem is not null)
                foreach (Wait wait in AskToRetry(engine.Texts[problem])) yield return wait;
        }
    }

    private bool TryUnpack(ResourceArchive archive, byte[] bytes)
    {
        try
        {
            DB.ReleaseAllDb();
            archive.Unpack(bytes, files);
            return true;
        }
        catch (Exception error) when (error is IOException or InvalidDataException or UnauthorizedAccessException)
        {
            Log.Default.Error(error);
            return false;
        }
    }

    private static IEnumerable<Wait> AskToRetry(string text)
    {
        bool again = false;
        GameUtil.Alarm(text, () => again = true, noCloseBg: true);
        yield return Wait.Until(() => again);
    }
}
