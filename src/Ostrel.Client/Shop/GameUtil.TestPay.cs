using System.Text.Json.Nodes;
using Keel;

namespace Ostrel.Client;

/// <remarks>This part stands in for a store.</remarks>
public static partial class GameUtil
{
    /// <summary>Reports an order as paid. Only a server that takes play money believes it, and checks order, owner and price.</summary>
    public static void OVTestPay(JsonObject json)
    {
        string order = $"{json["cpOrderId"]}",
            name = $"{json["goodName"]}",
            price = $"{json["amount"]}";
        (string Name, string Value)[] notice =
        [
            ("orderid", order),
            ("goodid", $"{json["goodId"]}"),
            ("goodname", name),
            ("serverid", AccountState.Current.ServerId),
            ("userid", $"{UserData.Instance.Info?.Id}"),
            ("paytime", $"{Util.Now():yyyy-MM-dd HH:mm:ss}"),
            ("pt", "10000"),
            ("currency", "RMB"),
            ("unit", "100"),
            ("status", "1"),
            ("payId", order),
            ("flowid", order),
            ("payrealprice", price),
        ];
        string query = string.Join('&', notice.Select(field => $"{field.Name}={Uri.EscapeDataString(field.Value)}"));

        LoadingScreen.Instance.Show(LoadingType.Indicator);
        HTTP.RestGetAsync(
            reply =>
            {
                LoadingScreen.Instance.Hide();
                bool isPaid = reply.Data?["errcode"]?.ToString() == "0";
                Alarm($"DEBUG BUY {(isPaid ? "SUCCEED" : "FAILED")}\n{name} price:{price}\norderid:{order}\n", noCloseBg: true);
            },
            $"{Engine.Current.Preferences.GetText("payCallBackUrl")}ovtest/notice?{query}",
            null,
            null,
            "GET"
        );
    }
}
