using System.IO.Compression;
using Orvanta.Db;

namespace Ostrel.Client.Platform;

/// <summary>The folder of what updates replace: the game's tables above all.</summary>
public sealed class GameFiles(string folder)
{
    private const string TablesName = "ostrel.sqlite3";

    public string Folder { get; } = folder;

    public string Tables => Path.Combine(Folder, TablesName);

    /// <summary>
    /// Tells the tables that came with the program from those of other builds. Which are newer, no date of a file can tell: a release
    /// may be older than the day on which the player first started the one before it.
    /// </summary>
    public static string ShippedTablesMark =>
        new FileInfo(ShippedTables) is { Exists: true } tables ? $"{tables.LastWriteTimeUtc.Ticks} {tables.Length}" : "";

    private static string ShippedTables => Path.Combine(Folders.Config, TablesName);

    /// <summary>The tables are there and this build can read them. Those of an older server may lack a column that it asks for.</summary>
    public bool HasUsableTables
    {
        get
        {
            if (!File.Exists(Tables))
                return false;
            var tables = new DB(new DbConfig("new tables", Tables, DatabaseKey.Read()));
            try
            {
                using DbQuery? row = tables.ReadOne("select sum(length(content)) from localization");
                return row is not null && ColumnsOf(tables).IsSupersetOf(ShippedColumns());
            }
            catch (DatabaseException)
            {
                return false;
            }
            finally
            {
                tables.Destory();
            }
        }
    }

    private static HashSet<string> ShippedColumns()
    {
        var tables = new DB(new DbConfig("shipped tables", ShippedTables, DatabaseKey.Read()));
        try
        {
            return ColumnsOf(tables);
        }
        finally
        {
            tables.Destory();
        }
    }

    private static HashSet<string> ColumnsOf(DB tables)
    {
        var columns = new HashSet<string>();
        using DbQuery rows = tables.Read("select t.name || '.' || c.name from sqlite_master t join pragma_table_info(t.name) c");
        while (rows.Read())
            columns.Add(rows.GetString(0)!);
        return columns;
    }

    /// <summary>Where a file of an update goes.</summary>
    /// <param name="name">Its path below the folder, as the update writes it.</param>
    /// <exception cref="InvalidDataException">The name leads out of the folder.</exception>
    public string PathOf(string name)
    {
        if (name.Contains('\0'))
            throw new InvalidDataException("a file has no valid name");
        string root = Path.GetFullPath(Folder) + Path.DirectorySeparatorChar;
        string path = Path.GetFullPath(Path.Combine(root, name.Replace('\\', '/')));
        return path.StartsWith(root, StringComparison.Ordinal) && !Path.IsPathRooted(name)
            ? path
            : throw new InvalidDataException($"'{name}' leads out of the game's folder");
    }

    /// <summary>Puts the tables that came with the program in place. The old ones stay until the new ones are whole.</summary>
    public void TakeShippedTables()
    {
        using FileStream shipped = File.OpenRead(ShippedTables);
        Write(TablesName, shipped);
    }

    /// <summary>Unpacks the archive that came with the program, if one did.</summary>
    public void TakeShippedBundles()
    {
        string archive = Path.Combine(Folders.Config, "bundles.zip");
        if (File.Exists(archive))
            Unpack(File.OpenRead(archive));
    }

    /// <summary>Unpacks a zip archive and closes it. Of one with a file that leads elsewhere, nothing is written.</summary>
    public void Unpack(Stream archive)
    {
        using var zip = new ZipArchive(archive);
        List<ZipArchiveEntry> entries = [.. zip.Entries.Where(entry => entry.Name.Length > 0 && !entry.Name.EndsWith('\\'))];
        entries.ForEach(entry => PathOf(entry.FullName));
        foreach (ZipArchiveEntry entry in entries)
        {
            using Stream content = entry.Open();
            Write(entry.FullName, content);
            Log.Default.InfoFormat("updated {0}", entry.FullName);
        }
    }

    /// <summary>Writes a file whole or not at all.</summary>
    private void Write(string name, Stream content)
    {
        string path = PathOf(name),
            unfinished = path + ".new";
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        using (FileStream file = File.Create(unfinished))
            content.CopyTo(file);
        File.Move(unfinished, path, overwrite: true);
    }

    /// <summary>True when the file is there and its bytes have this MD5.</summary>
    public bool Has(string name, string md5)
    {
        string path = PathOf(name);
        return md5.Length > 0 && File.Exists(path) && md5.Equals(ResourceFile.CalcMd5(path), StringComparison.OrdinalIgnoreCase);
    }
}
