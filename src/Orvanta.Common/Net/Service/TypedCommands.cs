namespace Orvanta.Common.Net.Service;

/// <summary>A command that the client sends, with the types of its request and its reply. All are in <see cref="Commands"/>.</summary>
/// <param name="Name">Such as "Fleet.Kick".</param>
public sealed record ServiceCall<TRequest, TReply>(string Name)
    where TRequest : notnull;

/// <summary>A command that the client sends without a body.</summary>
public sealed record ServiceCall<TReply>(string Name);

/// <summary>A command that the server sends by itself, with the type of its body.</summary>
public sealed record ServicePush<TBody>(string Name)
    where TBody : notnull;

/// <summary>A command that the server sends without a body.</summary>
public sealed record ServicePush(string Name);
