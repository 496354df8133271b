/*
 * Offers regular, ladder and ranking matches outside the hub. The scene makes a card for each of
 * them that the catalogue holds and keeps one expanded, remembering which in the preferences.
 * PVPBattleModeItem fills its card, decides whether it is open and wires the buttons: a click
 * expands the card through the scene, the others queue, form a team or show the rules.
 */
using Keel;
using Ostrel.Client.Battle;

namespace Ostrel.Client.Modes;

/// <summary>A scene of its own with a card for each mode of matches. It queues through the queue screen, as the hub does.</summary>
public sealed class PVPBattleModeSelectScene : Component
{
    private List<Node> _cards = [];

    public Node Grid = null!;
    public Template ModeItemProto = null!;

    private static string ExpandedKey => OwnPreferences.Key("PVPMode");

    public void Expand(Node card)
    {
        // Stores the position in the row, not the mode, so the order of the catalogue decides
        // which card the number means later.
        Engine.Preferences.Set(ExpandedKey, _cards.IndexOf(card));
        foreach (Node other in _cards)
            other.Need<ModeCard>().SetWide(other == card);
    }

    protected override void OnStarted()
    {
        LoadingScreen.Instance.Hide();
        // Must be filled before Expand, which looks for the card in this list.
        _cards = Grid.FillRows(
            ModeItemProto,
            ModeManager.Instance.ModeInfoDic.Keys.Where(static mode =>
                mode is BattleModes.Regular or BattleModes.Ladder or BattleModes.Ranking
            ),
            static (card, mode) => card.Need<PVPBattleModeItem>().SetData(mode)
        );
        // A stored number beyond the row falls back to the first card; with no cards nothing is
        // expanded.
        if ((_cards.ElementAtOrDefault(Engine.Preferences.GetInt(ExpandedKey)) ?? _cards.FirstOrDefault()) is { } expanded)
            Expand(expanded);
    }

    private void OnBackClicked() => GameManager.ShareManager().ReturnToPort();
}

/// <summary>One card of <see cref="PVPBattleModeSelectScene"/>.</summary>
public sealed class PVPBattleModeItem : Component
{
    /// <summary>So many regular battles open the ladder and teams here.</summary>
    private const long BattlesToUnlock = 5;

    /// <summary>
    /// Call once for a card: each call adds its handlers to the buttons again.
    /// </summary>
    public void SetData(string keyname)
    {
        Node.Name = keyname;
        // With 4 regular battles the ladder is locked and the regular card has no team button; the
        // 5th brings both. Ranking falls to the last arm and stays closed at any count.
        bool isSeasoned = UserData.Instance.GetItem("regular_battle") >= BattlesToUnlock;
        (string text, bool isOpen) = keyname switch
        {
            BattleModes.Regular => (Localized.Text("PVP_regular"), true),
            BattleModes.Ladder when isSeasoned => (Localized.Text("PVP_ladder"), true),
            BattleModes.Ladder => (Localized.Text("ModeUnlockLevelDesc", BattlesToUnlock), false),
            _ => (Localized.Text("PVP_Please"), false),
        };
        ModeCard card = Node.Need<ModeCard>();
        card.Show(keyname);
        card.Describe(text, isLocked: !isOpen);
        (card.Battle.Node.Active, card.Team.Node.Active) = (isOpen, isOpen && isSeasoned);
        // The scene is looked up at the click, when the card is already in its grid.
        card.Clicked.Add(() => Node.GetAbove<PVPBattleModeSelectScene>()!.Expand(Node));
        card.Battle.Clicked.Add(() => Queue(keyname));
        card.Team.Clicked.Add(() => TeamManager.JumpTeamBattle(keyname));
        card.Help.Clicked.Add(() => ModeDeatailView.Open(keyname));
    }

    private static void Queue(string mode)
    {
        // The value is there because the scene makes cards only for three modes that QueueOf
        // knows. It is set before the scene loads, in the same order as in BattleEntry.
        PVPBattleController.PVPMode = BattleModes.QueueOf(mode)!.Value;
        SceneLoader.LoadScene(BattleEntry.QueueScene);
    }
}
