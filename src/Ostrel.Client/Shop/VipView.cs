/*
 * Shows one page for each VIP level under a bar with the player's own progress. OnCreated builds
 * the tabs from the level table and listens for news, OnShown picks a tab and asks the server
 * about the packs, and both the news and the answer lead to Refresh. Refresh redraws the bar, the
 * tabs and the chosen page from the current data, so nothing drawn is kept as state except
 * _knowsGifts.
 */
using Keel;
using Ostrel.Rules.Players;

namespace Ostrel.Client.Shop;

/// <summary>The VIP levels: how far the player is, and what each of them brings.</summary>
public sealed class VipView : Component
{
    private const string Gifts = "vip_goods";

    /// <summary>The server has sent which packs the player can still buy.</summary>
    private bool _knowsGifts;

    public Sprite Badge = null!;
    public Label Distance = null!;
    public ProgressBar Progress = null!;
    public Label Fraction = null!;
    public TabRow Levels = null!;
    public Label Heading = null!;
    public Node Privileges = null!;
    public Template Privilege = null!;
    public VipOffer Gift = null!;
    public VipOffer Reward = null!;

    private static IReadOnlyList<VipLevel> All => GameDataManager.ShareManager.VipLevels;

    /// <summary>
    /// Also serves as an index: level n must stand at All[n - 1], so the table has to begin at
    /// level 1 and have no gaps.
    /// </summary>
    private static long Reached => UserData.Instance.GetCurrentPlayerVipLevel();

    private VipLevel Shown => All[Levels.Current];

    protected override void OnCreated()
    {
        Levels.SetTabs(All.Select(level => GameUtil.ConvertToString(level.Exprience)));
        // Tabs and levels are paired by position, so SetTabs must run first.
        foreach ((Node tab, VipLevel level) in Levels.Node.Children.Zip(All))
            tab.Part<Sprite>("Badge").Name = $"V{level.Level}";
        this.Observe(PlayerTopics.VipChanged, Refresh);
        this.Observe(
            ShopGoodManager.CategoryChanged,
            category =>
            {
                // Once true it stays true. An announcement without a key name does not match the
                // pattern and only redraws.
                _knowsGifts |= category is [Gifts, ..];
                Refresh();
            }
        );
    }

    protected override void OnShown()
    {
        // Level 3 opens tab 2; level 0 would give -1 and is held at the first tab.
        Levels.Current = (int)Math.Max(0, Reached - 1);
        ShopGoodManager.Instance.RefreshServerData(Gifts);
        Refresh();
    }

    private void OnLanguageChanged() => Refresh();

    private void Refresh()
    {
        // News can come while the view is hidden; OnShown draws afresh anyway.
        if (!IsShown)
            return;
        ShowProgress();
        foreach ((int index, VipLevel level) in All.Index())
        {
            Levels.SetDot(index, VipManager.CanCollect(level));
            Levels.Node.Children[index].Part<Sprite>("Badge").Alpha = VipManager.IsReached(level) ? 1 : 0.45f;
        }
        ShowLevel();
    }

    private void ShowProgress()
    {
        // Thresholds are totals, not steps. With 100 for level 1, 300 for level 2 and 150 gained,
        // the distance is 150, the fraction "50 / 200" and the bar 0.25.
        long experience = UserData.Instance.VIPInfo?.Experience ?? 0,
            from = Reached == 0 ? 0 : All[(int)Reached - 1].Exprience;
        // Null at the highest level, where the bar is simply full.
        VipLevel? next = All.ElementAtOrDefault((int)Reached);
        Badge.Name = $"V{Math.Max(1, Reached)}";
        Badge.Alpha = Reached > 0 ? 1 : 0.45f;
        Distance.Text = next is null
            ? Localized.Text("vip_highest")
            : Localized.Text("PlayerDifferenceValue", next.Exprience - experience, next.Level);
        Fraction.Text = next is null ? "" : $"{experience - from} / {next.Exprience - from}";
        Progress.Value = next is null ? 1 : (float)(experience - from) / (next.Exprience - from);
    }

    private void ShowLevel()
    {
        VipLevel level = Shown;
        bool isReached = VipManager.IsReached(level);
        Heading.Text = Localized.Text("vip_grants", level.Level);
        Privileges.FillRows(
            Privilege,
            VipManager.GetVipPrivilegeDetail(level.Level),
            (row, privilege) =>
            {
                // A privilege that the level below lacks counts as 0 there, so a new one with a
                // positive value is marked as better.
                bool isBetter = privilege.FinallyData > VipManager.GetPrivilegeValue(privilege.PrivilegeId, level.Level - 1);
                row.Part<Label>("Text").Text = Localized.Text(privilege.Description, Told(privilege));
                row.Part<Label>("Text").Color = Engine.Assets.Style.Color(isBetter ? "text" : "soft");
                row.Part<Sprite>("Better").Node.Active = isBetter;
            }
        );

        GoodData? gift = VipManager.GiftOf(level);
        Gift.Node.Active = gift is not null;
        if (gift is not null)
        {
            // Until the server has answered, a pack may be unbuyable merely because its standing
            // is missing, so it is not shown as done before that.
            Gift.Show(gift.Delivery(1), level, isReached, _knowsGifts && isReached && !ShopGoodManager.Instance.IsBuyable(gift));
            Gift.Price!.SetPrice(gift);
        }
        Reward.Show(VipManager.GetRewardItemsByVipLevel(level), level, isReached, VipManager.IsRewarded(level));
    }

    private static long Told(PrivilegePrototype privilege) => privilege.AddData != 0 ? privilege.AddData : privilege.FinallyData;

    private void BuyVipGift() => VipManager.BuyVipGift(Shown);

    /// <summary>
    /// Success announces VipChanged, which redraws this view.
    /// </summary>
    private void ReceiveRewardGift() => VipManager.GetRewardForVip(Shown);

    private void GotoShop() => ShopGoodManager.SwitchToShopPrefab("buy_crystal");
}
