namespace Orvanta.Common.Net.Service;

/// <summary>
/// How long each text, list and byte array of a request may be, at any depth. Every service method has these defaults;
/// one that needs more says so with this attribute.
/// </summary>
[AttributeUsage(AttributeTargets.Method)]
public sealed class RequestLimitsAttribute : Attribute
{
    public int Text { get; init; } = 2000;

    public int List { get; init; } = 500;

    public int Bytes { get; init; } = 16 * 1024;
}
