using System.Text.Json;
using Keel;
using Ostrel.Client.Hub;
using Ostrel.Client.Ships;
using Ostrel.Rules.Catalogue;

namespace Ostrel.Client;

/// <remarks>Opens the menus about ships, from any screen.</remarks>
public static partial class GameUtil
{
    private static readonly ProgramValue<Dictionary<int, int>?> s_treeConfig = new();

    /// <summary>The row in which each type of ship stands in the tree of all ships, by her id.</summary>
    public static Dictionary<int, int> GetTreeConfig() =>
        s_treeConfig.Value ??= JsonSerializer.Deserialize<Dictionary<int, int>>(
            Engine.Current.Assets.Files.Find("configs/shipsTreeConfig", ".json")!.ReadText(),
            JsonSerializerOptions.Web
        )!;

    /// <param name="shipProto">Becomes the current ship if the hub has to be loaded first.</param>
    public static void ShowShipYardSceneMenu(MainUIMenu menu, ShipProto? shipProto = null)
    {
        if (MainUISwitchContrller.Instance.IsMainSceneExist)
        {
            MainUISwitchContrller.Instance.ChangeMenu(menu);
            return;
        }
        MainScene.OnStart += () =>
        {
            if (shipProto is not null)
                MainSceneData.Instance.CurrentShip = shipProto;
            MainUISwitchContrller.Instance.ChangeMenu(menu);
            LoadingScreen.Instance.Hide();
        };
        SceneLoader.LoadSceneAsync(SceneLoader.Main);
        LoadingScreen.Instance.Show(LoadingType.Indicator);
    }

    public static void ShowShipsTreePanel() => ShowShipYardSceneMenu(MainUIMenu.ShipsTree);
}
