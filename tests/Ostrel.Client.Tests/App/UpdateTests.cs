/*
 * Runs the start of the game against a stub web server that offers updates, and checks what
 * reaches the resource folder, the tables and the login screen. The constructor points Resources
 * at the stub, so what a test has published by the time of Begin or LogIn is what the first
 * attempt finds. Offer publishes one archive with a res.xml that names it; Zip and ChangedTables
 * make the contents. The tests then wait for a message, whose button leads on, or for the login
 * panel.
 */
using System.IO.Compression;
using System.Security.Cryptography;
using System.Text;
using System.Text.Json;
using Keel;
using Orvanta.Db;
using Ostrel.Client.App;
using Ostrel.Client.Tests.Data;

namespace Ostrel.Client.Tests.App;

public sealed class UpdateTests : IDisposable
{
    private readonly PlayedGame _game = new();
    private readonly WebStub _web = new();

    public UpdateTests() => GameSettings.Current = GameSettings.Current with { Resources = _web.Address };

    public void Dispose()
    {
        _web.Dispose();
        _game.Dispose();
    }

    [Fact]
    public void An_update_replaces_the_tables_and_all_that_was_read_from_them_and_is_loaded_once()
    {
        // A first login without updates fills the game with its own tables, so the next one has
        // something to replace.
        _web.Answer("res.xml", " <doc/>");
        _game.LogIn();
        Assert.Null(ClientConfig.GetValue("tide"));

        string name = Offer(Zip(("ostrel.sqlite3", ChangedTables())));
        ChannelManager.Logout();
        _game.LogIn();
        // These come from ChangedTables and cover three things read from the tables: a setting, a
        // text and the items.
        Assert.Equal(("high", "Aye"), (ClientConfig.GetValue("tide"), _game.Engine.Texts["Confirm"]));
        Assert.True(ItemManager.ItemDictionaryByKey.ContainsKey("renamed"));

        // The list still names the archive, but it can no longer be fetched. Reaching the login
        // therefore shows that it was not asked for again.
        _web.Files.Remove(name, out _);
        ChannelManager.Logout();
        _game.LogIn();
        Assert.Equal("Aye", _game.Engine.Texts["Confirm"]);
    }

    [Fact]
    public void Another_release_brings_its_own_tables_also_when_it_was_built_before_the_first_one_was_started()
    {
        _web.Answer("res.xml", " <doc/>");
        _game.LogIn();
        string release = Directory.CreateDirectory(Path.Combine(Folders.Data, "release")).FullName,
            tables = Path.Combine(release, "ostrel.sqlite3");
        File.Copy(Path.Combine(BuiltTables.Folder, DatabaseKey.FileName), Path.Combine(release, DatabaseKey.FileName));
        File.WriteAllBytes(tables, ChangedTables());
        // Dated a day back, so the tables are older than those of the first start. Taking over
        // only newer files would miss them.
        File.SetLastWriteTimeUtc(tables, DateTime.UtcNow.AddDays(-1));

        Folders.Config = release;
        ChannelManager.Logout();
        _game.LogIn();
        Assert.Equal("high", ClientConfig.GetValue("tide"));
    }

    [Fact]
    public void Tables_of_an_older_server_that_lack_what_this_game_reads_give_way_to_its_own()
    {
        // The renamed column makes the tables unfit to read, although the rest is as in the other
        // tests. A missing "tide" shows that they were dropped as a whole.
        Offer(Zip(("ostrel.sqlite3", ChangedTables("alter table sailor_talent_prototypes rename column property to unknown"))));
        _game.LogIn();
        Assert.Null(ClientConfig.GetValue("tide"));
    }

    [Fact]
    public void A_failed_list_or_download_holds_the_start_until_the_player_tries_again()
    {
        _game.Logged.Expect("404");
        // Nothing is published yet, so the list itself gives a 404.
        Begin();
        ConfirmPanel failedList = _game.Message("LocalizeString283");
        string name = Offer(Zip(("notes/a.txt", [1])));
        // The list can now be read, but its archive is gone, so the second attempt gets one step
        // further and fails at the download.
        _web.Files.Remove(name, out _);
        // The list is there by now, yet the start must not go on by itself before the button is
        // pressed.
        _game.Engine.Play(seconds: 1);
        Assert.False(_game.OffersLogin());
        failedList.OkButton.Click();

        ConfirmPanel failedDownload = _game.Message("LocalizeString285");
        // Other contents than before, so the file read at the end shows which archive was
        // unpacked.
        Offer(Zip(("notes/a.txt", [2])));
        failedDownload.OkButton.Click();
        _game.PlayUntil(_game.OffersLogin);
        Assert.Equal([2], File.ReadAllBytes(Path.Combine(Folders.Resources, "notes", "a.txt")));
    }

    /// <summary>
    /// The first three lead out of the folder by a parent path, by backslashes and by an absolute
    /// path. The last is a harmless name that only selects the damaged case.
    /// </summary>
    [Theory]
    [InlineData("../escaped.txt")]
    [InlineData(@"notes\..\..\escaped.txt")]
    [InlineData("{res}/escaped.txt")]
    [InlineData("damaged on the way")]
    public void Nothing_is_written_of_an_archive_that_is_damaged_or_leads_out_of_its_folder(string entry)
    {
        _game.Logged.Expect("InvalidDataException");
        // The harmless "a.txt" comes first, so its absence at the end shows that nothing is
        // unpacked before the whole archive has been checked. "{res}" is filled in here because
        // the folder is known only at run time.
        byte[] archive = Zip(("a.txt", [1]), (entry.Replace("{res}", Folders.Resources), [1]));
        string name = Offer(archive);
        // Serves other bytes under the listed name, so they match neither the MD5 in the name nor
        // the one listed for "a.txt".
        if (entry.StartsWith("damaged"))
            _web.Files[name] = Zip(("a.txt", [2]));
        Begin();

        _game.Message("LocalizeString284").OkButton.Click();
        _game.PlayUntil(_game.OffersLogin);
        Assert.Empty(Directory.GetFiles(Folders.Data, "*.txt", SearchOption.AllDirectories));
    }

    [Fact]
    public void With_a_key_only_a_list_that_is_signed_with_it_counts()
    {
        _game.Logged.Expect("the signature is wrong");
        using RSA publisher = RSA.Create(),
            stranger = RSA.Create();
        GameSettings.Current = GameSettings.Current with { UpdateKey = publisher.ExportSubjectPublicKeyInfoPem() };
        Offer(Zip(("a.txt", [1])));
        // A well-formed signature of the right bytes by the wrong key. It must be made after
        // Offer, as it covers res.xml exactly as served.
        _web.Answer("res.xml.sig", Signatures.Make(_web.Files["res.xml"], stranger.ExportRSAPrivateKeyPem()));
        Begin();

        ConfirmPanel refusal = _game.Message("LocalizeString283");
        Assert.False(File.Exists(Path.Combine(Folders.Resources, "a.txt")));
        _web.Answer("res.xml.sig", Signatures.Make(_web.Files["res.xml"], publisher.ExportRSAPrivateKeyPem()));
        refusal.OkButton.Click();
        _game.PlayUntil(_game.OffersLogin);
        Assert.True(File.Exists(Path.Combine(Folders.Resources, "a.txt")));
    }

    [Fact]
    public void Nothing_comes_over_plain_http_from_another_machine()
    {
        Assert.Throws<InvalidDataException>(() => ResourceList.Parse(" <doc><a><url>http://far.test/A.zip</url></a></doc>"));
        Assert.Single(ResourceList.Parse(" <doc><a><url>https://far.test/A.zip</url></a></doc>"));
        GameSettings.Current = GameSettings.Current with { Resources = "http://far.test/resource" };
        Begin();
        // The start passes over a plain address on another machine and goes on to the login,
        // without a message to answer.
        _game.PlayUntil(_game.OffersLogin);
    }

    [Fact]
    public void Half_written_tables_are_replaced_and_without_any_the_start_waits_for_another_try()
    {
        _game.Logged.Expect("from localization", "ostrel.sqlite3");
        _web.Answer("res.xml", " <doc/>");
        _game.Engine.Preferences.Set("ProtocolVersion", GameConstants.ProtocolVersion);
        Directory.CreateDirectory(Folders.Resources);
        // The first 5000 bytes stand for tables whose writing was cut short.
        File.WriteAllBytes(DB.OSTREL_SQLITE3_PATH, File.ReadAllBytes(BuiltTables.Database.Path)[..5000]);
        // This folder holds no tables to replace the broken ones with, so the start has to stop
        // with a message. Naming the built folder before the button is pressed lets the next try
        // succeed.
        Folders.Config = Folders.Data;
        Begin();

        ConfirmPanel message = _game.Message("The game's data");
        Folders.Config = BuiltTables.Folder;
        message.OkButton.Click();
        _game.LogIn();
    }

    [Theory]
    [InlineData(true, "New")]
    [InlineData(false, null)]
    public void A_bundle_takes_the_place_of_an_asset_where_bundles_are_used(bool useBundles, string? child)
    {
        GameSettings.Current = GameSettings.Current with { UseAssetBundle = useBundles };
        _game.Engine.Assets.Files.AddText("marks/Buoy.tree", "Buoy");
        // Loads the plain asset, which has no light, before any bundle is there. The bundle must
        // then win over a template already in use.
        Assert.NotNull(_game.Engine.Assets.Template("Buoy"));
        // The config puts Buoy into the bundle "Marks", served as "marks", and the manifest makes
        // that depend on "lamps". The child "New" is spawned from BuoyLamp, so its light is found
        // only if both bundles are loaded.
        Offer(
            Zip(
                ("assetBundles/assetBundles", Zip(("BundleManifest.json", """{ "Marks": ["lamps"] }"""u8.ToArray()))),
                ("assetBundles/client_config", Zip(("bundleConfig.json", """{ "Buoy": "Marks" }"""u8.ToArray()))),
                ("assetBundles/marks", Zip(("marks/Buoy.tree", "Buoy\n  New BuoyLamp"u8.ToArray()))),
                ("assetBundles/lamps", Zip(("marks/BuoyLamp.tree", "BuoyLamp Light"u8.ToArray())))
            )
        );
        Begin();
        _game.PlayUntil(_game.OffersLogin);

        Assert.Equal(child, ResourceManager.Load<Template>("Buoy")!.Spawn().GetBelow<Light>()?.Node.Name);
    }

    [Fact]
    public void The_panel_tells_speed_and_time_left()
    {
        ResourceUpdatePanel panel = _game.Engine.Assets.Template("ResourceUpdatePanel")!.Spawn().Need<ResourceUpdatePanel>();
        _game.Engine.Play(seconds: 0.5, frameLength: 0.25);
        panel.Show(done: 50 * 1024, size: 1074 * 1024);
        // 50 KB in 0.5 seconds make 100 KB/s. The 1024 KB left take 10.24 seconds, shown as 10,
        // and 50 of 1074 is 4.66 percent, rounded to 5.
        Assert.Equal(
            ("5%", "100.0KB/S", "00:00:10", "50.0/1074.0KB"),
            (panel.Progress.Text, panel.Speed.Text, panel.Time.Text, panel.Download.Text)
        );
    }

    /// <summary>
    /// Lets the start get under way without waiting for an outcome, which each test then awaits
    /// itself.
    /// </summary>
    private void Begin() => _game.Engine.Play(seconds: 1.1);

    /// <summary>Lists an archive as the only one, with the first of its files.</summary>
    private string Offer(byte[] archive)
    {
        using var zip = new ZipArchive(new MemoryStream(archive));
        // Only this entry is listed, as base64 of a JSON object from its name to its MD5 in lower
        // case. An archive without entries would throw here.
        ZipArchiveEntry entry = zip.Entries[0];
        string contents = JsonSerializer.Serialize(
            new Dictionary<string, string> { [entry.FullName] = Convert.ToHexStringLower(MD5.HashData(entry.Open())) }
        );
        // The archive is named after its own MD5. Tests use the returned name to withdraw it or to
        // put other bytes in its place.
        string name = Convert.ToHexString(MD5.HashData(archive)) + ".zip";
        _web.Files[name] = archive;
        _web.Answer(
            "res.xml",
            $"\uFEFF<doc><a><url info='{Convert.ToBase64String(Encoding.UTF8.GetBytes(contents))}'>{_web.Address}/{name}</url></a></doc>"
        );
        return name;
    }

    private static byte[] Zip(params (string Name, byte[] Bytes)[] files)
    {
        var bytes = new MemoryStream();
        // The archive has to be disposed before the bytes are taken, since only then does it write
        // its directory.
        using (var zip = new ZipArchive(bytes, ZipArchiveMode.Create))
            foreach ((string name, byte[] content) in files)
            {
                using Stream entry = zip.CreateEntry(name, CompressionLevel.NoCompression).Open();
                entry.Write(content);
            }
        return bytes.ToArray();
    }

    private static byte[] ChangedTables(string? change = null)
    {
        string file = Path.Combine(Folders.Data, "changed.sqlite3");
        // Copy does not overwrite and the file is left behind, so this works once for each data
        // folder.
        File.Copy(BuiltTables.Database.Path, file);
        var tables = new DB(BuiltTables.Database with { Path = file, Writable = true });
        // The four parts are alike, so the text is "Aye" whichever of them the language picks.
        tables.Run("update localization set content = 'Aye;;;Aye;;;Aye;;;Aye' where sentence = 'Confirm'");
        tables.Run("insert into common_string_option_prototypes (keyname, value) values ('tide', 'high')");
        tables.Run("update player_item_prototypes set keyname = 'renamed' where keyname = 'engine_boost_2'");
        if (change is not null)
            tables.Run(change);
        // The database is let go before its file is read, so that the bytes hold all the changes.
        tables.Destory();
        return File.ReadAllBytes(file);
    }
}
