using System.Globalization;
using Keel;
using Orvanta.Common.proto;

namespace Ostrel.Client.Boxes;

/// <summary>
/// Opens crates, and remembers on this machine that the player has not seen yet what they held: he may be taken to another scene, have to log
/// in again, or close the game before. Then it is shown in port.
/// </summary>
public sealed class UnseenCrates
{
    /// <summary>The server is being asked, and will be heard.</summary>
    private bool _isAsking;

    public static UnseenCrates Instance => Scope.Login.Get<UnseenCrates>();

    private static string Key => OwnPreferences.Key("UnseenCrates");

    private static Preferences Preferences => Engine.Current.Preferences;

    /// <param name="show">Shows what they held, and calls what it is given once the player has closed that.</param>
    public void Open(OpenPackageReq request, Action<List<PlayerItem>, Action> show, Action? failed = null)
    {
        Preferences.Set(Key, $"{request.ItemId} {UserData.Instance.GetOpenTimes(request.ItemId)}");
        _isAsking = true;
        Commands.Player.OpenPackage.Ask(
            request,
            reply =>
            {
                _isAsking = false;
                UserData.Instance.RefreshBoxOpenTimes(request.ItemId, reply.OpenTimes);
                if (SceneLoader.loadedSceneName == SceneLoader.Main)
                    show(reply.Items, Forget);
            },
            () =>
            {
                _isAsking = false;
                failed?.Invoke();
                // A server that was restarted may have opened them all the same.
                Recall();
            }
        );
    }

    /// <summary>Shows what the last crates held, if the player has not seen it.</summary>
    public void Recall()
    {
        if (
            _isAsking
            || Preferences.GetText(Key).Split(' ') is not [var id, var times]
            || !long.TryParse(times, CultureInfo.InvariantCulture, out long earlier)
        )
            return;
        _isAsking = true;
        Commands.Player.GetLastOpenedPackage.Read(
            last =>
            {
                _isAsking = false;
                if ($"{last.PackageInfo?.PackageId}" == id && last.OpenTimes > earlier)
                    CrateOpening.Present(ItemManager.ItemDictionary[last.PackageInfo!.PackageId], last.Items, Forget);
                else
                    Forget();
            },
            (code, what) =>
            {
                _isAsking = false;
                OnlineManager.LogFailure(code, what);
            }
        );
    }

    private static void Forget() => Preferences.Delete(Key);
}
