namespace Ostrel.Server.World;

/// <summary>Refuses a player's request. Everything that it had changed is undone.</summary>
/// <param name="reason">Key of the text that says why, or a member of the reply's own enumeration of errors.</param>
public sealed class Refusal(string reason) : Exception(reason);
