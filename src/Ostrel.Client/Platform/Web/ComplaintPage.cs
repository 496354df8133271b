using System.Runtime.InteropServices;
using System.Text;
using static System.Web.HttpUtility;

namespace Ostrel.Client.Platform;

/// <summary>The web page on which players complain. Its address says who comes, and from what machine.</summary>
public static class ComplaintPage
{
    public static bool IsThere => GameSettings.Current.Complaints.Length > 0;

    public static string GetComplaintLink()
    {
        UserData player = UserData.Instance;
        string who = string.Join(
            "||",
            $"gamekey={GameSettings.Current.ComplaintsGame}",
            $"uid={player.Info?.Id}",
            $"name={UrlEncode(player.Info?.Name)}",
            $"device={UrlEncode(RuntimeInformation.RuntimeIdentifier)}",
            $"os={RuntimeInformation.OSDescription}",
            $"version={GameConstants.Channel}{BuildVersion.Text}",
            $"account={UrlEncode(player.GetAccount())}"
        );
        string code = Convert.ToBase64String(Encoding.UTF8.GetBytes(who));
        return $"{GameSettings.Current.Complaints.TrimEnd('/')}/center/index.html?code={Uri.EscapeDataString(code)}";
    }
}
