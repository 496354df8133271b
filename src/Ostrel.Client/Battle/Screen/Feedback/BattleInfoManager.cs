/*
 * Collects medals and shows them in batches, next to info lines and a kill count. AddBattleMedal
 * only counts in _earned; CheckMedalStack, run every 0.1 seconds, empties the counts and ShowMedal
 * picks the display. The kill count has two sources: UpdateIcon in a match, and sunk enemies added
 * up in _pveKillCount elsewhere.
 */
using Keel;

namespace Ostrel.Client.Battle;

/// <summary>The short-lived displays of a battle. Here are the info lines, the medals and the kill count.</summary>
[Single]
public sealed partial class BattleInfoManager : Component
{
    private const int AceKills = 7;

    public BattleNumShow BattleMedalWidget = null!;
    public BattleSpecialEffect MagazineBoomOrHitArmor = null!;
    public BreakdownAnimation Breakdown = null!;
    public Flash KillContainer = null!;
    public Label KillNumLabel = null!;

    /// <summary>
    /// Medals earned but not yet shown, indexed by BattleMedal. Max is the length and not a valid
    /// medal; counting it would throw.
    /// </summary>
    private readonly int[] _earned = new int[(int)BattleMedal.Max];
    private int _pveKillCount;

    /// <summary>Null outside a battle.</summary>
    public static BattleInfoManager? Instance => Engine.Current.Singles.Get<BattleInfoManager>();

    /// <summary>A white line with a warning sound; tutorials have their own words and show none.</summary>
    public void AddInfo([NameOf("text")] string? strformat, string str = "")
    {
        if (GameScene.IsInBattleTutorial() || string.IsNullOrEmpty(strformat))
            return;
        GameSoundManager.Instance.PlayUISFX(BattleFeedbackMgr.WarningSound);
        BattleInformationDisplay.Show(Color.White, strformat, str);
    }

    public void AddBattleMedal(BattleMedal medal)
    {
        _earned[(int)medal]++;
        // The battle's own record is written at once and does not depend on the display.
        BattleManager.Current.BattleMedals.Add(medal);
    }

    public void UpdateIcon(int killCount)
    {
        // Outside a match the count comes from ShowMedal, so this call is ignored there.
        if (BattleManager.IsMatch)
            ShowKillCount(killCount);
    }

    public void PlayerBreakdownArmor() => Breakdown.Play(1);

    protected override void OnStarted()
    {
        // Without the timers, medals in a tutorial are recorded but not shown.
        if (GameScene.IsInBattleTutorial())
            return;
        Schedule(CheckMedalStack, after: 0.5, every: 0.1);
        Schedule(WarningDisplay, after: 0.5, every: 0.5);
    }

    /// <summary>The hits of one salvo are shown as one batch. While the displays are hidden, medals wait.</summary>
    private void CheckMedalStack()
    {
        // IsShown is part of the loop condition, so a hidden display leaves the counts untouched.
        // Three hits since the last pass become one call with a count of 3.
        for (int i = 0; i < _earned.Length && IsShown; i++)
        {
            if (_earned[i] > 0)
                ShowMedal((BattleMedal)i, _earned[i]);
            _earned[i] = 0;
        }
    }

    /// <summary>
    /// The first group passes its count on; the other medals are queued once per batch, however
    /// many were earned. SinkEnemy has no picture here: it raises the kill count, except in a
    /// match, where UpdateIcon does so.
    /// </summary>
    private void ShowMedal(BattleMedal medal, int count)
    {
        if (
            medal is (>= BattleMedal.BulletHitEnemy and <= BattleMedal.TorpedoHitEnemy) or BattleMedal.MakeEnemyBoom or BattleMedal.ShotDown
        )
            BattleMedalWidget.UpdateMedalQueue(medal, count);
        else if (medal != BattleMedal.SinkEnemy)
            MagazineBoomOrHitArmor.UpdataMedalQueue(medal);
        else if (!BattleManager.IsMatch)
            ShowKillCount(_pveKillCount += count);
    }

    private void ShowKillCount(int kills)
    {
        // There are texts for 1 to 7, so nine kills use KillNumLabel7, in the premium colour that
        // begins at AceKills.
        KillNumLabel.Key = $"KillNumLabel{Math.Clamp(kills, 1, AceKills)}";
        KillNumLabel.Color = Engine.Assets.Style.Color(kills >= AceKills ? "premium" : "text");
        KillContainer.Show();
        GameSoundManager.Instance.PlayUISFX("crazy");
    }
}
