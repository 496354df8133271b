/*
 * Fills one page of battle statistics for the signed-in player, either the league's or the
 * ladder's, as IsRanking says. On start it draws an empty data object and then asks the server.
 * RefreshPanel takes the empty object and the replies alike and hands them to ShowLeague, the
 * summary figures and the four lists. The season button flips one flag and asks again; that flag
 * steers both the request and the titles. Only the ladder page listens for the reset notification,
 * on which it returns to zeros without a new request.
 */
using Keel;
using Orvanta.Common.proto;
using Ostrel.Client.Battle;
using Ostrel.Client.Seasons;
using Weapon = Orvanta.Common.proto.BattleAttackType;

namespace Ostrel.Client.Ships;

/// <summary>The player's statistics in one mode: the league, for this season or all, or the ladder.</summary>
public sealed class ModeBattelData : Component
{
    /// <summary>
    /// OnStarted reads this once to pick the visible nodes and the subscription, so it has to be
    /// set before the component starts.
    /// </summary>
    public bool IsRanking;
    public Label Title = null!,
        ChangeText = null!,
        MeritName = null!;
    public Sprite MeritIcon = null!;
    public Node Reset = null!,
        Leagues = null!,
        Results = null!,
        Effects = null!,
        Weapons = null!,
        Victims = null!;
    public Template Line = null!;
    public BattleFigures Figures = null!;

    /// <summary>
    /// True for the season in ArchivesSceneControl.SeasonId, false for all seasons. The ladder's
    /// request ignores it.
    /// </summary>
    private bool _isSeasonData = true;

    public void OnChangeSeasonBtn()
    {
        _isSeasonData = !_isSeasonData;
        // The titles change only when the reply reaches ShowLeague, so until then the old period
        // stays under its old title.
        GetModeBattleData();
    }

    protected override void OnStarted()
    {
        Reset.Active = !IsRanking;
        ChangeText.Node.GetAbove<Button>()!.Node.Active = MeritIcon.Node.Active = Leagues.Active = IsRanking;
        // The notification is sent after the server has answered the reset, so an empty object
        // already matches its state.
        if (!IsRanking)
            this.Observe(ArchivesSceneControl.ResetBattleData, () => RefreshPanel(new PlayerModeBattleData()));
        // Drawn before the request goes out, so that the zeros can't overwrite a reply.
        RefreshPanel(new PlayerModeBattleData());
        GetModeBattleData();
    }

    /// <summary>
    /// Puts the percentage, with at most one decimal, before the count: 3 of 8 gives "[37.5%] 3". A
    /// total below 1 gets a fixed text, which avoids a division by zero; 100f keeps the division
    /// from being done in whole numbers.
    /// </summary>
    private static string Share(long count, long total) => total < 1 ? "[0%] 0" : $"[{count * 100f / total:0.#}%] {count}";

    private void OnRankingDetailBtnClick() => RankingDetail.Open();

    private void OnResetClicked() => SummaryPanel.ResetData();

    private void GetModeBattleData()
    {
        var request = new PlayerModeBattleDataRequest
        {
            PlayerId = UserData.Instance.Info!.Id,
            ModeId = BattleLoadingScene.GetBattleModeId(IsRanking ? "ranking" : "ladder"),
            SeasonId = IsRanking && _isSeasonData ? ArchivesSceneControl.SeasonId : 0,
        };
        OnlineManager.ServiceConnection.RequestAsync(Commands.Player.GetPlayerModeBattleData, request, RefreshPanel);
    }

    private void RefreshPanel(PlayerModeBattleData data)
    {
        // A reply may come after the page is gone, and its nodes must not be touched then.
        if (IsDestroyed)
            return;
        ShowLeague(data.MostMerit);
        // The arguments go by position, so their order has to match that of BattleRecord.
        var record = new BattleRecord(
            data.BattleCount,
            data.WinCount,
            data.ShipExperience,
            data.Damage,
            data.Sink,
            data.MostShipExperience,
            data.MostDamage,
            data.MostSink
        );
        Figures.Show(record);
        ShowLists(data, record);
    }

    private void ShowLeague(long mostMerit)
    {
        // The ladder is tested first, so the season flag has no say in its title.
        Title.Key =
            !IsRanking ? "Archives_Ladder_Title"
            : _isSeasonData ? "archives_ranking_season"
            : "Archives_Ranking_Title_Total";
        // The button names the period that a press would bring, hence the reverse of the title.
        ChangeText.Key = _isSeasonData ? "Archives_Ranking_Button_Total" : "Archives_Ranking_Button_Season";
        MeritLevel best = GameDataManager.ShareManager.GetMeritLevel(mostMerit);
        GameUtil.SetPlayerRankSprite(MeritIcon, best.level);
        MeritName.Text = Localized.Text("archives_best_league", Engine.Texts[best.nameKey]);
    }

    private void ShowLists(PlayerModeBattleData data, BattleRecord record)
    {
        // The engine breakdowns are part of this sum and also have a line of their own below, so
        // the lines of that list overlap.
        long modules =
            data.MagazineBreakdown
            + data.GunBreakdown
            + data.MineBreakdown
            + data.MotorBreakdown
            + data.RudderBreakdown
            + data.TorpedoBreakdown
            + data.ViceGunBreakdown
            + data.DepthChargeBreakdown;
        // The first five lines carry a share of all battles; the planes are bare counts.
        Fill(
            Results,
            [
                ("archives_wins", OfBattles(data.WinCount)),
                ("archives_losses", OfBattles(data.LoseCount)),
                ("archives_draws", OfBattles(data.EvenCount)),
                ("archives_capture_wins", OfBattles(data.CaptureWinCount)),
                ("archives_survived", OfBattles(data.AliveCount)),
                ("archives_planes", $"{data.AirplaneDown}"),
                ("archives_fighters", $"{data.FighterAirplaneDown}"),
                ("archives_torpedo_planes", $"{data.TorpedoAirplaneDown}"),
                ("archives_bombers", $"{data.BomberAirplaneDown}"),
            ]
        );
        Fill(
            Effects,
            [
                ("archives_sunk", Both(data.Sink)),
                ("archives_magazines", Both(data.MagazineBoom)),
                ("archives_engines", Both(data.MotorBreakdown)),
                ("archives_fires", Both(data.Fire)),
                ("archives_floods", Both(data.WaterSeepage)),
                ("archives_modules", Both(modules)),
            ]
        );
        // The first five weapons show a hit rate and a share of the sinks. Flak has only the hit
        // rate, ramming and fire or flood only the share.
        Fill(
            Weapons,
            [
                ("archives_guns", Arms(Weapon.gun)),
                ("archives_torpedoes", Arms(Weapon.torpedo)),
                ("archives_mines", Arms(Weapon.mine)),
                ("archives_depth_charges", Arms(Weapon.depth_charge)),
                ("archives_bombs", Arms(Weapon.plane_bomb)),
                ("archives_flak", HitRate(Weapon.antiaircraft_gun)),
                ("archives_ramming", OfSinks(Of(Weapon.collision).Sinks)),
                ("archives_fire_or_flood", OfSinks(data.FireSink + data.WaterSeepageSink)),
            ]
        );
        Fill(
            Victims,
            [
                ("destroyer", OfSinks(data.DestroyerSink)),
                ("cruiser", OfSinks(data.CruiserSink)),
                ("battleship", OfSinks(data.BattleshipSink)),
                ("submarine", OfSinks(data.SubmarineSink)),
                ("carrier", OfSinks(data.CarrierSink)),
            ]
        );

        string OfBattles(long count) => Share(count, data.BattleCount);
        // The base is the total of ships sunk for weapons and victims alike, so the shares of both
        // lists can be compared.
        string OfSinks(long count) => Share(count, data.Sink);
        string Both(long total) => $"{total} · {record.Average(total)}";
        // A weapon without an entry gets an empty one, whose counts are zero. If there were
        // several entries, the last would count.
        WeaponBattleInfo Of(Weapon weapon) => data.WeaponInfos.FindLast(info => info.Weapon == weapon) ?? new();
        // The pattern demands at least one attack, so Percent is not called with a base of zero
        // here.
        string HitRate(Weapon weapon) => Of(weapon) is { Attacks: > 0 } used ? BattleRecord.Percent(used.Hits, used.Attacks) : "0%";
        // With 4 of 10 sinks by guns, the part after the dot reads "[40%] 4".
        string Arms(Weapon weapon) => $"{HitRate(weapon)} · {OfSinks(Of(weapon).Sinks)}";
    }

    /// <summary>
    /// The first string goes to the label's Key and the second to its Text, so names have to be
    /// text keys while values must come fully formatted.
    /// </summary>
    private void Fill(Node column, (string Key, string Value)[] lines) =>
        column.FillRows(Line, lines, static (row, line) => (row.Part<Label>("Name").Key, row.Part<Label>("Value").Text) = line);
}
