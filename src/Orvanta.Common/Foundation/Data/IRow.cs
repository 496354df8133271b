namespace Orvanta.Common;

/// <summary>A row of a table, for code that reads tables but should know no database.</summary>
public interface IRow
{
    long GetInt(string name);

    double GetDouble(string name);

    string? GetString(string name);
}
