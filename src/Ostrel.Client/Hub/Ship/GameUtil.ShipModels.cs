using Keel;
using Orvanta.Common.proto;
using Ostrel.Client.Battle;
using Ostrel.Client.Hub;
using Ostrel.Client.Models;

namespace Ostrel.Client;

/// <remarks>Shows ships in the harbour.</remarks>
public static partial class GameUtil
{
    /// <summary>
    /// A routine that makes a ship to look at. She is the caller's; of an unknown ship nothing comes but a line in the log.
    /// </summary>
    /// <param name="callBack">Gets the ship and her type.</param>
    /// <param name="postfix">Which of the type's models: the ship's skin asks for it.</param>
    /// <param name="record">Whose components and paint she has; without it, those of the player's own ship of the type.</param>
    public static IEnumerable<Wait> CreateModelShip(
        long shipProtoId,
        Action<Node, long> callBack,
        bool visible = true,
        string postfix = "",
        PlayerShip? record = null
    )
    {
        yield return Wait.Frame;
        if (GameDataManager.ShareManager.GetShipProto(shipProtoId) is not { } type)
        {
            Log.Default.ErrorFormat("create ship error! path={0}{1}", shipProtoId, postfix);
            yield break;
        }
        record ??= UserData.Instance.GetShipByProto(shipProtoId);
        (Shipyard yard, ShipFit fit) = (Shipyard.Of(Engine.Current), ShipBodyGradeController.FitOf(record?.Components));
        Task<ShipModel?> building = Task.Run(() => yard.Model(type.KeyName, fit, hasSkinWorks: postfix.Length > 0));
        yield return Wait.Until(() => building.IsCompleted);
        if (building is not { IsCompletedSuccessfully: true, Result: { } model })
        {
            if (building.Exception is { } failure)
                Log.Default.Error(failure.ToString());
            Log.Default.ErrorFormat("create ship error! path={0}{1}", type.KeyName, postfix);
            yield break;
        }
        var ship = new Node(DisplayShip.NodeName);
        ship.Add<DisplayShip>().Show(type, model, record, visible);
        callBack(ship, shipProtoId);
    }

    /// <summary>The harbour behind the menus outlasts scenes; a battle or the login has no use for it.</summary>
    public static void RemoveUIBackgroundScene() => UIBackgroundScene.Instance?.RemoveSelf();
}
