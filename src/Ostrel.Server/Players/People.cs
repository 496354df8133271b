/*
 * Looks players up and builds what others see of them. Search and Newest give ids only, while
 * CardOf, FileOf and LongFileOf work on a loaded Player, and both files contain the card. Computer
 * captains take the same way, but their battle numbers come from CaptainRecords. Name gives a
 * player his own name and keeps the players table, his info and his accounts in step.
 */
using Orvanta.Common.proto;
using Ostrel.Rules.Players;
using Ostrel.Server.Battles;
using Ostrel.Server.Captains;
using Ostrel.Server.Seasons;
using Ostrel.Server.Social;
using Ostrel.Server.Store;
using Ostrel.Server.World;

[assembly: MessageSavedAs(typeof(PlayerBasicBattleData), "PlayerBasicBattleData")]

namespace Ostrel.Server.Players;

/// <summary>Finds players, and knows what others may see of them.</summary>
public sealed class People(GameWorld world)
{
    /// <summary>
    /// Limits Search and Newest alike.
    /// </summary>
    private const int MostFound = 20;
    /// <summary>
    /// InterimName and IsInterimName share this, so the names handed out and the names refused keep
    /// the same beginning. Player 1234567 is called Captain1234567.
    /// </summary>
    private const string Interim = "Captain";

    /// <summary>What a player is called until he has chosen a name.</summary>
    public static string InterimName(long playerId) => Interim + playerId;

    public bool Exists(UnitOfWork work, long playerId) =>
        work.Find("select 1 from players where id = @playerId", new { playerId }, _ => true).Count > 0;

    /// <summary>Computer captains are always there.</summary>
    public bool IsAvailable(long playerId) => world.Online.Find(playerId) is not null || CaptainIds.IsComputer(playerId);

    /// <summary>Players whose names hold the text.</summary>
    public List<long> Search(UnitOfWork work, string text) =>
        work.Find(
            "select id from players where name like @pattern escape '\\' order by length(name), name limit @most",
            new { pattern = UnitOfWork.PatternFor(text), most = MostFound },
            row => row.GetInt64(0)
        );

    /// <summary>The latest people to join.</summary>
    public List<long> Newest(UnitOfWork work) =>
        work.Find(
            "select id from players where id % @accounts < @first order by id desc limit @most",
            new
            {
                accounts = CaptainIds.AccountsOfAServer,
                first = CaptainIds.FirstAccount,
                most = MostFound,
            },
            row => row.GetInt64(0)
        );

    /// <summary>What everybody may know about a player.</summary>
    public PlayerInfo CardOf(Player player)
    {
        // Fields are copied one by one, so a field of PlayerInfo that is not named here stays
        // hidden from others. Experience and merit are not taken from the info but from the
        // player's items and SeasonOffice.
        PlayerInfo info = player.Info;
        return new PlayerInfo
        {
            Id = info.Id,
            Name = info.Name,
            Nation = info.Nation,
            CreatedAt = info.CreatedAt,
            Online = IsAvailable(info.Id),
            FleetName = info.FleetName,
            FleetId = info.FleetId,
            FleetRoleId = info.FleetRoleId,
            VipExperience = info.VipExperience,
            Experience = player.Items["experience"],
            PlayerShipId = info.PlayerShipId,
            PiShipId = info.PiShipId,
            Merit = world.Get<SeasonOffice>().MeritOf(player),
            MostMerit = info.MostMerit,
            SceneId = info.SceneId,
            LastLoginTime = info.LastLoginTime,
        };
    }

    /// <summary>A player with his basic records, one of each kind.</summary>
    public PlayerBasicFile FileOf(Player player) =>
        new()
        {
            PlayerInfo = CardOf(player),
            RecentPiShipId = player.Info.PiShipId,
            data = CaptainIds.IsComputer(player.Id) ? world.Get<CaptainRecords>().Basic(player.Id) : world.Get<Archives>().Basic(player),
            SeasonRank = PlaceOf(player)?.Number ?? Place.Unlisted,
        };

    /// <summary>A player with his ship and what is counted of his battles.</summary>
    public PlayerFiles LongFileOf(Player player)
    {
        // The ranking is Unlisted both when no season is running, which PlaceOf sees from a season
        // id of 0, and when the player has no place in it.
        var file = new PlayerFiles
        {
            PlayerInfo = CardOf(player),
            PlayerItems = new PlayerItems(),
            WorldRanking = PlaceOf(player)?.Number ?? Place.Unlisted,
            LastRanking = world.Get<LastWeek>().PlaceOf(player),
        };
        // Without a current ship the file simply has none.
        if (player.FindShip(player.Info.PlayerShipId) is { } ship)
            file.CurrentShip = world.Crew.WithCrew(player, ship);
        // Of the player's own items only the statistics go out, so nobody learns from the file
        // what else he holds.
        file.PlayerItems.Items.AddRange(
            CaptainIds.IsComputer(player.Id)
                ? world.Get<CaptainRecords>().Statistics(player.Id)
                : player.Get<PlayerItems>().Items.Where(item => world.Tables.Catalogue.Items[item.Id].SubFamilie.KeyName == "statistic")
        );
        return file;
    }

    /// <summary>Gives the player a name, if it is a proper one and nobody has it.</summary>
    public void Name(Player player, string? wanted, string? nation)
    {
        // A missing name is treated as an empty one. From here on the result of ValidNameFormat is
        // used, not what was typed, so the checks and the saved name agree.
        if (Util.ValidNameFormat(wanted ?? "") is not { } name || !Util.IsVaildString(name))
            throw new Refusal(Constants.InvalidPlayerNameFormat);
        if (Util.IsInvaildNameLen(name))
            throw new Refusal(Constants.InvalidNameLen);
        // Interim names are refused in any case of letters, but only with more than five digits:
        // Captain12345 can be taken, captain123456 cannot.
        if (!world.Get<WordFilter>().Allows(name) || IsInterimName(name))
            throw new Refusal(Constants.InvalidPlayerName);
        // The pattern fits exactly one row. No row means the name is free, and a row of the player
        // himself is no duplicate, so he can send his present name again, for instance to change
        // his nation.
        if (
            player.Transaction.Work.Find("select id from players where name = @name", new { name }, row => row.GetInt64(0)) is [var owner]
            && owner != player.Id
        )
            throw new Refusal(Constants.DuplicatePlayerName);
        // Search and the test for duplicates read this column, while CardOf reads the info, so
        // both must change together.
        player.Transaction.Work.Write("update players set name = @name where id = @id", new { name, id = player.Id });
        player.Info.Name = name;
        // A nation that is null or not in the table is passed over without a refusal, and the old
        // one stays.
        if (world.Tables.Read("SelectAllNations", row => row.GetString("code2b")).Contains(nation))
            player.Info.Nation = nation;
        // Each account holds its own copy of the name, which would otherwise go on showing the old
        // one.
        foreach (PlayerAccount account in player.Get<PlayerAccounts>().Accounts)
            account.Name = name;
    }

    /// <summary>By merit in the running season.</summary>
    private Place? PlaceOf(Player player) =>
        world.Get<SeasonCalendar>().Season.Id is not 0 and var season
            ? world.Get<Standings>().Find(player.Transaction.Work, world.Get<SeasonBoards>().ByMerit(season), player.Id)
            : null;

    /// <summary>Whoever took the name of the next player to come would keep all new players out.</summary>
    private static bool IsInterimName(string name) =>
        name.StartsWith(Interim, StringComparison.OrdinalIgnoreCase)
        && name[Interim.Length..] is { Length: > 5 } id
        && id.All(char.IsAsciiDigit);
}
