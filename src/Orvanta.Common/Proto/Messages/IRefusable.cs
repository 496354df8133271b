namespace Orvanta.Common.proto;

/// <summary>
/// A reply by which the server can refuse a request. Every message with the fields Success and Error is one, and so is every
/// message whose Error is an enumeration with a member None or ErrorNone.
/// </summary>
public interface IRefusable
{
    /// <summary>The reason, usually the key of a text; null when the request succeeded.</summary>
    string? Refusal { get; }
}
