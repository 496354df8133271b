namespace Orvanta.Common.Net.Service;

/// <remarks>Takes typed <see cref="Commands"/>, so that the compiler checks the request and the reply.</remarks>
public sealed partial class ServiceConnectionProxy
{
    /// <inheritdoc cref="RequestAsync{T}(string, object?, Action{T}?, Action{Error, object?}?)"/>
    public void RequestAsync<TRequest, TReply>(
        ServiceCall<TRequest, TReply> command,
        TRequest request,
        Action<TReply>? success = null,
        Action<Error, object?>? error = null
    )
        where TRequest : notnull => RequestAsync(command.Name, request, success, error);

    /// <inheritdoc cref="RequestAsync{T}(string, object?, Action{T}?, Action{Error, object?}?)"/>
    public void RequestAsync<TReply>(ServiceCall<TReply> command, Action<TReply>? success = null, Action<Error, object?>? error = null) =>
        RequestAsync(command.Name, null, success, error);

    /// <inheritdoc cref="RequestAsyncWithLoadIndicator{T}(string, object?, Action{T}?, Action{Error, object?}?)"/>
    public void RequestAsyncWithLoadIndicator<TRequest, TReply>(
        ServiceCall<TRequest, TReply> command,
        TRequest request,
        Action<TReply>? success = null,
        Action<Error, object?>? error = null
    )
        where TRequest : notnull => RequestAsyncWithLoadIndicator(command.Name, request, success, error);

    /// <inheritdoc cref="RequestAsyncWithLoadIndicator{T}(string, object?, Action{T}?, Action{Error, object?}?)"/>
    public void RequestAsyncWithLoadIndicator<TReply>(
        ServiceCall<TReply> command,
        Action<TReply>? success = null,
        Action<Error, object?>? error = null
    ) => RequestAsyncWithLoadIndicator(command.Name, null, success, error);
}
