/*
 * Keeps handlers in the order they were added and calls those whose method matches, passing each
 * result to the answer callback.
 */
using Orvanta.Common.Net.Service;

namespace Orvanta.Common.Tests.Net;

/// <summary>Receivers made of plain functions.</summary>
internal sealed class PushReceivers : IPushReceivers
{
    private readonly List<(string Method, Func<object?, object?> Handle)> _all = [];

    public void Add(string method, Func<object?, object?> handle) => _all.Add((method, handle));

    public int Call(string method, object? body, Action<object?>? answer)
    {
        int called = 0;
        foreach ((_, Func<object?, object?> handle) in _all.Where(receiver => receiver.Method == method))
        {
            // Counted before the call, so a receiver that throws still counts as found; 0 is
            // returned only when no method matched.
            called++;
            try
            {
                object? result = handle(body);
                answer?.Invoke(result);
            }
            catch (InvalidOperationException)
            {
                // The others still get the call.
            }
        }
        return called;
    }
}
