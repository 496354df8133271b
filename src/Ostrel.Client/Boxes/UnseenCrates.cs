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

    /// <summary>Which were opened last, and how many of their kind the player had opened before.</summary>
    private static KeptMessage<OpenPackageInfo> Unseen => new("UnseenCrate");

    /// <param name="show">Shows what they held, and calls what it is given once the player has closed that.</param>
    public void Open(OpenPackageReq request, Action<List<PlayerItem>, Action> show, Action? failed = null)
    {
        Unseen.Keep(new OpenPackageInfo { PackageId = request.ItemId, OpenCount = UserData.Instance.GetOpenTimes(request.ItemId) });
        _isAsking = true;
        Commands.Player.OpenPackage.Ask(
            request,
            reply =>
            {
                _isAsking = false;
                UserData.Instance.RefreshBoxOpenTimes(request.ItemId, reply.OpenTimes);
                if (SceneLoader.loadedSceneName == SceneLoader.Main)
                    show(reply.Items, Unseen.Forget);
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
        if (_isAsking || Unseen.Find() is not { } crate)
            return;
        _isAsking = true;
        Commands.Player.GetLastOpenedPackage.Read(
            last =>
            {
                _isAsking = false;
                if (last.PackageInfo?.PackageId == crate.PackageId && last.OpenTimes > crate.OpenCount)
                    CrateOpening.Present(ItemManager.ItemDictionary[crate.PackageId], last.Items, Unseen.Forget);
                else
                    Unseen.Forget();
            },
            (code, what) =>
            {
                _isAsking = false;
                OnlineManager.LogFailure(code, what);
            }
        );
    }
}
