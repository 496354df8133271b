namespace Orvanta.Db;

/// <summary>A database that the client knows by name.</summary>
/// <param name="Key">Encrypts the file page by page; empty for a plain file.</param>
/// <param name="Writable">A writable file is created when missing. The shipped tables are only read: an empty file
/// made in their place would pass for them at the next start.</param>
public sealed record DbConfig(string Name, string Path, string Key = "", bool Writable = false)
{
    public override string ToString() => $"{Name} ({Path})";
}
