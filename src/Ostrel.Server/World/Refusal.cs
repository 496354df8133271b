namespace Ostrel.Server.World;

/// <summary>Says no to a player. Everything that the request had changed is undone.</summary>
/// <param name="reason">Key of the text that tells why, or a member of the reply's own enumeration of errors.</param>
public sealed class Refusal(string reason) : Exception(reason);
