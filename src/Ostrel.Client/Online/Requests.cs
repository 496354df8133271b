using Keel;
using Orvanta.Common.Net;
using Orvanta.Common.Net.Service;
using Orvanta.Common.proto;

namespace Ostrel.Client.Online;

/// <summary>Requests that show the loading indicator, and show the player why the server refused.</summary>
public static class Requests
{
    /// <param name="done">Runs only when the server did what was asked.</param>
    /// <param name="failed">Runs after a refusal or a failed call has been shown.</param>
    /// <param name="textPrefix">Put before the reason to make the key of its text, such as "E_ResearchError_".</param>
    public static void Ask<TRequest, TReply>(
        this ServiceCall<TRequest, TReply> command,
        TRequest request,
        Action<TReply>? done = null,
        Action? failed = null,
        string textPrefix = ""
    )
        where TRequest : notnull
        where TReply : IRefusable => Ask(command.Name, request, done, failed, textPrefix);

    /// <inheritdoc cref="Ask{TRequest, TReply}"/>
    public static void Ask<TReply>(
        this ServiceCall<TReply> command,
        Action<TReply>? done = null,
        Action? failed = null,
        string textPrefix = ""
    )
        where TReply : IRefusable => Ask(command.Name, null, done, failed, textPrefix);

    /// <summary>For calls that change nothing on the server. A failure is shown to the player, unless somebody handles it.</summary>
    public static void Read<TRequest, TReply>(
        this ServiceCall<TRequest, TReply> command,
        TRequest request,
        Action<TReply> done,
        Action<Error, object?>? error = null
    )
        where TRequest : notnull => OnlineManager.ServiceConnection.RequestAsyncWithLoadIndicator(command, request, done, error);

    /// <inheritdoc cref="Read{TRequest, TReply}"/>
    public static void Read<TReply>(this ServiceCall<TReply> command, Action<TReply> done, Action<Error, object?>? error = null) =>
        OnlineManager.ServiceConnection.RequestAsyncWithLoadIndicator(command, done, error);

    /// <summary>The answer went down with the link: nobody knows whether the server has carried the call out.</summary>
    public static bool IsLost(this Error code) => code is Error.RequestTimeout or Error.ConnectFailed;

    /// <param name="reason">A text, or the key of one.</param>
    public static void ShowRefusal([NameOf("text")] string reason) => GameUtil.Alarm(reason, noCloseBg: true);

    private static void Ask<TReply>(string command, object? request, Action<TReply>? done, Action? failed, string textPrefix)
        where TReply : IRefusable
    {
        OnlineManager.ServiceConnection.RequestAsyncWithLoadIndicator<TReply>(
            command,
            request,
            Answered,
            (code, data) => Fail(data?.ToString() ?? code.ToString())
        );

        void Answered(TReply reply)
        {
            if (reply.Refusal is not { } reason)
            {
                done?.Invoke(reply);
                return;
            }
            Fail(textPrefix + reason);
            OnlineManager.ShareManager().CatchUp();
        }

        void Fail(string reason)
        {
            ShowRefusal(reason);
            failed?.Invoke();
        }
    }
}
