/*
 * Points the client's static entry points (databases, statements, catalogue and clock) at test
 * versions and then fills the shared UserData.Instance from a made-up login answer. The order
 * matters: Login looks up items and ships in the catalogue and stamps the fuel with the clock, so
 * both must be in place before it runs. As this state is static, two games at the same time would
 * overwrite each other's.
 */
using Keel;
using Microsoft.Extensions.Time.Testing;
using Orvanta.Common.proto;
using Orvanta.Db;
using Ostrel.Rules.Catalogue;

namespace Ostrel.Client.Tests.Data;

/// <summary>
/// The game without window and server, with its real tables, a clock that the test moves, and a player who has just logged
/// in: a destroyer and a cruiser, some of every currency, a few boxes, a skin, a sailor on the first ship and one ashore.
/// </summary>
public sealed class TestGame : IDisposable
{
    public const long PlayerId = 4711;
    public const long FirstShip = 1;
    public const long SecondShip = 2;
    public const long StationedSailor = 21;
    public const long FreeSailor = 22;

    /// <summary>
    /// Created before the constructor's body runs, which already needs the engine for its texts.
    /// </summary>
    private readonly TestEngine _host = new();

    public TestGame()
    {
        // The player's own data goes into a database in memory, so what one test writes there is
        // not left on disk for the next.
        DB.DbConfigs = [BuiltTables.Database, new DbConfig(GameDataManager.PlayerDataDB, ":memory:", Writable: true)];
        Sql.Client = BuiltTables.Statements;
        GameTables.Catalogue = BuiltTables.Catalogue;
        Util.Clock = new ZonedClock(Time);
        Engine.Texts.Replace("English", new Dictionary<string, string>());
        // Comes last, because it builds the login from the catalogue and the clock set above.
        Player.Fill(Login());
    }

    public Engine Engine => _host.Engine;

    public CaughtLog Logged => _host.Logged;

    /// <summary>Begins at noon of the server's day.</summary>
    public FakeTimeProvider Time { get; } = new(new DateTimeOffset(2026, 6, 1, 4, 0, 0, TimeSpan.Zero));

    /// <summary>
    /// The client's single instance and not a copy, so changes made through it are what the
    /// client's code sees.
    /// </summary>
    public UserData Player => UserData.Instance;

    public static Item ItemOf(string keyName) => BuiltTables.Catalogue.ItemsByKey[keyName];

    public static ShipProto TypeOf(string keyName) => BuiltTables.Catalogue.ShipOf(keyName)!;

    /// <summary>A ship as it is when it is new.</summary>
    public static PlayerShip NewShip(long id, ShipProto type) =>
        new()
        {
            Id = id,
            PlayerId = PlayerId,
            PiShipId = type.ShipProtoId,
            Status = ShipStatus.Normal,
            Components = type.GetInitialComponents(),
        };

    public void Dispose() => _host.Dispose();

    /// <summary>
    /// Builds the answer that a server would give. Tests count on its amounts, for example 2 silver
    /// crates, 5 bronze ones and no crystal, so a change here shifts their expected values.
    /// </summary>
    private PlayerAuthResponse Login()
    {
        var items = new PlayerItems();
        foreach (
            (string keyName, long count) in new[]
            {
                ("gold", 50_000),
                ("diamond", 300),
                ("point", 20),
                ("experience", 0),
                ("battle_experience", 9_000),
                ("equiped_ship_id", FirstShip),
                ("silver_crate", 2),
                ("bronze_crate", 5),
                ("item_310001", 12),
                ("fleet_room_card", 1),
            }
        )
            items.Items.Add(
                new PlayerItem
                {
                    Id = ItemOf(keyName).Id,
                    Value = count,
                    Attributes = "",
                }
            );

        // The order counts: tests reach the destroyer as index 0 and remove the cruiser as index
        // 1.
        var ships = new PlayerShips { Ships = { NewShip(FirstShip, TypeOf("Erie")), NewShip(SecondShip, TypeOf("Albany")) } };
        // A station is recorded twice, here by the ship and below by the sailor's EquippedShipId,
        // and the two have to agree.
        ships
            .Ships[0]
            .SailorSlots.Add(new PlayerShipSailorSlot { StationId = SailorStationId.BridgeStation, PlayerSailorId = StationedSailor });
        // The stationed sailor leaves EquippedPos at 0, which is the bridge, while the one ashore
        // needs an explicit -1 and has no ship.
        var sailors = new PlayerSailors
        {
            Sailors =
            {
                new PlayerSailor
                {
                    PlayerSailorId = StationedSailor,
                    SailorTitleId = 1,
                    EquippedShipId = FirstShip,
                    Type = NewbieSailorType.NormalSailor,
                },
                new PlayerSailor
                {
                    PlayerSailorId = FreeSailor,
                    SailorTitleId = 1,
                    EquippedPos = -1,
                    Type = NewbieSailorType.NormalSailor,
                },
            },
        };
        // The parts travel as serialized bytes inside the answer, so filling the player also runs
        // their decoding. The fuel is stamped with the present moment, so none has grown back when
        // a test begins.
        return new PlayerAuthResponse
        {
            Success = true,
            PlayerInfo = new PlayerInfo
            {
                Id = PlayerId,
                Name = "Nemo",
                Nation = "FR",
            }.ToBytes(),
            PlayerFuel = new PlayerFuel
            {
                Value = 40,
                Max = 100,
                Bonus = 5,
                UpdatedAt = Util.Clock.UnixNow,
            }.ToBytes(),
            PlayerItems = items.ToBytes(),
            PlayerShips = ships.ToBytes(),
            PlayerSailors = sailors.ToBytes(),
            PlayerDayPvp = new PlayerDayPvpInfo { DayRemainPvpEnergy = 6, DayMaxPvpEnergy = 10 }.ToBytes(),
        };
    }
}
