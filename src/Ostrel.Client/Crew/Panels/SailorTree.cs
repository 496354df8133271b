/*
 * Lays out the job tree once, in OnStarted, by recursion from a hidden root. Leaves measures how
 * wide a branch is, and DrawSuccessors shares the parent's width among the successors, places each
 * job and descends. The successor ids must not form a circle, or both recursions would not end.
 * Lines are drawn to a separate node from the jobs.
 */
using System.Numerics;
using Keel;
using Orvanta.Common.Battle;
using Orvanta.Common.proto;

namespace Ostrel.Client.Crew;

/// <summary>All jobs as a tree, with the level at which each can be taken.</summary>
public sealed class SailorTree : Component
{
    /// <summary>The hidden job whose successors begin the departments.</summary>
    private const int firstSailorId = 0;

    private const float itemWidth = 268,
        itemHeight = 290,
        LineWidth = 4;

    /// <summary>
    /// Read while the jobs are drawn, so it must be set before OnStarted runs. The 0 for no sailor
    /// is the hidden root's id, and the root is not drawn.
    /// </summary>
    private int _marked;

    public Node Jobs = null!,
        Lines = null!;
    public Template Job = null!,
        Line = null!;

    /// <param name="sailor">His job is marked.</param>
    public static void Show(PlayerSailor? sailor) => UiRoot.Open<SailorTree>("SailorTree")?._marked = sailor?.SailorTitleId ?? 0;

    protected override void OnStarted()
    {
        SailorTemplate root = SailorManager.Rules.Templates[firstSailorId];
        // Starts half the total width to the left, which centres the tree on 0: with 6 leaves it
        // begins at -804.
        DrawSuccessors(root, SailorManager.Careers.WakeLevel, -Leaves(root) * itemWidth / 2, tier: 0);
    }

    private static IEnumerable<SailorTemplate> Successors(SailorTemplate job) =>
        job.TransferSailorIds.Select(id => SailorManager.Rules.Templates[id]);

    /// <summary>
    /// A job without successors counts as 1 so that it still gets a column; otherwise its
    /// successors' leaves are added up.
    /// </summary>
    private static int Leaves(SailorTemplate job) => Math.Max(1, Successors(job).Sum(Leaves));

    /// <summary>Each job stands above the middle of all that follow from it.</summary>
    private void DrawSuccessors(SailorTemplate parent, int level, float left, int tier)
    {
        // The parent's own position, worked out again from its span: one tier higher, in the
        // middle.
        var above = new Vector2(left + (Leaves(parent) * itemWidth / 2), (1 - tier) * itemHeight);
        foreach (SailorTemplate job in Successors(parent))
        {
            // If left is -536 and the job has 2 leaves, it is 536 wide and stands at -268; the
            // next one begins at 0.
            float width = Leaves(job) * itemWidth;
            var at = new Vector2(left + (width / 2), -tier * itemHeight);
            // The first tier has no lines, since its parent is not shown.
            if (tier > 0)
                Connect(above, at);
            DrawJob(job, level, at);
            // Left still marks this job's own span here, and is moved on only afterwards. The
            // successors are taken at this job's TransferLevel.
            DrawSuccessors(job, job.TransferLevel, left, tier + 1);
            left += width;
        }
    }

    private void DrawJob(SailorTemplate job, int level, Vector2 at)
    {
        Node node = Job.Spawn(Jobs);
        node.LocalPosition = new Vector3(at, 0);
        node.Part<Sprite>("Icon").Name = job.Icoin;
        node.Part<Label>("Name").Text = job.Name();
        node.Part<Label>("Level").Text = Localized.Text("SailorTreeLevelTips", level);
        node.Child("Selected")!.Active = job.Id == _marked;
        node.Need<HoverTip>().Tell = () => TipsManmager.ShowSailorContentTips(job.Describe(level), node.Need<Widget>());
    }

    private void Connect(Vector2 start, Vector2 to)
    {
        // The line bends halfway between the tiers: from (0, 0) to (268, -290) it goes down to
        // -145, across, and down again.
        float middle = (start.Y + to.Y) / 2;
        DrawLine(start, start with { Y = middle });
        DrawLine(start with { Y = middle }, to with { Y = middle });
        DrawLine(to with { Y = middle }, to);
    }

    private void DrawLine(Vector2 start, Vector2 to)
    {
        Node line = Line.Spawn(Lines);
        line.LocalPosition = new Vector3((start + to) / 2, 0);
        // The line width is added to both sides, so a level line of 268 becomes 272 by 4 and
        // overlaps the upright ones at the corners. Abs allows either direction.
        line.Need<Widget>().Size = Vector2.Abs(to - start) + new Vector2(LineWidth);
    }
}
