/*
 * Turns a task's link into a visit to the right screen or the start of a battle. ChangeMenuByLink
 * looks the number up in ItemManager.LinkDic, and Follow splits the text found there at its dot:
 * the first part picks the kind of place, the second the place itself. OpenMenu and StartBattle
 * then check what could keep the player out, and show a message instead of going on.
 */
using Keel;
using Ostrel.Client.Boxes;
using Ostrel.Client.Crew;
using Ostrel.Client.Modes;
using Ostrel.Client.Ships;
using Ostrel.Client.Shop;
using Ostrel.Client.Social;

namespace Ostrel.Client.Hub;

/// <summary>Takes the player to where a task is done, or shows why he cannot go there.</summary>
internal static class TaskLinks
{
    /// <summary>
    /// Lets callers write ItemManager.ChangeMenuByLink, as the task tracker does, though the code
    /// lives here.
    /// </summary>
    extension(ItemManager)
    {
        /// <summary>Takes the player to one of the places of <see cref="ItemManager.LinkDic"/>. Any other number leads nowhere.</summary>
        public static void ChangeMenuByLink(long link)
        {
            if (ItemManager.LinkDic.TryGetValue(link, out string? place))
                Follow(place);
        }
    }

    private static MainUISwitchContrller Menus => MainUISwitchContrller.Instance;

    /// <param name="link">One of <see cref="ItemManager.LinkDic"/>.</param>
    public static void Follow(string link)
    {
        // Only texts of exactly two parts match. "Main.exchange_gold" splits into "Main" and
        // "exchange_gold" and opens the exchange; a "Main" link with a second part not listed here
        // goes to OpenMenu.
        switch (link.Split('.'))
        {
            case ["Shop", var tab]:
                ShopGoodManager.SwitchToShopPrefab(tab);
                break;
            case ["Main", "exchange_gold"]:
                ExchangeGoldPanel.CreateExchangeGoldPanel();
                break;
            case ["Main", "exchange_experience"]:
                ExchangeBattleExperiencePanel.CreateExchangeExpPanel();
                break;
            case ["Main", "buy_supply_box"]:
                SupplyBoxContorl.CreateSupplyBoxPanel();
                break;
            case ["Main", var target]:
                OpenMenu(target);
                break;
            // A link that begins with a dot has an empty first part, and the rest is the battle
            // mode.
            case ["", var mode]:
                StartBattle(mode);
                break;
        }
    }

    private static void OpenMenu(string target)
    {
        // The order matters: the menus with a special way in come first, and ChangeMenu gets only
        // what is left. IsLocked is called for the expedition menu alone, because it shows a
        // message when it returns true.
        if (HubMenus.Named(target) is not { } menu)
            GameUtil.Infor(HubMenus.NotOpenYet);
        else if (menu == MainUIMenu.Chat)
            ChatScene.CreateChatPanel(ChatScene.NoFriend);
        else if (menu == MainUIMenu.SimulationModeSelect)
            GameUtil.Infor("simulation_no_UnlockDesc_temporary");
        else if (menu == MainUIMenu.Refit)
            RefitPanel.Open(SailorManager.TypeOf(MainSceneData.Instance.OwnShip!));
        else if (menu.IsNamedAfterShip())
            MainScene.OpenForShipInPort(menu);
        else if (menu != MainUIMenu.ExpeditionPanel || !IsLocked("Expedition", "expedition_no_UnlockDesc"))
            Menus.ChangeMenu(menu);
    }

    private static void StartBattle(string mode)
    {
        // The mode is compared first, so that a player below the rank sees the message only for
        // the mode he asked for.
        if (
            mode == SceneLoader.Campaign && IsLocked("Pve", "pve_no_UnlockDesc")
            || mode == BattleModes.Ranking && IsLocked("Ranking", "ranking_no_UnlockDesc")
        )
            return;
        // The campaign is started before the ship is looked at, so a ship on expedition holds back
        // only the other modes.
        if (mode == SceneLoader.Campaign)
            BattleEntry.OnSinglePlayerClicked();
        else if (MainSceneData.Instance.OwnShip.Lock() == ShipLock.OnExpedition)
            GameUtil.Infor("ShipInExpedition");
        else
            BattleEntry.SetOut(mode);
    }

    /// <summary>Shows the rank that the player lacks.</summary>
    private static bool IsLocked(string feature, [NameOf("text")] string text)
    {
        long rank = GameDataManager.ShareManager.GetFeatureUnlockRank(feature);
        // Reaching the rank is enough: with rank 10 needed, level 10 passes, while level 9 gets
        // the message and true.
        if (UserData.Instance.PlayerLevel >= rank)
            return false;
        GameUtil.Infor(Localized.Text(text, rank));
        return true;
    }
}
