/*
 * Gives the crew tests an open crew screen and the helpers to use it. Creating a test starts a
 * port, makes the player rich and opens the screen; disposing of it ends the port. Give, Select
 * and Click wait for the server through Settle, so a test can check the result right after them.
 * Pay builds on Click and ends by comparing the records of client and server.
 */
using Keel;
using Orvanta.Common.proto;
using Ostrel.Client.Crew;

namespace Ostrel.Client.Tests.Crew;

/// <summary>The open crew screen of a rich player: from clicks on it to the server's records.</summary>
public abstract class CrewScreen : IDisposable
{
    protected CrewScreen()
    {
        Port.SetItem("gold", 1_000_000);
        Port.Click("Crew");
        Settle();
    }

    protected static SailorManager Crew => SailorManager.Instance;

    protected PlayedPort Port { get; } = new();

    protected PlayedGame Game => Port.Game;

    public void Dispose() => Port.Dispose();

    protected static long Number(string text) => long.Parse(text.Replace(",", ""));

    protected IEnumerable<SailorTile> Tiles() =>
        Port.Find("Barracks/Content").Children.Where(tile => tile.Active).Select(tile => tile.Need<SailorTile>());

    /// <summary>
    /// Fails for a sailor without an active tile, such as one on a station or, in a large crew, one
    /// out of sight.
    /// </summary>
    protected SailorTile TileOf(PlayerSailor sailor) => Tiles().Single(tile => tile.Sailor == sailor);

    protected PlayerSailor Select(Func<PlayerSailor, bool> which)
    {
        // Single fails when no sailor or several fit, so the condition must pick out exactly one
        // of those ashore.
        PlayerSailor sailor = Crew.Ashore.Single(which);
        TileOf(sailor).Node.Need<Button>().Click();
        Settle();
        return sailor;
    }

    protected void Give(string item, long count)
    {
        Game.Give(item, count);
        Settle();
    }

    protected void Settle()
    {
        // The answers must arrive first; the tenth of a second then lets the screen take them up.
        Game.AwaitServer();
        Game.Play(seconds: 0.1);
    }

    protected void Click(params string[] paths)
    {
        foreach (string path in paths)
        {
            // Tabs are toggles and are told apart by name alone: JobTab is switched on,
            // InfoPage/Train is clicked.
            if (path.EndsWith("Tab", StringComparison.Ordinal))
                Port.Find(path).Need<Toggle>().IsOn = true;
            else
                Port.Click(path);
            Settle();
        }
    }

    /// <summary>Presses a page's button, and expects the server to take exactly the price that the page shows.</summary>
    protected long Pay(string page, string currency, string button, params string[] answers)
    {
        // Price and balance are read before the click changes them. At a price of 5,000, a balance
        // of 1,000,000 must become 995,000 on both ends.
        long price = Number(Port.Find($"{page}/Cost").GetBelow<PriceLabel>()!.Price.Text),
            before = UserData.Instance.GetItem(currency);
        Click([$"{page}/{button}", .. answers]);
        Assert.True(price > 0);
        Assert.Equal(
            (before - price, before - price),
            (UserData.Instance.GetItem(currency), Game.OnServer(player => player.Items[currency]))
        );
        AssertSameAsServer();
        return price;
    }

    protected void AssertSameAsServer()
    {
        // Both sides are sorted, so that a different order of the same sailors does not count as a
        // difference.
        Assert.Equal(
            Game.OnServer(player => player.Get<PlayerSailors>().Sailors.Select(Record).Order().ToArray()),
            Crew.playerSailors.Values.Select(Record).Order()
        );
        Assert.Equal(
            Game.OnServer(player => Stations(player.Ships)),
            Stations(Game.OnServer(player => player.Ships.ConvertAll(ship => ship.Id)).Select(id => UserData.Instance.GetShip(id)!))
        );
    }

    private static string Record(PlayerSailor sailor) =>
        $"{sailor} {sailor.SailorTitleId} {sailor.Talent?.Id}/{sailor.Talent?.Level} {sailor.Nation}/{sailor.NationResetCount} "
        + $"{sailor.EquippedShipId}/{sailor.EquippedPos} {sailor.Count}";

    private static string[] Stations(IEnumerable<PlayerShip> ships) =>
        [.. ships.SelectMany(ship => ship.SailorSlots, (ship, slot) => $"{ship.Id}/{slot.Index}: {slot.PlayerSailorId}").Order()];
}
