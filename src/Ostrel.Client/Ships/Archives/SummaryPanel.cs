/*
 * Shows one player's profile and the totals of his battles for a chosen period. SetDate is the way
 * in: it requests the player's file, and the reply is kept in _file, fills the profile, picks a
 * period and draws the page. ShowPage reads only that file, so another period needs no request.
 * ResetData is static because the ladder page calls it too; once the server has answered, it
 * announces the reset, and each panel then clears its own copy.
 */
using Keel;
using Orvanta.Common.proto;
using Ostrel.Client.Shop;

namespace Ostrel.Client.Ships;

/// <summary>A player's profile and the sum of his battles. In his own he can change his name and delete his ladder record.</summary>
public sealed class SummaryPanel : Component
{
    /// <summary>
    /// The index of the selected tab picks the entry, so both must keep the same order. The ladder
    /// has to stay last, since SetDate falls back to the last entry.
    /// </summary>
    private static readonly BattleDataType[] s_pages = [BattleDataType.CurrentSeason, BattleDataType.AllSeason, BattleDataType.Ladder];

    public NamePlate PlayName = null!;
    public Label Id = null!,
        FleetName = null!,
        Time = null!,
        RecentShipName = null!,
        RankLevel = null!;
    public Label ExpLevel = null!,
        EXPValueLabel = null!,
        MeritName = null!,
        MeritValue = null!,
        MeritProgValue = null!;
    public ProgressBar Expprogress = null!,
        MeritProgress = null!;
    public Sprite MeritIcon = null!,
        RecentShip = null!;
    public Node ChangePlayerButton = null!,
        RankCon = null!;
    public TabRow Periods = null!;
    public BattleFigures Figures = null!;

    /// <summary>
    /// Null until the first reply. A reset edits it in place instead of requesting it again.
    /// </summary>
    private PlayerBasicFile? _file;

    public void SetDate(long id)
    {
        bool hasLeagues = SwitchManager.Instance.IsSwitchOpen(SystemSwitchKey.Rangking);
        ChangePlayerButton.Active = id == UserData.Instance.Info?.Id;
        RankCon.Active = Periods.Node.Active = hasLeagues;
        OnlineManager.ServiceConnection.RequestAsync(
            Commands.Player.GetPlayerBasicFiles,
            id,
            file =>
            {
                // A reply without player information leaves the panel as it was.
                if (IsDestroyed || file.PlayerInfo is null)
                    return;
                // Stored first, because ShowProfile and RecordOf read from it.
                _file = file;
                ShowProfile(file.PlayerInfo);
                // Nobody shall meet a page of zeros, such as that of a season that has just begun.
                int fought = Array.FindIndex(s_pages, page => RecordOf(page).Battles > 0);
                // The search gives -1 when no page has a battle. With none this season but 12 over
                // all seasons, tab 1 opens; with no battles at all, or with the leagues switched
                // off and their tabs hidden, it is tab 2, the ladder.
                Periods.Current = hasLeagues && fought >= 0 ? fought : s_pages.Length - 1;
                ShowPage();
            }
        );
    }

    public void ChangePlayerName() =>
        UiRoot
            .Open<RenamePanel>("RenamePanel")
            ?.Renamed.Add(() =>
            {
                // The rename panel may outlast this one, whose name plate must then be left alone.
                if (!IsDestroyed)
                    PlayName.Show(UserData.Instance.Info!);
            });

    public static void ResetData()
    {
        // A config value that isn't a whole number gives a price of 0.
        long price = long.TryParse(ClientConfig.GetValue("change_name_gold"), out long diamonds) ? diamonds : 0;
        if (UserData.Instance.GetItem("diamond") < price)
            GameUtil.Alert("NotGoldToResetData", static () => ShopGoodManager.SwitchToShopPrefab("buy_diamond"));
        else
            GameUtil
                .LoadGoodsBuyComfrimPanel()
                ?.ComfirmCostTip(
                    Localized.Text("ComfrimResetData"),
                    ItemManager.ItemDictionaryByKey["diamond"],
                    price,
                    static () =>
                        Commands.Player.ResetBattleData.Ask(static _ =>
                        {
                            // This panel, the ladder's statistics and the record by ship all
                            // update on this notification, so it has to wait for the server's
                            // answer.
                            NotificationCenter.DefaultCenter.Announce(ArchivesSceneControl.ResetBattleData);
                            GameUtil.Infor("ResetBattleDataSuccess");
                        })
                );
    }

    protected override void OnCreated() =>
        this.Observe(
            ArchivesSceneControl.ResetBattleData,
            () =>
            {
                // Without a file there is nothing to remove. Afterwards RecordOf finds no ladder
                // entry and returns an empty record.
                _file?.data?.Data.RemoveAll(static record => record.DataType == BattleDataType.Ladder);
                ShowPage();
            }
        );

    /// <summary>At the top of a scale there is no next step, and the bar is full.</summary>
    private static void ShowStep(ProgressBar bar, Label label, long value, long from, long to)
    {
        // A value of 1250 between 1000 and 2000 sets the bar to 0.25, and the label shows 250 of
        // 1000. Callers pass 0 as the upper bound when no next step exists, which ends in the full
        // bar.
        bar.Value = to > from ? (float)(value - from) / (to - from) : 1;
        label.Text = to > from ? $"{value - from:N0}/{to - from:N0}" : "";
    }

    private void ShowProfile(PlayerInfo player)
    {
        GameDataManager tables = GameDataManager.ShareManager;
        PlayName.Show(player);
        Id.Text = player.Id.ToString();
        FleetName.Text = string.IsNullOrEmpty(player.FleetName) ? Localized.Text("NoFleet") : player.FleetName;
        Time.Text = Dates.Day(player.CreatedAt);
        // SeasonRank counts from 0, so the first player is shown as 1; a negative rank means that
        // he isn't on the list.
        RankLevel.Text = _file!.SeasonRank < 0 ? Localized.Text("Rank_Not_On_Ranklist") : $"{_file.SeasonRank + 1}";
        // An id of 0 or less means there is no recent ship; the name then gives way to a notice
        // and the icon is left untouched.
        Rules.Catalogue.ShipProto? recent = _file.RecentPiShipId > 0 ? tables.GetShipProto(_file.RecentPiShipId) : null;
        RecentShipName.Text = recent?.Name ?? Localized.Text("archives_no_battle");
        if (recent is not null)
            GameUtil.SetShipIcon(RecentShip, recent.KeyName);

        long rank = tables.GetCurrentRank(player.Experience).Level;
        IReadOnlyDictionary<long, long> needed = GameDataManager.RankRequireExperienceInfo;
        ExpLevel.Text = Localized.Text("UserRankLevel", rank);
        // A rank missing from the table counts as 0, so at the highest rank the upper bound is 0
        // and the bar is full.
        ShowStep(Expprogress, EXPValueLabel, player.Experience, needed.GetValueOrDefault(rank), needed.GetValueOrDefault(rank + 1));

        MeritLevel league = tables.GetMeritLevel(player.Merit);
        (MeritName.Key, MeritValue.Text) = (league.nameKey, $"{player.Merit:N0}");
        GameUtil.SetPlayerRankSprite(MeritIcon, league.level);
        // The next league is the one whose level is exactly one higher, so the levels must run
        // without gaps for the bar to work.
        ShowStep(
            MeritProgress,
            MeritProgValue,
            player.Merit,
            league.requiredMerit,
            tables.MeritLevels.FirstOrDefault(next => next.level == league.level + 1)?.requiredMerit ?? 0
        );
    }

    private void ShowPage() => Figures.Show(RecordOf(s_pages[Periods.Current]));

    /// <summary>
    /// A missing file, data or entry gives a record of zeros, which SetDate's search for a page
    /// with battles passes over.
    /// </summary>
    private BattleRecord RecordOf(BattleDataType type) =>
        _file?.data?.Data.Find(record => record.DataType == type) is { } d
            ? new(d.BattleCount, d.WinCount, d.ShipExperience, d.Damage, d.Sink, d.MostShipExperience, d.MostDamage, d.MostSink)
            : default;
}
