/*
 * Plays out a player's career on a test server whose clock is moved by hand, so that days pass
 * without waiting. Play runs one round per day: LogIn builds the helpers around the new session,
 * PlayUntil fights, collects and buys until the sitting is over, and then the clock jumps to the
 * next morning. PlayUntil tries a campaign battle first and falls back to a match. Two times run
 * side by side: the server's clock, which decides what has refilled, and Milestones.Played, which
 * counts time at the game. Milestones also carries the battle count that ends the career if the
 * goal is not reached.
 */
using Orvanta.Common.proto;
using Ostrel.Rules.Campaigns;
using Ostrel.Rules.Catalogue;
using Ostrel.Server.Battles;
using Ostrel.Server.Players;
using Ostrel.Server.Tests;
using Ostrel.Server.World;
using static Orvanta.Common.proto.PlayerCampaignBattleResult;

namespace Ostrel.Career.Bench;

/// <summary>A new player, from his first login until he has the ship of his dreams.</summary>
internal sealed class SimulatedPlayer : IDisposable
{
    /// <summary>
    /// The cap covers the whole career and is tested in both loops, so that a player who cannot
    /// reach his goal still comes to an end. The second number is how many matches must lie between
    /// two campaign battles.
    /// </summary>
    private const int MostBattles = 600,
        MatchesForOneCampaignBattle = 3;

    /// <summary>
    /// Compared with a draw from 0 up to 1, so 0.85 wins about 17 campaign battles in 20.
    /// </summary>
    private const double ShareOfCampaignsWon = 0.85;

    private static readonly TimeSpan s_sitting = TimeSpan.FromHours(2),
        s_betweenBattles = TimeSpan.FromMinutes(1.5),
        s_campaignBattle = TimeSpan.FromMinutes(4);

    /// <summary>What ranks open, and what players call it.</summary>
    private static readonly (string Feature, string Mode)[] s_modes =
    [
        ("Pve", "campaigns open"),
        ("Expedition", "expeditions open"),
        ("sprint", "sprint races open"),
        ("Ranking", "ranking battles open"),
        ("fleet_race", "fleet matches open"),
    ];

    private readonly PlayStyle _style;
    private readonly Outcomes _outcomes;
    private readonly TestServer _server;
    private readonly Random _random;
    private readonly MatchTables _modes;
    private readonly Ranks _ranks;
    private readonly CampaignTables _campaigns;
    /// <summary>
    /// This and the three helpers below are null until the first LogIn, and are replaced at each
    /// later one.
    /// </summary>
    private TestPlayer _player = null!;
    private ScriptedBattle _battle = null!;
    private RewardCollector _rewards = null!;
    private ShipPurchases _shipyard = null!;
    /// <summary>
    /// Grows with each match fought and returns to zero when a campaign battle has been committed,
    /// not when one is refused.
    /// </summary>
    private int _matchesSinceCampaign;

    /// <summary>
    /// The server gets a generator of its own, seeded with the complement, so that its draws
    /// neither repeat the player's nor shift when he draws more often.
    /// </summary>
    public SimulatedPlayer(PlayStyle style, Outcomes outcomes, int seed)
    {
        (_style, _outcomes, _random) = (style, outcomes, new Random(seed));
        _server = new TestServer(settings => settings with { Random = new Random(~seed) });
        _modes = _server.Server.World.Get<MatchTables>();
        _ranks = _server.Server.World.Get<Ranks>();
        _campaigns = _server.Server.World.Tables.Load(CampaignTables.Read);
    }

    public Milestones Milestones { get; } = new();

    public void Play()
    {
        // There are two ways out: PlayUntil reports the goal, or the battle cap is reached. A day
        // on which no battle can be had does not end the career, it just ends early.
        while (Milestones.Battles < MostBattles)
        {
            LogIn();
            if (!PlayUntil(Milestones.Played + s_sitting))
                return;
            DateTimeOffset now = _server.Time.GetUtcNow();
            // The target is 11:00 UTC of the next calendar day. A sitting that ends at 13:05
            // therefore moves the clock by 21 h 55 min. Milestones.Played is left alone, as he is
            // away from the game.
            _server.Time.Advance(new DateTimeOffset(now.Date.AddDays(1).AddHours(11), TimeSpan.Zero) - now);
            Milestones.Day++;
        }
    }

    public void Dispose() => _server.Dispose();

    private void LogIn()
    {
        // The player must come first, since the helpers below take him in their constructors. Were
        // they kept from the day before, they would go on using the former session.
        _player = _server.LogIn(hasTestPurse: false);
        _battle = new ScriptedBattle(_server, _player, _random);
        _rewards = new RewardCollector(_server, _player);
        _shipyard = new ShipPurchases(_server, _player, Milestones, _style.Goal);
        _rewards.CollectDaily();
        if (_style.SpendsEverything)
            _rewards.SpendEverything();
    }

    /// <returns>False once he has reached his goal.</returns>
    private bool PlayUntil(TimeSpan end)
    {
        // The end is measured in time played, not on the server's clock. A battle begun just
        // before it is still finished, so a sitting can run over by one battle.
        while (Milestones.Played < end && Milestones.Battles < MostBattles)
        {
            // The match is tried when the campaign declines. If both decline, true sends him to
            // bed with the goal still open, and nothing is counted for the attempt.
            if (!FightCampaign() && !FightMatch())
                return true;
            Milestones.Battles++;
            Spend(s_betweenBattles);
            _rewards.Collect();
            // Comes after collecting, so that the rewards of this battle can already pay for a
            // purchase.
            _shipyard.Work();
            NoteModes();
            if (_shipyard.IsDone)
                return false;
        }
        return true;
    }

    /// <summary>
    /// Moves both clocks together. FightMatch cannot use it for the battle itself, because there
    /// the server's clock has already moved during the fight.
    /// </summary>
    private void Spend(TimeSpan time)
    {
        _server.Time.Advance(time);
        Milestones.Played += time;
    }

    private bool FightMatch()
    {
        (PlayerShip ship, ShipProto? type) = _shipyard.Flagship;
        // The enemies of the first battles are weak.
        bool isBeginner = Milestones.Battles < _modes.Beginners.Count && !_style.AlwaysLoses;
        // The filter has three cases: a beginner gets victories, a player who always loses gets
        // anything but victories, and for others each outcome will do. Battles counts from zero
        // and includes campaign battles, so with 5 beginner entries the battles numbered 0 to 4
        // are won.
        Outcome outcome = _outcomes.Draw(
            type.ShipType,
            type.Stars,
            _random,
            one => isBeginner ? one.IsVictory : !_style.AlwaysLoses || !one.IsVictory
        );
        // Notes that the day's energy has run out, but the match below is fought all the same.
        if (OnServer(player => player.World.Get<BattleDay>().Read(player)).DayRemainPvpEnergy == 0)
            Milestones.Stop("energy for full pay");
        // The length of the fight is taken from the server's clock before and after, since
        // ScriptedBattle decides how long it lasts.
        DateTimeOffset start = _server.Time.GetUtcNow();
        (BattleSummarize? summary, string? refusal) = _battle.Fight(BestMode().Id, ship, outcome);
        if (summary is null)
        {
            // A missing summary means that the battle was refused, and the refusal then holds the
            // reason. Neither time nor the match counter moves.
            Milestones.Stop(refusal!);
            return false;
        }
        Milestones.Played += _server.Time.GetUtcNow() - start;
        _matchesSinceCampaign++;
        PlayerSummarizeRewards rewards = summary.Summarize!.Rewards!;
        Milestones.Matches.Add((type.Stars, rewards.Items.Find(item => item.Id == FixedItemIds.Gold)!.Value, rewards.ShipExperience));
        if (summary.Summarize.LackRepairGold > 0)
            Milestones.Stop("repair bill");
        return true;
    }

    /// <summary>Ladder battles pay better, but need fuel.</summary>
    private MatchMode BestMode()
    {
        MatchMode ladder = _modes.Modes.Values.First(mode => mode.Key == MatchMode.Ladder);
        PlayerFuel fuel = OnServer(player => player.World.Get<FuelTank>().Read(player));
        // Ordinary and bonus fuel count together: at a price of 10, a value of 6 with a bonus of 4
        // is enough.
        if (fuel.Value + fuel.Bonus >= ladder.Fuel)
            return ladder;
        Milestones.Stop("fuel for ladder battles");
        // A mode that costs no fuel is the fallback, so an empty tank does not end the sitting.
        return _modes.Modes.Values.First(mode => mode.Fuel == 0);
    }

    /// <summary>
    /// Runs the question on the server's own Player, looked up by id, rather than on the client's
    /// side of the session.
    /// </summary>
    private T OnServer<T>(Func<Player, T> ask) => _server.Server.World.Do(_player.Id, ask);

    /// <summary>The next level that he has not passed, or the best paid one for who plays nothing else.</summary>
    private bool FightCampaign()
    {
        // With the limit at 3, the fourth battle is the first that can be a campaign battle. Who
        // plays nothing else skips the count.
        if (!_style.OnlyCampaigns && _matchesSinceCampaign < MatchesForOneCampaignBattle)
            return false;
        if (!OnServer(player => _ranks.HasOpened(player, "Pve")))
            return false;
        var progress = new CampaignProgress(_campaigns, _player.Call<PlayerCampaignBattles>("Campaign.GetCampaignBattles", _player.Id));
        (PlayerShip ship, ShipProto? type) = _shipyard.Flagship;
        // Of the levels that are unlocked, have entries left and are not above the ship's grade,
        // the one with the largest sum of reward amounts is taken, whatever the items are. Passed
        // levels stay in for who plays only campaigns. If none is left, MaxBy gives null and a
        // match is tried instead.
        CampaignBattleNodeData_t? battle = _campaigns
            .Battles.Where(battle => progress.IsUnlocked(_campaigns.NodeOf(battle)!, battle.Degree) && progress.HasEntriesLeft(battle))
            .Where(battle => _style.OnlyCampaigns || !progress.IsPassed(battle))
            .Where(battle => GradeOf(battle) <= type.Stars)
            .MaxBy(battle => progress.RewardsOf(battle).Sum(item => item.Value));
        if (battle is null)
            return false;
        BeginCampaignBattleResponse begun = _player.Call<BeginCampaignBattleResponse>(
            "Campaign.BeginCampaignBattle",
            new BeginCampaignBattleRequest { CampaignBattleId = battle.Id, PlayerShipId = ship.Id }
        );
        if (!begun.Success)
        {
            // Returning false lets PlayUntil try a match. As the counter is not reset, the
            // campaign is tried again before the next battle.
            Milestones.Stop(begun.Error == Constants.PlayerQueueGameInsufficientFuel ? "fuel for campaigns" : begun.Error!);
            return false;
        }
        // The time passes between the begin and commit calls, so the server sees a battle that
        // took four minutes.
        Spend(s_campaignBattle);
        bool isWon = !_style.AlwaysLoses && _random.NextDouble() < ShareOfCampaignsWon;
        var report = new CommitCampaignBattleRequest
        {
            RecordId = begun.RecordId,
            Battle = new PlayerCampaignBattle
            {
                CampaignBattleId = battle.Id,
                Result = isWon ? pass : failed,
                Score = isWon ? 2 : 0,
                ScoreInfo = isWon ? 3 : 0,
            },
            PlayerShipIds = { ship.Id },
        };
        _player.Call<CommitCampaignBattleResponse>("Campaign.CommitCampaignBattle", report);
        _matchesSinceCampaign = 0;
        return true;
    }

    /// <summary>Two levels in a row have enemies of about the same grade, and in hard battles they are two grades better.</summary>
    private int GradeOf(CampaignBattleNodeData_t battle) =>
        1
        + _campaigns.Campaigns.SelectMany(campaign => campaign.Nodes).ToList().IndexOf(_campaigns.NodeOf(battle)!) / 2
        + (battle.Degree == Degree.Hard ? 2 : 0);

    /// <summary>
    /// Asks about each mode after each battle, so Reach is told again of modes that were open
    /// before.
    /// </summary>
    private void NoteModes()
    {
        foreach ((string feature, string mode) in s_modes)
            if (OnServer(player => _ranks.HasOpened(player, feature)))
                Milestones.Reach(mode);
    }
}
