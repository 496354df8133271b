namespace Orvanta.Common.Net;

/// <summary>Why a service call failed. The code travels as one byte, so every value is below 256.</summary>
public enum Error
{
    None = 0,

    /// <summary>The game server could not be reached, or a waiting call found no connection.</summary>
    ConnectFailed = 1,

    /// <summary>A frame announced a length that no frame may have, or a request held a text or list that is too long.</summary>
    PacketLengthExceeded = 16,

    /// <summary>A frame held no readable packet.</summary>
    PacketReadFailed = 17,

    /// <summary>No reply came within the command's time-out.</summary>
    RequestTimeout = 32,

    /// <summary>Serving the request failed.</summary>
    RuntimeException = 128,

    /// <summary>Nothing at the other end handles the command.</summary>
    NotImplemented = 129,

    /// <summary>An HTTP request of the login failed.</summary>
    HttpRequestFailed = 130,

    /// <summary>The service connection could not be started.</summary>
    RequestFailed = 131,

    /// <summary>The login was refused, or the command needs one.</summary>
    LoginFailed = 132,
}
