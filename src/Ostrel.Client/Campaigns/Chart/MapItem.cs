/*
 * Shows one level of a campaign at one degree and reports clicks on it. SetData takes the state
 * from the player's progress and then derives the lock, number, name, colours and stars from that
 * state, so it has to run before anything else here is read. The chart places the item by Location
 * and moves the ring through IsSelected.
 */
using System.Numerics;
using Keel;
using Ostrel.Rules.Campaigns;

namespace Ostrel.Client.Campaigns;

/// <summary>A level on the chart.</summary>
public sealed class MapItem : Component
{
    public Button Disc = null!;
    public Label Number = null!,
        Name = null!;

    /// <summary>The rim in the colour of the state, and the ring around the selected level.</summary>
    public Sprite Passed = null!,
        Anchor = null!;
    public Node Lock = null!;
    public List<Sprite> Stars = [];

    public enum StateType
    {
        Passed = 0,
        InProgress = 1,
        Locked = 3,
    }

    public CampaignBattleNodeData_t Battle { get; private set; } = null!;

    public StateType State { get; private set; }

    public long Score { get; private set; }

    public Vector2 Location { get; private set; }

    public Color StateColor =>
        Engine.Assets.Style.Color(
            State switch
            {
                StateType.Passed => "good",
                StateType.InProgress => "accent",
                _ => "dim",
            }
        );

    public bool IsSelected
    {
        // The ring's own active flag is the store of the selection, so the two cannot disagree.
        get => Anchor.Node.Active;
        set => Anchor.Node.Active = value;
    }

    public void SetData(CampaignNodeData_t node, Degree degree, Action<MapItem> select)
    {
        // The node must have a battle at this degree, because the star loop below reads its
        // conditions. The chart leaves out nodes without one.
        CampaignProgress progress = PVEManager.Progress;
        (Battle, Score, Node.Name) = (PVEManager.Tables.Battle(node, degree)!, progress.Stars(node, degree), $"Level{node.Level}");
        Location = new Vector2(node.LocationX, node.LocationY);
        // Locked is tested first, so a closed level shows as locked whatever its record says.
        State =
            !progress.IsUnlocked(node, degree) ? StateType.Locked
            : progress.IsPassed(node, degree) ? StateType.Passed
            : StateType.InProgress;
        bool isOpen = State != StateType.Locked;
        (Number.Text, Name.Key) = ($"{node.Level}", node.Name);
        (Number.Node.Active, Lock.Active, Name.Alpha) = (isOpen, !isOpen, isOpen ? 1 : 0.6f);
        Passed.Color = Anchor.Color = StateColor;
        foreach ((int index, Sprite star) in Stars.Index())
        {
            // With two conditions, stars 0 and 1 show and star 2 stays hidden.
            star.Node.Active = isOpen && index < Battle.ConditionDatas.Count;
            CampaignLook.Light(star, progress.HasStar(Battle, index));
        }
        Disc.Clicked.Add(() =>
        {
            if (isOpen)
                select(this);
            else
                GameUtil.Infor("PVEBattleLockedTips");
        });
    }
}
