/*
 * Reads the guide's entries from a game table, leads the player to the screen that an entry links
 * to, and remembers a lost battle until the guide has opened. CheckGameStrategy sets IsShow from
 * the battle's result, OnChangeGameStrategy queues the panel, and GameStrategyPanel clears the
 * flag when it starts. JumpUISystem handles the event links itself and passes links that name a
 * MainUIMenu value on to Open.
 */
using Orvanta.Common.proto;
using Ostrel.Client.Boxes;
using Ostrel.Client.Modes;
using Ostrel.Client.Ships;
using Ostrel.Client.Shop;

namespace Ostrel.Client.Hub;

/// <summary>The guide to getting better: its entries, where they lead, and its offer after a lost battle.</summary>
public sealed class GameStrategyManager
{
    public static GameStrategyManager Instance => Scope.Login.Get<GameStrategyManager>();

    /// <summary>The guide waits to open by itself.</summary>
    public bool IsShow { get; set; }

    /// <summary>
    /// Builds the list anew from the table at each call. A missing text column becomes an empty
    /// string, so an entry without link_prefab has no link.
    /// </summary>
    public static List<StrategyItem> ListStrategyItems() =>
        [
            .. GameTables
                .Rows("GetHelpPrototypes")
                .Select(static row => new StrategyItem(
                    (int)row.GetInt("titleid"),
                    row.GetString("i18n_title") ?? "",
                    row.GetString("i18n_detail") ?? "",
                    row.GetString("icon") ?? "",
                    row.GetString("link_prefab") ?? "",
                    row.GetString("link_params") ?? ""
                )),
        ];

    public static void JumpUISystem(StrategyItem item)
    {
        if (MainScene.Instance is not { } hub)
            return;
        // The month's page needs both values to match, so it is tested before the general event
        // page, which takes "Activity" with any other parameter. The name check before Enum.Parse
        // keeps unknown names from throwing and numeric strings from passing as menus.
        if (item is { linkPrefabName: "Activity", linkParams: "MonthEnforce" })
            hub.GotoMonth();
        else if (item.linkPrefabName == "Activity")
            hub.NormalActivity();
        else if (Enum.GetNames<MainUIMenu>().Contains(item.linkPrefabName))
            Open(hub, Enum.Parse<MainUIMenu>(item.linkPrefabName), item.linkParams);
        else
            Log.Default.Info("Not PrefabName : " + item.linkPrefabName);
    }

    /// <summary>
    /// Overwrites the flag, so a later battle that is not lost, or one without a summary, withdraws
    /// a guide that is still waiting.
    /// </summary>
    public void CheckGameStrategy(BattleSummarize battleSummarize) =>
        IsShow = battleSummarize.Summarize?.Result is BattleResult.lose or BattleResult.capture_lose;

    /// <summary>Opens the waiting guide if nothing covers the hub's face.</summary>
    public void OnChangeGameStrategy()
    {
        // IsShow stays set here; the panel reads it to choose its topic and then clears it.
        if (IsShow && !PromptQueue.OfScene().IsBusy && MainScene.IsUncovered)
            PromptQueue.OfScene().Add(GameStrategyPanel.Show);
    }

    private static void Open(MainScene hub, MainUIMenu menu, string parameter)
    {
        MainUISwitchContrller menus = MainUISwitchContrller.Instance;
        switch (menu)
        {
            // The three named parameters open panels of their own. The unguarded ShopPrefab case
            // below passes on all others, so it has to come after them.
            case MainUIMenu.ShopPrefab when parameter == "ExchangeGold":
                ExchangeGoldPanel.CreateExchangeGoldPanel();
                break;
            case MainUIMenu.ShopPrefab when parameter == "ExchangeExp":
                ExchangeBattleExperiencePanel.CreateExchangeExpPanel();
                break;
            case MainUIMenu.ShopPrefab when parameter == "SupplyBox":
                SupplyBoxContorl.CreateSupplyBoxPanel();
                break;
            case MainUIMenu.ShopPrefab:
                ShopGoodManager.SwitchToShopPrefab(parameter);
                break;
            case MainUIMenu.PatternSelect:
                hub.OnPatternButtonClick();
                break;
            case MainUIMenu.Refit:
                hub.OnRefitButtonClick();
                break;
            case MainUIMenu.SailorPanel:
                hub.OnBtnSailorCliked();
                break;
            case MainUIMenu.BattleModeSelect:
                BattleEntry.OnMultiPlayerClicked();
                break;
            // The guard belongs to this label alone: the menus of the next label open whatever the
            // state of the ship. With a locked ship these two match no case, and the menu stays as
            // it is.
            case MainUIMenu.AccessoryPanel or MainUIMenu.SupplyPanel when !MainSceneData.Instance.IsCurrentShipLocked():
            case MainUIMenu.ShipsTree or MainUIMenu.AchievePanel or MainUIMenu.RankPrefab or MainUIMenu.VipPrefab:
                menus.ChangeMenu(menu);
                break;
        }
    }

    public sealed record StrategyItem(
        int titleId,
        string i18n_title,
        string i18n_detail,
        string icon,
        string linkPrefabName,
        string linkParams
    )
    {
        public bool HasLink => linkPrefabName is not ("" or "NoPrefab");
    }
}
