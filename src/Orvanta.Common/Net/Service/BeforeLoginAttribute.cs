namespace Orvanta.Common.Net.Service;

/// <summary>Marks the service methods that a link may call before a player has logged in on it.</summary>
[AttributeUsage(AttributeTargets.Method)]
public sealed class BeforeLoginAttribute : Attribute;
