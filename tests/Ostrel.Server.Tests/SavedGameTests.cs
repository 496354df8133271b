/*
 * Starts the current server on databases kept in the Saves folder and checks that what they hold
 * is still read. Open copies a save to the place where the new server looks for its database, so
 * the kept file itself is not written to. The theories run once per save, while the facts look at
 * one known player, at the rules for record keys and at the stored time zone.
 */
using System.Text.Json.Nodes;
using Orvanta.Common.proto;
using Ostrel.Server.Store;

namespace Ostrel.Server.Tests;

/// <summary>The files in Saves were written by earlier versions. They are never regenerated: add a new one for new records.</summary>
public sealed class SavedGameTests
{
    /// <summary>
    /// Yields bare file names, which Open joins to Folder again. A save copied to the output folder
    /// is thus tested without a change here.
    /// </summary>
    public static TheoryData<string> Saves => [.. Directory.GetFiles(Folder, "*.sqlite3").Select(file => Path.GetFileName(file))];

    private static string Folder => Path.Combine(AppContext.BaseDirectory, "Saves");

    [Fact]
    public void A_player_of_the_first_saved_format_finds_everything_as_he_left_it()
    {
        using TestServer server = Open("2026-12.sqlite3");
        TestPlayer player = server.LogIn("0f8fad5bd9cb469fa16570867728950e");

        Assert.Equal("OldSalt", WireMessage.Decode<PlayerInfo>(player.State.PlayerInfo).Name);
        Assert.Equal((183456, 3360), (player.Count(server.Id("gold")), player.Count(server.Id("diamond"))));
        Assert.Equal([11001, 12001, 33001, 12011], player.Ships.Select(ship => ship.PiShipId));
        Assert.Equal(7, player.Sailors.Count);
        // The refusal shows that the gift sent before the file was saved is still on record.
        Assert.Equal(Constants.FriendGiftAlreadySent, player.Refused("Friend.SendGift", 100002L));
        // A new player gets the number after those in the file. Counting from the start again
        // would give out an id that is taken.
        Assert.Equal(100003, server.LogIn("newcomer").Id);
    }

    /// <summary>Catches a changed key, and a renamed or removed property, whose saved value would be dropped silently.</summary>
    [Theory]
    [MemberData(nameof(Saves))]
    public void Every_saved_record_is_read_without_loss(string save)
    {
        using TestServer server = Open(save);
        // Reads the raw rows instead of typed records, so that rows whose key no longer belongs to
        // a class turn up as well.
        List<(string Key, byte[] Body)> rows = server
            .Server.World.Get<GameStore>()
            .Do(work => work.Find("select kind, body from records", new { }, row => (Key: row.GetString(0), Body: (byte[])row[1])));

        // Without this check an empty table would pass, as the loop would have nothing to look at.
        Assert.NotEmpty(rows);
        foreach ((string key, byte[] body) in rows)
        {
            Type? kind = RecordKeys.Declared.KindOf(key);
            Assert.True(kind is not null, $"no class is saved as {key}");
            object record = RecordFormat.Read(kind, body);
            // A wire message keeps fields it does not know in an extension object, so null means
            // that none was left over. Other records are JSON: they are read, written again and
            // compared leaf by leaf. Only leaves missing from the new text fail, so a class may
            // gain properties.
            if (record is WireMessage message)
                Assert.Null(message.GetExtensionObject(createIfMissing: false));
            else
                Assert.Empty(Leaves(JsonNode.Parse(body)).Except(Leaves(JsonNode.Parse(RecordFormat.Write(record)))));
        }
    }

    /// <summary>Without its row in the tables, what a player owns breaks every screen that lists it.</summary>
    [Theory]
    [MemberData(nameof(Saves))]
    public void Whatever_players_own_is_still_in_the_tables(string save)
    {
        using TestServer server = Open(save);
        // The cast gives the collection expression its type, and the list is filled before the
        // unit of work ends.
        List<long> held = server
            .Server.World.Get<GameStore>()
            .Do(work =>
                (List<long>)
                    [
                        .. work.Scan<PlayerItems>().SelectMany(player => player.Record.Items).Select(item => item.Id),
                        .. work.Scan<PlayerShips>().SelectMany(player => player.Record.Ships).Select(ship => ship.PiShipId),
                        .. work.Scan<PlayerAccessories>().SelectMany(player => player.Record.Accessories).Select(one => one.PiAccessoryId),
                    ]
            );

        Assert.Empty(held.Except(server.Server.World.Tables.Catalogue.Items.Keys));
    }

    [Fact]
    public void A_missing_or_doubled_key_is_refused()
    {
        using var server = new TestServer();
        TestPlayer player = server.LogIn();

        // A test class has no declared key, so it cannot be asked for as a record. The next two
        // lines give one key to two classes and then two keys to one class, either of which would
        // make the lookup ambiguous.
        Assert.Throws<InvalidOperationException>(() => server.Server.World.Do(player.Id, owner => owner.Get<SavedGameTests>()));
        Assert.Throws<InvalidOperationException>(() => new RecordKeys([(typeof(PlayerInfo), "a"), (typeof(PlayerFuel), "a")]));
        Assert.Throws<InvalidOperationException>(() => new RecordKeys([(typeof(PlayerInfo), "a"), (typeof(PlayerInfo), "b")]));
    }

    [Fact]
    public void A_new_file_takes_the_machines_zone_and_keeps_it_and_an_older_one_keeps_its_own()
    {
        using TestServer older = Open("2026-12.sqlite3");
        // Open leaves the zone out of the settings, so the eight hours do not come from there.
        Assert.Equal(8, ZoneOf(older));

        // The clock gets its zone inside this callback because the server creates its file right
        // afterwards.
        using var server = new TestServer(settings =>
        {
            ((TestClock)settings.Time).SetLocalTimeZone(TimeZoneInfo.CreateCustomTimeZone("west", TimeSpan.FromHours(-5), "", ""));
            return settings with { TimeZone = null };
        });
        Assert.Equal(-5, ZoneOf(server));
        // If the zone were taken from the clock again at the restart, the last check would find 0
        // instead of -5.
        server.Time.SetLocalTimeZone(TimeZoneInfo.Utc);
        server.Restart();
        Assert.Equal(-5, ZoneOf(server));

        static long ZoneOf(TestServer server) => server.LogIn().Call<ServerTimestamp>("System.Timestamp", 0L).TimeZone;
    }

    /// <summary>
    /// The copy has to be in place before the server opens its database, hence the work in the
    /// callback. File.Copy throws if the target exists, so the settings must name a file that is
    /// not there yet.
    /// </summary>
    private static TestServer Open(string save) =>
        new(settings =>
        {
            File.Copy(Path.Combine(Folder, save), settings.Database);
            return settings with { TimeZone = null };
        });

    /// <summary>
    /// Flattens JSON to lines of path and value: {"a":[1,2]} gives $.a[0]=1 and $.a[1]=2. The order
    /// of properties does not matter, that of array elements does. Nulls and empty containers give
    /// nothing, so their loss goes unnoticed.
    /// </summary>
    private static IEnumerable<string> Leaves(JsonNode? node) =>
        node switch
        {
            JsonObject members => members.SelectMany(member => Leaves(member.Value)),
            JsonArray elements => elements.SelectMany(Leaves),
            null => [],
            _ => [$"{node.GetPath()}={node}"],
        };
}
