namespace Orvanta.Common.Net.Service;

/// <summary>The client's live objects that receive pushes by method name.</summary>
public interface IPushReceivers
{
    /// <summary>
    /// Calls every live object that has the method, one after the other. One that fails is logged and gives no answer; the
    /// others still get the call.
    /// </summary>
    /// <param name="method">Such as OnService_Player_ItemChanged; it takes the body, or nothing.</param>
    /// <param name="answer">Called with what each object returned; null when nobody wants to know.</param>
    /// <returns>How many objects were called.</returns>
    int Call(string method, object? body, Action<object?>? answer);
}
