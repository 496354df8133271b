/*
 * Wraps the connected socket in a ServiceConnection that uses the given dispatcher and compression
 * setting.
 */
using System.Net;
using System.Net.Sockets;
using Orvanta.Common.Net.Connection;

namespace Orvanta.Common.Net.Service;

/// <summary>Opens a link for service calls.</summary>
public sealed class ServiceClient(EndPoint remote, ServiceDispatcher dispatcher, bool compress = false)
    : ClientBase(remote, dispatcher.MainThread ?? ThreadHelper.Instance)
{
    /// <summary>
    /// The cast holds because Connected creates only ServiceConnection; null passes through.
    /// </summary>
    public new ServiceConnection? Connection => (ServiceConnection?)base.Connection;

    protected override ConnectionBase Connected(Socket socket) => new ServiceConnection(socket, dispatcher, compress);
}
