using Orvanta.Common.proto;

namespace Ostrel.Client.Tutorials;

/// <remarks>What the player has behind him: one bit for each save point, in his item "newbie_step".</remarks>
public sealed partial class GameGuideManager
{
    private const string Progress = "newbie_step";

    private static readonly FromTables<Dictionary<string, SavePoint>> s_points = new(() =>
        GameTables.Rows("SelectSavePoints").Select(SavePoint.Read).ToDictionary(point => point.keyName)
    );

    /// <summary>Named as in the table of what each rank opens.</summary>
    public enum RankUnlockKeyName
    {
        Sailor = 0,
        Pve = 1,
        Expedition = 2,
        Simulation = 3,
        Ranking = 4,
        Standard = 5,
        fleet_race = 6,
        sprint = 7,
    }

    /// <summary>By key name.</summary>
    public static IReadOnlyDictionary<string, SavePoint> SavePoints => s_points.Value;

    /// <summary>The rank at which a feature opens; 0 for one that the tables lack.</summary>
    public static long GetDicUnlockLevelByKeyName(RankUnlockKeyName kind) =>
        GameDataManager.ShareManager.GetFeatureUnlockRank(kind.ToString());

    public static bool IsSavePointFinish(int order) => (UserData.Instance.GetItem(Progress) & Bit(order)) == Bit(order);

    /// <summary>False, with an error in the log, for a key that the tables lack.</summary>
    public static bool IsSavePointFinish(string keyName) => Find(keyName) is { } point && IsSavePointFinish(point.order);

    /// <summary>The save point's place in the player's item; none for 0.</summary>
    public static long Bit(int order) => order > 0 ? 1L << (order - 1) : 0;

    /// <param name="callback">Runs when the server knows it, at once if it did. Not after a failure, which is only logged.</param>
    public static void FinishSavePoint(int order, Action? callback = null, Action? failed = null)
    {
        if (IsSavePointFinish(order))
        {
            callback?.Invoke();
            return;
        }
        OnlineManager.ServiceConnection.RequestAsync(
            Commands.System.DoNewbieStep,
            new DoNewbieStepRequest { Step = order },
            _ =>
            {
                Mark(order);
                callback?.Invoke();
            },
            (code, data) =>
            {
                Log.Default.ErrorFormat("error {0}: {1}", code, data);
                failed?.Invoke();
            }
        );
    }

    public static void FinishSavePoint(string keyName, Action? callback = null)
    {
        if (Find(keyName) is { } point)
            FinishSavePoint(point.order, callback);
    }

    /// <summary>A match begins: whatever guide led the player here has done its work.</summary>
    public static void CheckRegularSavePoint()
    {
        FinishSavePoint("FirstPracticeMode");
        if (UserData.Instance.BattlesFought > 0)
            FinishSavePoint("LinkSecondBattle");
    }

    /// <summary>The server has taken the step, so the player's item has it too.</summary>
    internal static void Mark(int order) => UserData.Instance.SetItem(Progress, UserData.Instance.GetItem(Progress) | Bit(order), 0, "");

    private static SavePoint? Find(string keyName)
    {
        if (SavePoints.TryGetValue(keyName, out SavePoint? point))
            return point;
        Log.Default.Error($"Save Points Not Key Name {keyName} !");
        return null;
    }
}

/// <param name="order">Its bit, counted from 1.</param>
public sealed record SavePoint(int order, string keyName, string Name)
{
    internal static SavePoint Read(IRow row) => new((int)row.GetInt("order"), row.GetString("keyName")!, row.GetString("name") ?? "");
}
