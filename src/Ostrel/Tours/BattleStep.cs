/*
 * Brings a tour into a battle and decides how one ends. Start parses its text into a
 * SkirmishSetup, while StartMission looks up a campaign battle and a ship; both finish in
 * AwaitShip, which fails if the player has no ship. EndMission ends a mission through the client's
 * own objects, whereas EndMatch reaches into the server's world and names the winner there.
 */
using System.Numerics;
using System.Text.RegularExpressions;
using Keel;
using Ostrel.Client.Battle;
using Ostrel.Client.Campaigns;
using Ostrel.Client.Data;
using Ostrel.Client.Online;
using Ostrel.Client.Scenes;
using Ostrel.Server;
using Ostrel.Server.Battles;

namespace Ostrel.Tours;

/// <summary>The tour steps "battle MAP: OWN,ALLY vs FOE,FOE", "mission ID SHIP" and "match win".</summary>
internal static partial class BattleStep
{
    public static void Start(Engine engine, Tourist tourist, string text)
    {
        if (Form().Match(text) is not { Success: true, Groups: var parts })
            throw new TourException($"'{text}' names no battle");
        // Without an option the group is empty: robots think and the player steers. "auto" also
        // turns on auto combat, and "still" only stops the robots from thinking.
        var setup = new SkirmishSetup(parts["map"].Value, Side(parts["allies"].Value), Side(parts["enemies"].Value))
        {
            IsAutoCombat = parts["option"].Value == "auto",
            RobotsThink = parts["option"].Value != "still",
        };
        setup.Prepare();
        GameManager.ShareManager().TranslateLevel(setup.Map);
        AwaitShip(engine, tourist);
    }

    /// <summary>"ID SHIP", and "auto" for a robot at the helm. The server is not asked, so it will refuse the result.</summary>
    public static void StartMission(Engine engine, Tourist tourist, string text)
    {
        if (
            text.Split(' ') is not [var id, var name, .. var options]
            || PVEManager.Tables.Battle(long.Parse(id)) is not { } battle
            || GameDataManager.ShareManager.GetShipProto(name) is not { } type
        )
            throw new TourException($"'{text}' names no campaign battle and ship");
        PVEManager.Enter(PVEManager.Instance.Prepare(battle, RobotShips.CreateRobotPlayerShip(type.ShipProtoId, [])));
        // True only if "auto" is the single word after the ship; anything else there leaves it
        // off.
        BattleManager.IsAutoCombat = options is ["auto"];
        AwaitShip(engine, tourist);
    }

    /// <summary>Waits until the server believes in a victory.</summary>
    public static void EndMission(Tourist tourist, Mission mission, bool isWon)
    {
        // In milliseconds. With a start at 100000, an earliest victory of 30000 and a server time
        // of 110000, 20000 are left, so a win waits 20 seconds. A defeat is reported at once.
        long left = mission.BattleData.StartAt + mission.BattleData.BattleNodeData.EarliestVictory - OnlineManager.ServerNowTimestamp;
        if (isWon && left > 0)
            tourist.Wait(left / 1000.0);
        mission.GameOver(isWon);
    }

    /// <summary>Decides the running match on the server, once the fight is open.</summary>
    public static void EndMatch(Tourist tourist, LocalServer server, string outcome)
    {
        tourist.Until(static () => BattleManager.Instance is { GamePrepareFinished: true }, "No fight is open");
        Server.Battles.Match match = server.World.Get<Matches>().Running.FirstOrDefault() ?? throw new TourException("No match is running");
        Seat own = match.People[0];
        // A match is only ever won here, so "lose" gives the victory to the first seat of another
        // side.
        match.WinBy(
            outcome switch
            {
                "win" => own.Id,
                "lose" => match.Seats.First(seat => seat.Side != own.Side).Id,
                _ => throw new TourException($"'{outcome}' is neither win nor lose"),
            }
        );
    }

    private static void AwaitShip(Engine engine, Tourist tourist)
    {
        // The ship is looked for only after the transition has come and gone.
        tourist.See("Transition");
        tourist.Miss("Transition");
        if (GameShip.playerShip is null)
            throw new TourException($"No ship is at sea in {engine.Scenes.Main.Name}");
    }

    private static SkirmishShip[] Side(string text) => [.. text.Split(',', StringSplitOptions.TrimEntries).Select(Ship)];

    private static SkirmishShip Ship(string text)
    {
        string[] loaded = text.Split('+');
        // "A@10/-20/90" puts A at x 10 and z -20 with heading 90. Unless there are exactly four
        // pieces, the whole text is taken as the name.
        SkirmishShip ship = loaded[0].Split('@', '/') is [var name, var x, var z, var heading]
            ? new(name, new Vector3(float.Parse(x), 0, float.Parse(z)), float.Parse(heading))
            : new(loaded[0]);
        // What follows each plus sign; an empty array if there is none.
        return ship with { Supplies = loaded[1..] };
    }

    /// <summary>
    /// The enemies match lazily, so that a closing " auto" or " still" falls to the option and not
    /// to the last ship. "Bay: A,B vs C still" gives the map Bay, the allies "A,B", the enemies "C"
    /// and the option "still".
    /// </summary>
    [GeneratedRegex(@"^(?<map>[^:]+): *(?<allies>.+) vs (?<enemies>.+?)( (?<option>auto|still))?$")]
    private static partial Regex Form();
}
