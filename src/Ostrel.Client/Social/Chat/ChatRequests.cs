/*
 * Sends a chat line and sorts the outcome into two callbacks: accepted for a reply without a
 * refusal, refused for everything else.
 */
using Orvanta.Common.Net.Service;
using Orvanta.Common.proto;

namespace Ostrel.Client.Social;

/// <summary>Sends lines without the loading indicator: the player goes on typing.</summary>
internal static class ChatRequests
{
    /// <param name="refused">Runs after the reason was shown.</param>
    public static void Say<TRequest>(
        this ServiceCall<TRequest, SendMessageResponse> command,
        TRequest line,
        Action<SendMessageResponse> accepted,
        Action? refused
    )
        where TRequest : notnull
    {
        OnlineManager.ServiceConnection.RequestAsync(
            command,
            line,
            reply =>
            {
                if (((IRefusable)reply).Refusal is { } reason)
                    Refuse(reason);
                else
                    accepted(reply);
            },
            (code, data) => Refuse(data?.ToString() ?? code.ToString())
        );

        // Both failures meet here: a refusal inside a reply, and a failed request, whose code is
        // the text if it brought no data.
        void Refuse(string reason)
        {
            GameUtil.Infor(reason, stay: 2);
            refused?.Invoke();
        }
    }
}
