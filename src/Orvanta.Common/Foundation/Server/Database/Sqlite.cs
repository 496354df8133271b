using System.Data.Common;
using Microsoft.Data.Sqlite;

namespace Orvanta.Common.Server;

/// <summary>SQLite; the values of a list go to the parameters <c>?1</c>, <c>?2</c> and so on.</summary>
public sealed class Sqlite(string connectionString) : ADODB(connectionString)
{
    static Sqlite() => SQLitePCL.Batteries_V2.Init();

    protected override DbConnection CreateConnection() => new SqliteConnection(ConnectionString);

    protected override string NameOfPosition(int position) => "?" + position;
}
