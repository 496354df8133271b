namespace Orvanta.Common.Server;

/// <param name="Type">The name of the implementation, such as "Sqlite".</param>
/// <param name="Source">The connection string.</param>
public sealed record DBConfig(string Name, string Type, string Source);
