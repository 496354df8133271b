/*
 * Builds the JSON body that LoginManager posts for a token. Body puts in the accounts it is given
 * and adds the protocol version and a description of the machine, drawn from the runtime, the
 * window, the channel and the stored device id.
 */
using System.Runtime.InteropServices;
using System.Text.Json.Nodes;
using Keel;

namespace Ostrel.Client.App;

/// <summary>What a login sends to the account service: who logs in, and on what machine.</summary>
internal static class LoginRequest
{
    public static JsonObject Body(LoginManager.Account? main, LoginManager.Account? udid, JsonObject? authentication)
    {
        var body = new JsonObject();
        // An absent account leaves its key out altogether, rather than sending null.
        if (main is not null)
            body["main-account"] = Describe(main);
        if (udid is not null)
            body["udid-account"] = Describe(udid);
        // A JSON node can have only one parent, so adding the caller's own object would throw if
        // it already sat in another body. The copy lets it be used for a further login.
        if (authentication is not null)
            body["authentication"] = authentication.DeepClone();
        body["version"] = GameConstants.ProtocolVersion;
        body["device"] = DescribeDevice(RuntimeInformation.OSDescription);
        body["detail"] = "";
        body["machine"] = Environment.MachineName;
        return body;
    }

    private static JsonObject Describe(LoginManager.Account account) =>
        new()
        {
            ["domain"] = account.Domain,
            ["name"] = account.Name,
            ["source"] = account.Source,
        };

    private static JsonObject DescribeDevice(string system)
    {
        System.Numerics.Vector2 window = Engine.Current.Ui.WindowSize;
        // For example, a system text starting with "Linux " gives "Linux" as "os", and a window of
        // 1280 by 720 gives "1280x720".
        return new JsonObject
        {
            ["os-version"] = system,
            ["mac"] = "null",
            ["age"] = LoginManager.age,
            ["OpenUDID"] = "null",
            ["os"] = system.Split(' ')[0],
            ["model"] = RuntimeInformation.ProcessArchitecture.ToString(),
            ["screen"] = $"{window.X:0}x{window.Y:0}",
            ["udid"] = DeviceLogin.GetUUID(),
            ["serial-number"] = ChannelManager.GetChanelInfo("IMEI"),
            ["channelId"] = ChannelManager.GetChanelInfo("ChannelId"),
        };
    }
}
