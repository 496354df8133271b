/*
 * Runs SQL over one connection that is opened at first use and kept until Dispose. Read and
 * ReadOne hand out an open reader, while the other query methods go through ExecuteOnce, which
 * disposes the command before returning. Both ways meet in Execute, which attaches the current
 * transaction, binds the parameters and logs a failure before rethrowing it. A subclass supplies
 * the connection, and names for positional parameters if its driver needs them.
 */
using System.Collections;
using System.Data;
using System.Data.Common;

namespace Orvanta.Common.Server;

/// <summary>A database behind the connections, commands and readers that every .NET driver offers.</summary>
public abstract class ADODB(string connectionString) : IDB
{
    private Transaction? _currentTransaction;
    private DbConnection? _connection;

    public string ConnectionString { get; } = connectionString;

    public DbConnection Connection
    {
        get
        {
            if (_connection is not null)
                return _connection;
            DbConnection? connection = null;
            try
            {
                connection = CreateConnection();
                connection.Open();
                // Stored only after Open succeeds, so a failed attempt leaves the field null and
                // the next access tries again.
                return _connection = connection;
            }
            catch (Exception error)
            {
                connection?.Dispose();
                Log.Default.ErrorFormat("database connection error.\nConnectionString: {0}\n{1}", WithoutPassword(), error);
                throw;
            }
        }
    }

    public DbDataReader Read(string sql, object? _params = null)
    {
        // The command stays: disposing it would close the reader.
        DbCommand command = Connection.CreateCommand();
        return Execute(command, sql, _params, command.ExecuteReader);
    }

    /// <summary>
    /// The reader already stands on the first row: take its columns before calling Read again, and
    /// dispose it afterwards. With no row it is disposed here and the result is null.
    /// </summary>
    public DbDataReader? ReadOne(string sql, object? _params = null)
    {
        DbDataReader reader = Read(sql, _params);
        if (reader.Read())
            return reader;
        reader.Dispose();
        return null;
    }

    public DataTable SelectTable(string sql, object? _params = null) =>
        ExecuteOnce(
            sql,
            _params,
            command =>
            {
                using DbDataReader reader = command.ExecuteReader();
                var table = new DataTable();
                table.Load(reader);
                return table;
            }
        );

    public DataRowCollection Select(string sql, object? _params = null) => SelectTable(sql, _params).Rows;

    public DataRow? SelectOne(string sql, object? _params = null) => Select(sql, _params) is { Count: > 0 } rows ? rows[0] : null;

    /// <summary>
    /// The SQL must itself return the number, as the first column of its first row. The cast
    /// unboxes, so an int there throws instead of being widened.
    /// </summary>
    public long Insert(string sql, object? _params = null) => ExecuteOnce(sql, _params, command => (long)command.ExecuteScalar()!);

    public int Run(string sql, object? _params = null) => ExecuteOnce(sql, _params, command => command.ExecuteNonQuery());

    public Transaction Transact()
    {
        // A nested call gets a Transaction that is given no database transaction; commands still
        // run in the outer one.
        if (_currentTransaction is not null)
            return new Transaction();
        // The callback clears the field, after which the next call begins a real transaction
        // again.
        return _currentTransaction = new Transaction(Connection.BeginTransaction(), () => _currentTransaction = null);
    }

    public void Dispose()
    {
        _connection?.Dispose();
        _connection = null;
        _currentTransaction = null;
        GC.SuppressFinalize(this);
    }

    protected abstract DbConnection CreateConnection();

    /// <summary>The driver's name for the value of a list at a position counted from 1; empty where it takes no names.</summary>
    protected virtual string NameOfPosition(int position) => "";

    private void AddParameters(DbCommand command, object values)
    {
        if (values is IList list)
        {
            for (int i = 0; i < list.Count; i++)
                AddParameter(command, NameOfPosition(i + 1), list[i]);
            return;
        }
        foreach ((string name, object? value) in NamedValues.Of(values) ?? throw new ArgumentException("Invalid parameters"))
            AddParameter(command, name.StartsWith('@') ? name : "@" + name, value);
    }

    private static void AddParameter(DbCommand command, string name, object? value)
    {
        DbParameter parameter = command.CreateParameter();
        if (name.Length > 0)
            parameter.ParameterName = name;
        // ADO.NET expresses an SQL NULL as DBNull, not as a null reference.
        parameter.Value = value ?? DBNull.Value;
        command.Parameters.Add(parameter);
    }

    private T ExecuteOnce<T>(string sql, object? values, Func<DbCommand, T> run)
    {
        using DbCommand command = Connection.CreateCommand();
        return Execute(command, sql, values, () => run(command));
    }

    private T Execute<T>(DbCommand command, string sql, object? values, Func<T> run)
    {
        try
        {
            // Some drivers refuse a command that does not carry the transaction pending on its
            // connection.
            command.Transaction = _currentTransaction?.DbTransaction;
            command.CommandText = sql;
            if (values is not null)
                AddParameters(command, values);
            return run();
        }
        catch (Exception error)
        {
            // Only the parameters' names are logged, not their values.
            string names = string.Join(",", command.Parameters.Cast<DbParameter>().Select(p => p.ParameterName));
            Log.Default.ErrorFormat("DB error:\n  SQL: {0}\n params:{1}\n  TRACE:{2}\n{3}", sql, names, error.Message, error.StackTrace);
            throw;
        }
    }

    private string WithoutPassword()
    {
        var parts = new DbConnectionStringBuilder { ConnectionString = ConnectionString };
        parts.Remove("Password");
        parts.Remove("Pwd");
        return parts.ConnectionString;
    }
}
