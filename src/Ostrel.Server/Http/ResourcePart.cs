using System.IO.Compression;
using System.Security.Cryptography;
using System.Text;
using System.Text.Json.Nodes;
using System.Xml.Linq;
using Microsoft.AspNetCore.Builder;
using Microsoft.AspNetCore.Http;
using Ostrel.Server.Tables;

namespace Ostrel.Server.Http;

/// <summary>
/// Offers clients the game data that this server uses, so that one with older tables brings itself up to date, and the
/// notice that players see before they log in.
/// </summary>
public sealed class ResourcePart(ServerSettings settings, GameTables tables) : IWebPart
{
    private readonly Lazy<Archive> _archive = new(() => Archive.Of(tables.DatabasePath));

    public void AddTo(WebApplication app)
    {
        app.MapGet(
            "/resource/android/{tag}/{version}/res.xml",
            (HttpRequest request, string version) => Results.Bytes(List(request, version), "application/xml")
        );
        app.MapGet(
            "/resource/android/{tag}/{version}/res.xml.sig",
            (HttpRequest request, string version) =>
                settings.SigningKey.Length > 0
                    ? Results.Text(Signatures.Make(List(request, version), settings.SigningKey))
                    : Results.NotFound()
        );
        app.MapMethods(
            "/resource/archives/{name}",
            [HttpMethods.Get, HttpMethods.Head],
            (string name) => name == _archive.Value.Name ? Results.Bytes(_archive.Value.Bytes, "application/zip") : Results.NotFound()
        );
        app.MapGet(
            "/resource/text/{tag}/notice.txt",
            () =>
                settings.Notice.Length > 0
                    ? Results.Text(settings.Notice.ReplaceLineEndings("\r\n"), "text/plain", Encoding.UTF8)
                    : Results.NotFound()
        );
    }

    /// <summary>Readers drop the first character, so there is one before the list.</summary>
    private byte[] List(HttpRequest request, string version)
    {
        var list = new XElement("doc");
        if (version == GameConstants.ProtocolVersion)
        {
            string address = $"http://{request.Host}/resource/archives/{_archive.Value.Name}";
            list.Add(new XElement("archive", new XElement("url", new XAttribute("info", _archive.Value.Contents), address)));
        }
        return Encoding.UTF8.GetBytes("\uFEFF" + list);
    }

    /// <param name="Name">The MD5 of the bytes, by which clients know that they are whole.</param>
    /// <param name="Contents">The MD5 of each file, by which clients know that they have it already.</param>
    private sealed record Archive(string Name, string Contents, byte[] Bytes)
    {
        public static Archive Of(string path)
        {
            byte[] file = File.ReadAllBytes(path);
            using var bytes = new MemoryStream();
            using (var zip = new ZipArchive(bytes, ZipArchiveMode.Create, leaveOpen: true))
            {
                // The tables are encrypted: nothing would make them smaller.
                ZipArchiveEntry entry = zip.CreateEntry(Path.GetFileName(path), CompressionLevel.NoCompression);
                entry.LastWriteTime = new DateTimeOffset(2000, 1, 1, 0, 0, 0, TimeSpan.Zero);
                using Stream stream = entry.Open();
                stream.Write(file);
            }
            var contents = new JsonObject { [Path.GetFileName(path)] = Convert.ToHexString(MD5.HashData(file)) };
            return new Archive(
                Convert.ToHexString(MD5.HashData(bytes.ToArray())) + ".zip",
                Convert.ToBase64String(Encoding.UTF8.GetBytes(contents.ToJsonString())),
                bytes.ToArray()
            );
        }
    }
}
