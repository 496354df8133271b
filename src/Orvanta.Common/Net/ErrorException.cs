namespace Orvanta.Common.Net;

/// <summary>A service call that was answered with an error.</summary>
public sealed class ErrorException(Error error, object? data) : Exception($"The service call failed.\n{error}\n{data}")
{
    public Error Error { get; } = error;

    /// <summary>What came with the error, most often a text.</summary>
    public new object? Data { get; } = data;
}
