using System.Data;
using System.Data.Common;

namespace Orvanta.Common.Server;

/// <summary>
/// A server's database. Values are always bound as parameters: a list for unnamed ones, a map or a record made on
/// the spot for named ones. One thread at a time uses an object.
/// </summary>
public interface IDB : IDisposable
{
    string ConnectionString { get; }

    /// <summary>The connection, opened on first use.</summary>
    DbConnection Connection { get; }

    /// <summary>The rows of a statement, before the first one. The caller disposes the reader.</summary>
    DbDataReader Read(string sql, object? _params = null);

    /// <summary>The reader on the first row, or null when there is none.</summary>
    DbDataReader? ReadOne(string sql, object? _params = null);

    DataTable SelectTable(string sql, object? _params = null);

    DataRowCollection Select(string sql, object? _params = null);

    DataRow? SelectOne(string sql, object? _params = null);

    /// <summary>Runs an insert that ends by selecting the new row's id, and returns it.</summary>
    long Insert(string sql, object? _params = null);

    /// <returns>The number of rows changed.</returns>
    int Run(string sql, object? _params = null);

    /// <summary>Begins a transaction that rolls back unless it is committed before it is disposed.</summary>
    Transaction Transact();
}
