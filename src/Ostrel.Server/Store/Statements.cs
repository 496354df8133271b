using System.Data.Common;
using System.Reflection;
using Orvanta.Common.Server;

namespace Ostrel.Server.Store;

/// <summary>
/// Runs SQL on the store's file and keeps each statement prepared: compiling one takes longer than running it, and all of
/// that time is spent under the store's lock. Values are the properties of an anonymous object, never part of the text.
/// </summary>
internal sealed class Statements(IDB db) : IDisposable
{
    private readonly Dictionary<(string Sql, Type? Values), (DbCommand Command, PropertyInfo[] Values)> _prepared = [];

    public DbDataReader Read(string sql, object? values) => Bind(sql, values).ExecuteReader();

    public void Run(string sql, object? values = null) => Bind(sql, values).ExecuteNonQuery();

    /// <summary>Runs all the statements or none.</summary>
    public void RunAll(List<(string Sql, object Values)> statements)
    {
        if (statements is [var (only, itsValues)])
        {
            Run(only, itsValues);
            return;
        }
        using Transaction transaction = db.Transact();
        foreach ((string sql, object values) in statements)
        {
            DbCommand command = Bind(sql, values);
            command.Transaction = transaction.DbTransaction;
            command.ExecuteNonQuery();
        }
        transaction.Commit();
    }

    public void Dispose()
    {
        foreach ((DbCommand command, _) in _prepared.Values)
            command.Dispose();
        _prepared.Clear();
        db.Dispose();
    }

    private DbCommand Bind(string sql, object? values)
    {
        if (!_prepared.TryGetValue((sql, values?.GetType()), out (DbCommand Command, PropertyInfo[] Values) statement))
            _prepared[(sql, values?.GetType())] = statement = Prepare(sql, values?.GetType().GetProperties() ?? []);
        statement.Command.Transaction = null;
        for (int i = 0; i < statement.Values.Length; i++)
            statement.Command.Parameters[i].Value = statement.Values[i].GetValue(values) ?? DBNull.Value;
        return statement.Command;
    }

    private (DbCommand, PropertyInfo[]) Prepare(string sql, PropertyInfo[] values)
    {
        DbCommand command = db.Connection.CreateCommand();
        command.CommandText = sql;
        foreach (PropertyInfo value in values)
        {
            DbParameter parameter = command.CreateParameter();
            parameter.ParameterName = "@" + value.Name;
            command.Parameters.Add(parameter);
        }
        return (command, values);
    }
}
