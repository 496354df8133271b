using Keel;
using Orvanta.Common.Net.Service;

namespace Ostrel.Client.Online;

/// <summary>Brings what the server tells by itself to every component that has a method for it.</summary>
internal sealed class PushReceivers : IPushReceivers
{
    public int Call(string method, object? body, Action<object?>? answer) => Engine.Current.Receivers.Broadcast(method, body, answer);
}
