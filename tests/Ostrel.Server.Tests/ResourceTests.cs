/*
 * Checks how a client finds the server and fetches newer game tables from it. The first test walks
 * the client's way: server list, resource list, archive, and the tables inside, comparing the
 * checksums on the way. The second starts a server with a signing key and verifies the signature
 * of its resource list.
 */
using System.IO.Compression;
using System.Security.Cryptography;
using System.Text;
using System.Text.Json.Nodes;
using System.Xml.Linq;

namespace Ostrel.Server.Tests;

public sealed class ResourceTests
{
    [Fact]
    public void A_client_with_older_tables_finds_the_servers_own()
    {
        using var server = new TestServer();
        TestPlayer player = server.LogIn();
        JsonNode entry = player.Get($"orvanta/ostrel-servers.php?version={GameConstants.ProtocolVersion}&channel=Apple")["servers"]![0]!;
        Assert.Equal((server.Address, "Open"), ((string)entry["address"]!, (string)entry["status"]!));

        string list = Encoding.UTF8.GetString(player.Download($"resource/android/Apple/{GameConstants.ProtocolVersion}/res.xml?rand=0.5"));
        // One character stands before the XML and must be cut off, or Parse would fail.
        XElement url = XElement.Parse(list[1..]).Elements().Single().Element("url")!;
        byte[] archive = player.Download(url.Value);

        // The archive is named after its own MD5 in upper-case hex, so changed tables get a new
        // address.
        Assert.Equal(Path.GetFileNameWithoutExtension(url.Value), Convert.ToHexString(MD5.HashData(archive)));
        using var zip = new ZipArchive(new MemoryStream(archive));
        using var file = new MemoryStream();
        zip.GetEntry("ostrel.sqlite3")!.Open().CopyTo(file);
        // The info attribute is JSON in Base64 that maps a file name to the MD5 of the unpacked
        // file, not of the archive.
        JsonNode files = JsonNode.Parse(Convert.FromBase64String(url.Attribute("info")!.Value))!;
        Assert.Equal((string)files["ostrel.sqlite3"]!, Convert.ToHexString(MD5.HashData(file.ToArray())));
        Assert.Equal(File.ReadAllBytes(Path.Combine(TestServer.BuiltTables, "ostrel.sqlite3")), file.ToArray());
    }

    [Fact]
    public async Task A_server_with_a_key_signs_its_list()
    {
        // Lends its settings only. The server under test gets a database name of its own, since
        // this one is in use.
        using var other = new TestServer();
        using var key = RSA.Create();
        ServerSettings settings = other.Settings with
        {
            Database = other.Settings.Database + "2",
            SigningKey = key.ExportRSAPrivateKeyPem(),
        };
        using var server = LocalServer.Start(settings);
        using var web = new HttpClient
        {
            BaseAddress = new Uri($"http://{server.Address}/resource/android/Apple/{GameConstants.ProtocolVersion}/"),
        };

        byte[] list = await web.GetByteArrayAsync("res.xml");
        // The signature is checked over the bytes as downloaded. Decoding the list or cutting its
        // first character would break it.
        Assert.True(Signatures.Hold(list, await web.GetStringAsync("res.xml.sig"), key.ExportSubjectPublicKeyInfoPem()));
    }
}
