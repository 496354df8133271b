namespace Orvanta.Common.Net.Service;

/// <summary>A request that waits for its reply. The object serves one request after the other.</summary>
internal sealed class WaitingCall
{
    private Delegate? _success;
    private Action<Delegate, object?>? _run;
    private Action<Error, object?>? _error;

    public ushort Id { get; set; }

    /// <summary>When it has waited too long, in ticks of the timeout queue.</summary>
    public long Deadline { get; set; }

    public void Expect<T>(Action<T>? success, Action<Error, object?>? error)
    {
        _success = success;
        _run = Typed<T>.Run;
        _error = error;
    }

    public void Succeed(object? reply)
    {
        if (_success is not null)
            _run!(_success, reply);
    }

    public void Fail(Error error, object? data) => _error?.Invoke(error, data);

    public void Forget()
    {
        _success = null;
        _error = null;
    }

    /// <summary>Calls a callback with the reply as its own type, without an object for each call.</summary>
    private static class Typed<T>
    {
        public static readonly Action<Delegate, object?> Run = static (success, reply) => ((Action<T>)success)(Body.To<T>(reply));
    }
}
