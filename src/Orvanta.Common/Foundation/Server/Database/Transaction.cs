using System.Data.Common;

namespace Orvanta.Common.Server;

/// <summary>
/// A transaction of a database object. One begun within another has no driver transaction of its own: its
/// statements stand or fall with the outer one's.
/// </summary>
public sealed class Transaction : IDisposable
{
    private readonly Action? _ended;
    private bool _committed;

    internal Transaction(DbTransaction? transaction = null, Action? ended = null)
    {
        DbTransaction = transaction;
        _ended = ended;
    }

    public DbTransaction? DbTransaction { get; }

    public void Commit()
    {
        if (_committed)
        {
            Log.Default.WarnFormat("duplicate commit\n{0}", Environment.StackTrace);
            return;
        }
        _committed = true;
        DbTransaction?.Commit();
    }

    public void Dispose()
    {
        if (!_committed)
        {
            Log.Default.Warn("transaction not committed");
            DbTransaction?.Rollback();
        }
        DbTransaction?.Dispose();
        _ended?.Invoke();
    }
}
