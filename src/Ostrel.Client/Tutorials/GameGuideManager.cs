using Keel;

namespace Ostrel.Client.Tutorials;

/// <summary>The guides that lead players through the screens, and how far a player has come with them.</summary>
public static class GameGuideManager
{
    /// <summary>The node above all screens on which the guides draw.</summary>
    public const string Root = GuideLayer.Root;

    private static readonly FromTables<Dictionary<string, SavePoint>> Points = new(() =>
        GameTables.Rows("SelectSavePoints").Select(SavePoint.Read).ToDictionary(point => point.keyName)
    );

    /// <summary>Named as in the table of what each rank opens.</summary>
    public enum RankUnlockKeyName
    {
        Pve = 1,
        Expedition = 2,
        Ranking = 4,
        Standard = 5,
        fleet_race = 6,
    }

    /// <summary>The step that is on the screen, or none.</summary>
    public static Node? CurrentStepPrefab
    {
        get => GuideLayer.Step;
        set => GuideLayer.Step = value;
    }

    public static bool IsInGuide => GuideLayer.IsShown;

    /// <summary>What the server remembers of the guides, by key name.</summary>
    public static IReadOnlyDictionary<string, SavePoint> SavePoints => Points.Value;

    /// <summary>The rank at which a feature opens; 0 for one that the tables lack.</summary>
    public static long GetDicUnlockLevelByKeyName(RankUnlockKeyName kind) =>
        GameDataManager.ShareManager.GetFeatureUnlockRank(kind.ToString());

    public static bool IsSavePointFinish(int order) => (UserData.Instance.GetItem("newbie_step") & Bit(order)) != 0;

    /// <summary>The save point's place in the player's item "newbie_step"; none for 0.</summary>
    public static long Bit(int order) => order > 0 ? 1L << (order - 1) : 0;
}

/// <param name="order">Its bit, counted from 1.</param>
public sealed record SavePoint(int order, string keyName, string Name)
{
    internal static SavePoint Read(IRow row) => new((int)row.GetInt("order"), row.GetString("keyName")!, row.GetString("name") ?? "");
}
