/*
 * Turns sink reports into lines in the kill feed, streak sounds and short plates. In a match,
 * OnSinkReported takes each report through ShowKill, the kill count, revenge and streaks in that
 * order, so the sinking stands in the feed before the streak it led to. OnShipSunk works in every
 * mode and removes the controls once the player's ship is gone. The handlers rely on _battle,
 * which OnCreated sets before it subscribes.
 */
using Keel;
using Orvanta.Common.proto;

namespace Ostrel.Client.Battle;

/// <summary>Announces sinkings: who sank whom, streaks, revenge, and what a campaign enemy carried.</summary>
[Single]
public sealed class BattleTipsManager : Component
{
    /// <summary>By the length of a streak. Each is the key of a text and the name of a sound.</summary>
    [NameOf("text")]
    private static readonly IReadOnlyList<string> s_streaks =
    [
        "FirstBlood",
        "DoubleKill",
        "TripleKill",
        "UltraKill",
        "Rampage",
        "MonsterKill",
        "GodLike",
        "HolyShit",
    ];

    public LineFeed KillFeed = null!;
    public Flash KillPlate = null!,
        Award = null!;
    public Label KillTip = null!,
        AwardTip = null!;
    public Sprite AwardIcon = null!;

    private BattleManager _battle = null!;

    public static BattleTipsManager? Instance => Engine.Current.Singles.Get<BattleTipsManager>();

    /// <param name="isAlliance">The attacker is on the player's side.</param>
    public void ShowKill(long attackId, long victimId, bool isAlliance)
    {
        bool isMine = attackId == _battle.LocalPlayerId;
        // `&&` binds before `||`: skipped are the player's own sinking, which BattleAnnouncer
        // tells in its own line, and an ally sunk by him.
        if (victimId == _battle.LocalPlayerId || isMine && _battle.IsMyAlliance(victimId))
            return;
        // A victim whose ship is not found gets a line without a symbol.
        string victim = _battle.GetPlayerName(victimId),
            icon = _battle.GetGameShip(victimId) is { } ship ? ShipSymbols.Of(ship.ShipType) : "";
        // Colours by the attacker's side; a sinking by the player uses Dealt instead.
        Color color = isAlliance ? LineColors.Good : LineColors.Taken;
        if (isMine)
        {
            KillFeed.Add(Localized.Text("MyKillTheEnemy", victim), LineColors.Dealt, icon);
            GameSoundManager.Instance.PlayBattleSFX("Kill_Enemy");
        }
        else if (attackId == victimId)
            KillFeed.Add(Localized.Text("SankOneself", victim), color, icon);
        else
            KillFeed.Add(Localized.Text("KillTheEnemy", _battle.GetPlayerName(attackId), victim), color, icon);
    }

    /// <param name="kill">The length of the streak; 1 is the first sinking of the battle.</param>
    public void SetKillings(int kill, long playerId)
    {
        if (kill < 1)
            return;
        // A streak of 3 takes index 2, "TripleKill"; one of 12 is held at the eighth and last
        // entry, "HolyShit".
        string streak = s_streaks[Math.Min(kill, s_streaks.Count) - 1];
        bool isMine = playerId == _battle.LocalPlayerId;
        // The player's own first sinking has a text of its own; every other case joins the name
        // and the streak.
        KillFeed.Add(
            isMine && kill == 1 ? Localized.Text("MyFirstBloof") : $"{_battle.GetPlayerName(playerId)} · {Localized.Text(streak)}",
            isMine ? LineColors.Dealt
                : _battle.IsMyAlliance(playerId) ? LineColors.Good
                : LineColors.Taken,
            "icon-swords"
        );
        GameSoundManager.Instance.PlayUISFX(streak);
    }

    public void SetRevenge(string playerName)
    {
        KillTip.Text = Localized.Text("Revenge", playerName);
        KillPlate.Show();
    }

    /// <summary>
    /// The type is part of the sprite name, so a type "Gold" would ask for "GoldIcon"; "Experience"
    /// is the one exception.
    /// </summary>
    public void SetAward(string type, int count)
    {
        (AwardIcon.Name, AwardTip.Text) = (type == "Experience" ? "MeritIcon" : type + "Icon", $"+{count}");
        Award.Show();
    }

    /// <summary>The player has sunk and only watches from now on.</summary>
    public void ShowSunkTipsInLadder()
    {
        GameScene scene = Engine.Singles.Need<GameScene>();
        scene.HideControlButtons();
        scene.HideBattleSupply();
        scene.GameStallSlider.Active = false;
    }

    protected override void OnCreated()
    {
        _battle = BattleManager.Current;
        this.Observe(_battle.SinkReported, OnSinkReported);
        this.Observe(_battle.ShipSunk, OnShipSunk);
    }

    private void OnShipSunk(long playerId)
    {
        if (playerId == _battle.LocalPlayerId)
            ShowSunkTipsInLadder();
    }

    private void OnSinkReported(BattleReportChange report)
    {
        // The feed, revenge and streaks belong to matches; other modes stop here.
        if (!BattleManager.IsMatch)
            return;
        (long attacker, long victim, long me) = (report.AtkPlayerId, report.UnderAtkPlayerId, _battle.LocalPlayerId);
        ShowKill(attacker, victim, _battle.IsMyAlliance(attacker));
        // The serial count of the report is what the kill display shows, and sinking an ally does
        // not bring it up.
        if (attacker == me && !_battle.IsMyAlliance(victim))
            BattleInfoManager.Instance?.UpdateIcon((int)report.AtkSerialSinks);
        if (report.Type == BattleReportChange.SinkType.revenge && attacker == me)
            SetRevenge(_battle.GetPlayerName(victim));
        if (report.Type == BattleReportChange.SinkType.first_blood)
            SetKillings(1, attacker);
        // Begins at 2 because the first sinking of the battle is handled above by its type. If the
        // player sinks his third enemy in a row, he gets the line, a count of 3 and "TripleKill".
        // No such streak is announced to the player who was just sunk.
        if (report.AtkSerialSinks >= 2 && victim != me)
            SetKillings((int)report.AtkSerialSinks, attacker);
    }
}
