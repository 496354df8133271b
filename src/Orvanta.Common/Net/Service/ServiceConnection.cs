using System.Net.Sockets;
using Orvanta.Common.Net.Connection;

namespace Orvanta.Common.Net.Service;

/// <summary>
/// Service calls over one link, the same at both ends: sends requests, brings every reply to its caller and hands what
/// the other end asks to the dispatcher. Features call through <see cref="ServiceConnectionProxy"/>.
/// </summary>
public class ServiceConnection : LengthConnection
{
    private readonly WaitingCalls _calls;
    private readonly Inbox<Arrival>? _inbox;

    public ServiceConnection(Socket socket, ServiceDispatcher dispatcher, bool compress = false, ServerBase? server = null)
        : base(socket, server)
    {
        socket.NoDelay = true;
        Dispatcher = dispatcher;
        Compress = compress;
        _calls = new WaitingCalls(dispatcher.Timeouts, dispatcher.Numbers);
        if (dispatcher.MainThread is { } mainThread)
            _inbox = new Inbox<Arrival>(mainThread, Handle);
    }

    public ServiceDispatcher Dispatcher { get; }

    /// <summary>Long bodies are deflated when sent; deflated ones are always understood.</summary>
    public bool Compress { get; }

    /// <summary>Who is at the other end; only the connections of a server know.</summary>
    public Session? Session { get; internal set; }

    /// <summary>
    /// Sends a request. One of the callbacks runs later, on the main thread; without any, no reply is asked for.
    /// </summary>
    /// <returns>False when the link is broken: nothing was sent and no callback will run.</returns>
    public bool RequestAsync<T>(ServiceFile.Command cmd, object? data, Action<T>? success = null, Action<Error, object?>? error = null)
    {
        ushort id = 0;
        return Request(cmd, data, success, error, ref id);
    }

    /// <param name="id">Of a request that is repeated, since its answer was lost with an earlier link. A new one gets its id here.</param>
    internal bool Request<T>(ServiceFile.Command cmd, object? data, Action<T>? success, Action<Error, object?>? error, ref ushort id)
    {
        bool reply = success is not null || error is not null;
        WaitingCall? call = reply ? _calls.Add(success, error, cmd.Timeout, id) : null;
        id = call?.Id ?? _calls.NextId;
        var packet = new ServicePacket
        {
            Id = id,
            Cmd = cmd.FullId,
            BType = cmd.InputBodyType,
            NeedResponse = reply,
            Data = data,
        };
        if (Dispatcher.LogCalls)
            Log.Console.InfoFormat("{0} request id={1},cmd={2},data={3}", Alias, packet.Id, cmd.FullInfo, packet.DataDesc);
        try
        {
            SendPacket(packet);
            return true;
        }
        catch (IOException e)
        {
            Log.Console.Write(LossLevel, $"faild io exception when send request {cmd.FullInfo} error:{e.Message}");
            Abandon(call);
            return false;
        }
        catch
        {
            Abandon(call);
            throw;
        }
    }

    /// <exception cref="ArgumentException">The command table does not know the name.</exception>
    public bool RequestAsync<T>(string cmd, object? data, Action<T>? success = null, Action<Error, object?>? error = null) =>
        RequestAsync(Dispatcher.Services[cmd], data, success, error);

    /// <summary>
    /// As <see cref="RequestAsync{T}(string, object?, Action{T}?, Action{Error, object?}?)"/>, for calls that may fail unnoticed.
    /// </summary>
    public void SafeRequestAsync<T>(string cmd, object? data, Action<T>? success = null, Action<Error, object?>? error = null)
    {
        try
        {
            RequestAsync(cmd, data, success, error);
        }
        catch (Exception e)
        {
            Log.Console.WarnFormat("safe request asyc with error {0}", e.Message);
        }
    }

    /// <summary>Sends a request and waits for its reply: never on the main thread, which is where replies arrive.</summary>
    /// <exception cref="ErrorException">The call was answered with an error, timed out or could not be sent.</exception>
    public T Request<T>(string cmd, object? data)
    {
        var reply = new TaskCompletionSource<object?>();
        bool sent = RequestAsync<object?>(cmd, data, reply.SetResult, (code, what) => reply.SetException(new ErrorException(code, what)));
        if (!sent)
            throw new ErrorException(Error.ConnectFailed, cmd);
        try
        {
            return Body.To<T>(reply.Task.GetAwaiter().GetResult());
        }
        catch (ErrorException)
        {
            Log.Console.ErrorFormat("request error cmd={0}", cmd);
            throw;
        }
    }

    /// <summary>Replies to a request of the other end, if it wanted a reply.</summary>
    public void Response(in ServicePacket inputPacket, object? ret, Error error = Error.None)
    {
        if (inputPacket.NeedResponse)
        {
            Answer(inputPacket.Id, inputPacket.Cmd, ret, error);
        }
        else if (error != Error.None)
        {
            Log.Console.Write(
                PeerFaultLevel,
                $"packet {inputPacket.Id} response with error {error} while remote does not NeedResponse, cmd: {inputPacket.Cmd}"
            );
        }
    }

    /// <summary>Sends a push: a message that belongs to no request.</summary>
    public override void Response(object? ret, Error error = Error.None) => Answer(0, 0, ret, error);

    /// <summary>Sees every request and push before it is dispatched, on the receiving thread.</summary>
    protected virtual void BeforeDispatch(in ServicePacket packet) { }

    protected sealed override void HandleData(ReadOnlySpan<byte> payload)
    {
        ServicePacket packet = default;
        try
        {
            packet = ServicePacket.ReadHeader(payload, out ReadOnlySpan<byte> body, out bool deflated);
            packet.Data = ReadBody(packet, body, deflated);
        }
        catch (Exception e)
        {
            Log.Default.Write(PeerFaultLevel, $"{Alias} read packet failed: {e.Message}");
            packet.Data = "read packet failed: " + e.Message;
            if (!packet.Response)
            {
                // Under the request's own number its caller learns it at once and need not wait for the time-out.
                Answer(packet.NeedResponse ? packet.Id : (ushort)0, packet.Cmd, packet.Data, Error.PacketReadFailed);
                return;
            }
            packet.Error = Error.PacketReadFailed;
        }
        WaitingCall? call = null;
        if (packet.Response)
        {
            if (!_calls.Take(packet.Id, out call))
            {
                Log.Console.Write(PeerFaultLevel, $"{Alias} no callback for packet id={packet.Id},cmd={packet.Cmd:X4}");
                return;
            }
        }
        else
        {
            BeforeDispatch(packet);
        }
        if (_inbox is not null)
            _inbox.Add(new Arrival(call, packet));
        else
            Handle(new Arrival(call, packet));
    }

    private void Abandon(WaitingCall? call)
    {
        if (call is not null && _calls.Take(call.Id, out _))
            _calls.Return(call);
    }

    private object? ReadBody(in ServicePacket packet, ReadOnlySpan<byte> body, bool deflated)
    {
        Type? message = null;
        // Replies that only say what went wrong may name no command.
        if (packet.BType == BodyType.Protobuf || !packet.Response)
        {
            ServiceFile.Command cmd = Dispatcher.Services[packet.Cmd];
            message = packet.Response ? cmd.OutputType : cmd.InputType;
        }
        return deflated
            ? Deflated.Read(body, packet.BType, message, LongestReceived ?? Deflated.LongestBody)
            : Body.Read(body, packet.BType, message);
    }

    private void Handle(Arrival arrival)
    {
        ServicePacket packet = arrival.Packet;
        try
        {
            if (arrival.Call is { } call)
                Complete(call, packet);
            else
                Dispatcher.Dispatch(Dispatcher.Services[packet.Cmd], this, packet);
        }
        catch (Exception e)
        {
            Log.Console.ErrorFormat("dispatch runtime exception: {0}", e);
            if (!packet.Response)
                Response(packet, e.Message, Error.RuntimeException);
        }
    }

    private void Complete(WaitingCall call, in ServicePacket reply)
    {
        if (reply.HasError)
        {
            Log.Console.ErrorFormat(
                "{0} response id={1},cmd={2:X4} with error {3}, {4}",
                Alias,
                reply.Id,
                reply.Cmd,
                reply.Error,
                reply.Data
            );
            call.Fail(reply.Error, reply.Data);
        }
        else
        {
            if (Dispatcher.LogCalls)
                Log.Console.InfoFormat("{0} response id={1},cmd={2:X4}", Alias, reply.Id, reply.Cmd);
            call.Succeed(reply.Data);
        }
        _calls.Return(call);
    }

    private void Answer(ushort id, ushort cmd, object? ret, Error error)
    {
        try
        {
            BodyType type = error == Error.None && cmd != 0 ? Dispatcher.Services[cmd].OutputBodyType : Body.GuessType(ret);
            SendPacket(
                new ServicePacket
                {
                    Id = id,
                    Cmd = cmd,
                    BType = type,
                    Response = true,
                    Error = error,
                    Data = ret,
                }
            );
        }
        catch (IOException e)
        {
            Log.Console.Write(LossLevel, $"writer packet error {e.Message}");
        }
        catch (Exception e)
        {
            Log.Console.ErrorFormat("writer packet error {0}\n{1}", e.Message, e.StackTrace);
            // A reply that cannot be encoded must not leave its caller waiting.
            if (error == Error.None)
                Answer(id, cmd, e.Message, Error.RuntimeException);
        }
    }

    private void SendPacket(in ServicePacket packet)
    {
        ByteQueue frame = BeginFrame();
        packet.WriteTo(frame, Compress);
        SendFrame(frame);
    }

    /// <summary>A packet on its way to where this end handles packets, with the call that it replies to.</summary>
    private readonly record struct Arrival(WaitingCall? Call, ServicePacket Packet);
}
