using Keel;

namespace Ostrel.Client.Ships;

/// <summary>A player's record. Of another player only the summary is shown.</summary>
public sealed class ArchivesSceneControl : Component
{
    /// <summary>Topic: the player's ladder record was deleted.</summary>
    public const string ResetBattleData = "ResetBattleData";

    private static readonly LoginValue<long> s_id = new();

    /// <summary>Whose archives were shown last, and which page of them.</summary>
    private static readonly LoginValue<(long Player, int Kind)> s_shown = new();

    public TabRow Kinds = null!;

    /// <summary>Lies below the tabs.</summary>
    public Widget Pages = null!;
    public SummaryPanel Summary = null!;

    public enum ArchievesKind
    {
        Summary,
        Ranking,
        Ladder,
        BattleShip,
    }

    /// <summary>Whose archives open next; 0, as after each opening, is the player's own.</summary>
    public static long id
    {
        get => s_id.Value;
        set => s_id.Value = value;
    }

    /// <summary>0 while no season runs.</summary>
    internal static long SeasonId => Math.Max(UserData.Instance.SeasonInfo?.Season?.SeasonId ?? 0, 0);

    public static void Open(long playerId)
    {
        id = playerId;
        MainUISwitchContrller.Instance.ChangeMenu(MainUIMenu.Archives);
    }

    public void HideTopContainer()
    {
        Kinds.Node.Active = false;
        Pages.Top = Pages.Bottom;
    }

    protected override void OnStarted()
    {
        long own = UserData.Instance.Info!.Id;
        if (!MainUISwitchContrller.Instance.HasComeBack)
            s_shown.Value = (id == 0 ? own : id, 0);
        id = 0;
        (long shown, Kinds.Current) = s_shown.Value;
        Kinds.Changed.Add(kind => s_shown.Value = (shown, kind));
        Kinds.Node.Child(nameof(ArchievesKind.Ranking))!.Active = SeasonId != 0;
        if (shown != own)
            HideTopContainer();
        Summary.SetDate(shown);
    }
}
