/*
 * Carries a database failure to the caller as message text alone.
 */
namespace Orvanta.Db;

public sealed class DatabaseException(string message) : Exception(message);
