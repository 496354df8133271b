/*
 * Sends the player to the campaigns without a check, and to the menu of modes only if his rank and
 * fuel suffice.
 */
using Keel;
using Ostrel.Client.Shop;

namespace Ostrel.Client.Modes;

/// <summary>A scene with two ways on: the campaigns, or the hub's menu of modes.</summary>
public sealed class BattleModeSelectScene : Component
{
    public Node Lock = null!;

    /// <summary>
    /// Worked out at each reading: with an unlock rank of 5, rank 4 is locked and rank 5 is open.
    /// The Lock node, by contrast, is set once in OnStarted.
    /// </summary>
    public bool PVPLockLockFlagVisible => UserData.Instance.GetItem("rank", 1) < PvpUnlockRank;

    private static long PvpUnlockRank => GameDataManager.ShareManager.GetFeatureUnlockRank("pvp");

    protected override void OnStarted()
    {
        LoadingScreen.Instance.Hide();
        Lock.Active = PVPLockLockFlagVisible;
    }

    private void OnSinglePlayerClicked() => BattleEntry.Load(SceneLoader.Campaign);

    private void OnMultiPlayerClicked()
    {
        // Rank comes before fuel, so a player who is still locked out isn't asked to buy any. Fuel
        // equal to the cost is enough.
        if (PVPLockLockFlagVisible)
            GameUtil.Alarm(Localized.Text("FeatureLockedTips", PvpUnlockRank));
        else if (UserData.Instance.CurrentFuel < GameDataManager.ShareManager.GetPVPFuelCost())
            BuyFuelPanel.Open();
        else
            MainUISwitchContrller.Instance.ChangeMenu(MainUIMenu.BattleModeSelect);
    }

    private void OnBackClicked() => GameManager.ShareManager().ReturnToPort();
}
