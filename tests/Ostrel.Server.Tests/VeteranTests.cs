/*
 * Moves a veteran into a running server and logs in with the device.id file found in the folder of
 * its database, to check that this device reaches the same player and that the ships are fitted
 * and manned.
 */
using Orvanta.Common.proto;
using Ostrel.Tools;

namespace Ostrel.Server.Tests;

public sealed class VeteranTests
{
    [Fact]
    public void A_data_folders_device_logs_in_as_a_veteran_with_manned_ships_of_every_class()
    {
        using var server = new TestServer();
        string folder = Path.GetDirectoryName(server.Settings.Database)!;
        long id = Veteran.MoveIn(server.Server.World, folder);

        // The file's bytes in lower-case hex are the account's name; LogIn pads only names shorter
        // than 32 characters.
        TestPlayer player = server.LogIn(Convert.ToHexStringLower(File.ReadAllBytes(Path.Combine(folder, "device.id"))));

        IReadOnlyDictionary<long, Rules.Catalogue.ShipProto> types = server.Server.World.Tables.Catalogue.ShipsById;
        List<PlayerShip> fitted = player.Ships.FindAll(ship => ship.Accessories.Count > 0);
        Assert.Equal(id, player.Id);
        Assert.Equal(5, fitted.DistinctBy(ship => types[ship.PiShipId].ShipType).Count());
        Assert.All(fitted, ship => Assert.Equal(types[ship.PiShipId].SailorStaions.Count, ship.SailorSlots.Count));
        Assert.InRange(player.Count(server.Id("rank")), 10, 1000);
    }
}
