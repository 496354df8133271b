/*
 * Builds a folder under out/packages named after version and system, zips it, then deletes it,
 * leaving the .zip and a .txt of the same name. PackageFiles fills the folder with program,
 * content and guide, and Licences adds the licences. Exit code 2 means wrong arguments; 1 means a
 * licence is missing, in which case no archive is made.
 */
using System.IO.Compression;
using System.Security.Cryptography;
using System.Text;
using Orvanta.Db;
using Ostrel.Content;
using Ostrel.Package;

// Puts a published game, its content and what players need to know into an archive: SYSTEM, PUBLISHED FOLDER
if (args is not [var system, var published])
{
    Console.Error.WriteLine("usage: tools/package [win-x64|linux-x64|osx-arm64|osx-x64]");
    return 2;
}
string root = ContentBuild.FindRoot(),
    version = typeof(PackageFiles).Assembly.GetName().Version!.ToString(3),
    name = $"Ostrel-{version}-{system}",
    folder = Path.Combine(root, "out", "packages", name),
    archive = folder + ".zip";
Directory.CreateDirectory(Path.GetDirectoryName(folder)!);
// Files left from an earlier run would get into the new archive, and CreateFromDirectory throws if
// the archive already exists.
if (Directory.Exists(folder))
    Directory.Delete(folder, recursive: true);
File.Delete(archive);

var package = new PackageFiles(root, system, folder);
package.AddProgram(published);
package.AddContent();
package.AddGuide();
foreach (string missing in Licences.Write(root, system, Path.Combine(folder, "licences")))
{
    Console.Error.WriteLine($"{missing}: add its licence to tools/Ostrel.Package/licences");
    return 1;
}

ZipFile.CreateFromDirectory(folder, archive, CompressionLevel.SmallestSize, includeBaseDirectory: true);
Directory.Delete(folder, recursive: true);
string key = DatabaseKey.Read(PackageFiles.Tables(root));
// The hash is taken from the finished archive; of the key only the first 16 hex digits of its
// hash, 8 bytes, are written.
File.WriteAllText(
    folder + ".txt",
    $"""
    {Path.GetFileName(archive)}
    version {BuildVersion.Text}
    SHA-256 {Convert.ToHexString(SHA256.HashData(File.ReadAllBytes(archive)))}
    fingerprint of the tables' key {Convert.ToHexString(SHA256.HashData(Encoding.UTF8.GetBytes(key)))[..16]}

    """
);
Console.Write(File.ReadAllText(folder + ".txt"));
Console.WriteLine($"The package is {archive}");
return 0;
