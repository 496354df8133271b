/*
 * Carries a campaign battle from its set-up to its result. OnCreated takes the prepared battle
 * data and builds the fleet, the star conditions and the screen. A subclass then spawns ships in
 * OnStarted and calls Open, after which the conditions are checked once a second. GameOver takes
 * the verdict from the clock, from the loss of the player's ship or from the subclass. It stops
 * the battle, writes the result and shows the closing lines, whose callback runs HandOver.
 */
using Keel;
using Ostrel.Client.Battle;
using Ostrel.Rules.Campaigns;

namespace Ostrel.Client.Campaigns;

/// <summary>What both kinds of campaign battle share: ships, screen, stars, the ways to lose, and the hand-over of the result.</summary>
public abstract class Mission : Component
{
    private const double CommitDelay = 0.7;

    private PVEManager _campaign = null!;

    public static Mission? Current => BattleManager.Instance?.Node.Get<Mission>();

    public BattleManager Battle { get; private set; } = null!;

    public PVEManager.PVEBattleData BattleData { get; private set; } = null!;

    public MissionFleet Fleet { get; private set; } = null!;

    public MissionScreen Screen { get; private set; } = null!;

    public List<PveStarCondition> Conditions { get; private set; } = [];

    /// <summary>Also once the player has given up.</summary>
    public bool IsGameOver => Battle.IsBattleEnd;

    /// <summary>Waits in game time, so not during a pause, and does nothing once the battle is over.</summary>
    public void After(double seconds, Action action)
    {
        Run(Steps());

        IEnumerable<Wait> Steps()
        {
            yield return Wait.Seconds(seconds);
            // Asked when the wait ends, not when it begins, so an action that was scheduled in
            // time is still dropped if the battle ends meanwhile.
            if (!IsGameOver)
                action();
        }
    }

    /// <summary>Only the first call counts.</summary>
    /// <param name="reason">Tells the player why he has lost, unless the story does.</param>
    public void GameOver(bool success, string reason = "")
    {
        // A battle that was ended elsewhere, as when the player gives up, gets no result from
        // here.
        if (IsGameOver)
            return;
        // Set before the other steps, so that a further call made from one of them returns at
        // once.
        Battle.IsBattleEnd = true;
        Battle.StopCountdown();
        Battle.StopBehaviorTreeTick();
        Screen.Interrupt();
        Battle.HoldAllShips();

        // The regular check may be up to a second old, so the stars are judged once more before
        // their states are written to the result.
        Conditions.ForEach(static condition => condition.CheckCondition());
        Screen.ConditionPanel.Refresh();
        BattleData.Result = success ? PVEManager.BattleResult.BattleWin : PVEManager.BattleResult.BattleLose;
        BattleData.DefeatReason = reason;
        // Keeps one entry for each condition, in their order. After a defeat they are all false,
        // whatever the conditions say.
        BattleData.MetConditions = [.. Conditions.Select(condition => success && condition.GetState())];
        // A win is worth at least one star: with none of three conditions met the score is 1, with
        // two met it is 2. A defeat scores 0.
        BattleData.BattleScore = success ? Math.Clamp(BattleData.MetConditions.Count(static isMet => isMet), 1, StarBits.MostStars) : 0;
        _campaign.KeepResult();
        // The result is already kept by now. The hand-over waits for the closing lines, as it
        // starts from their callback.
        Screen.Story.ShowStoryDialog(success ? StoryDialogType.complete : StoryDialogType.fail, () => Run(HandOver()));
    }

    protected override void OnCreated()
    {
        (_campaign, Battle) = (PVEManager.Instance, BattleManager.Current);
        // Must be there before the mission is added; MissionStarter checks it first.
        BattleData = _campaign.CurrentBattleData!;
        BattleData.StartAt = OnlineManager.ServerNowTimestamp;
        Fleet = new MissionFleet(Battle, BattleData);
        // Each condition receives this mission, so Battle, BattleData and Fleet have to be set by
        // now. Screen is still null while the conditions are made.
        Conditions = [.. BattleData.BattleNodeData.ConditionDatas.Select(data => data.GetCondition(this))];

        GameScene scene = Engine.Singles.Need<GameScene>();
        Screen = Engine.Assets.Template("MissionScreen")!.Spawn(scene.Node).Need<MissionScreen>();
        if (PVEManager.GetCampaignNodeByBattleId(BattleData.BattleId) is { } level)
        {
            scene.LimitBattle(level.Level, level.BattleFieldRangeId);
            string chapter = PVEManager.Tables.Campaign(level.CampaignId)!.Chapter();
            // A function and not a value: it reads the stars' states at the moment it is called.
            scene.Mission = () => new(chapter, level.Name, [.. Conditions.Select(static star => (star.Text, star.GetState()))]);
        }
        Engine.Singles.Need<BattleTopMenu>().IsSpecialEnemy = Fleet.IsSpecialEnmyShip;
        this.Observe(Battle.ShipSunk, OnShipSunk);
    }

    protected override void OnFrame()
    {
        // This can hold for many frames in a row; the guard in GameOver makes the repeats
        // harmless. PVEBattle updates its script before it comes here.
        if (Battle.RestTime == 0)
            GameOver(false, Localized.Text("mission_late"));
    }

    protected override void OnDestroyed()
    {
        // The next battle may have been prepared already.
        if (_campaign.CurrentBattleData == BattleData)
            _campaign.CurrentBattleData = null;
    }

    /// <summary>Shows the stars and the opening lines.</summary>
    protected void Open(Action then)
    {
        if (IsGameOver)
            return;
        Screen.ConditionPanel.SetConditions(Conditions);
        // Starts here and not in OnCreated, because the panel must know its conditions before
        // CheckConditions refreshes it.
        Schedule(CheckConditions, after: 0, every: 1);
        Screen.Story.ShowStoryDialog(StoryDialogType.start, then);
    }

    protected virtual void CheckConditions()
    {
        if (IsGameOver)
            return;
        Conditions.ForEach(static condition => condition.CheckCondition());
        Screen.ConditionPanel.Refresh();
    }

    /// <summary>The player can do nothing until the link is back, so nobody may shoot at him.</summary>
    private void OnServiceDisconnect() => Battle.Pause(this);

    private void OnServiceConnect() => Battle.Resume(this);

    /// <summary>
    /// The player's own loss ends the battle. For another ship the boxes are looked up by player
    /// id, as CreateWaveShip stored them; a ship that carries none has no entry, reads as 0 and is
    /// passed over.
    /// </summary>
    private void OnShipSunk(long playerId)
    {
        Battle.CountInReport(playerId, "sunk");
        if (playerId == Battle.LocalPlayerId)
            GameOver(false, Localized.Text("mission_sunk"));
        else if (BattleData.CarryBoxShipDic.GetValueOrDefault(playerId) is > 0 and long boxes)
        {
            BattleData.AlreadyGetBoxesCount += boxes;
            BattleTopMenu.Instance?.BoxCountLabel.Text = $"{BattleData.AlreadyGetBoxesCount}";
            BattleTipsManager.Instance?.SetAward("Box", (int)boxes);
            Engine.Sound.Play("Hint");
        }
    }

    private IEnumerable<Wait> HandOver()
    {
        // The sniper view and the script's displays are closed first, and the campaign takes over
        // only after the short wait.
        NotificationCenter.DefaultCenter.Announce(SniperTopics.Close);
        Screen.Overlay.HideDisplays(this);
        yield return Wait.Seconds(CommitDelay);
        _campaign.OnPVEBattleEnd();
    }
}
