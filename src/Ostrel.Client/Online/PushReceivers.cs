using Keel;
using Orvanta.Common.Net.Service;

namespace Ostrel.Client.Online;

/// <summary>Delivers the server's pushes to every component that has a method for them.</summary>
internal sealed class PushReceivers : IPushReceivers
{
    public int Call(string method, object? body, Action<object?>? answer) => Engine.Current.Receivers.Broadcast(method, body, answer);
}
