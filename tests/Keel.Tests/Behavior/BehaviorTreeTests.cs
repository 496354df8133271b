/*
 * Builds behavior trees from indented text and follows them tick by tick. The nested Drill writes
 * its entering, ticking and leaving into a shared variable named diary, and IsAlarm reads one
 * named alarm. Tick empties the diary, runs the tree once and returns what was written, so the
 * expected strings show the exact order of calls. Load stores the text as a file of the engine
 * first, the way by which the trees get their source.
 */
namespace Keel.Tests;

public sealed class BehaviorTreeTests : IDisposable
{
    private readonly Engine _engine = new();

    [Fact]
    public void An_earlier_branch_takes_over_and_the_old_action_exits_before_the_new_one_enters()
    {
        // The task is named once with its group and once without; both names lead to the same
        // class.
        BehaviorTree tree = Load("Selector\n  While\n    IsAlarm\n    Drills.Drill name=flee\n  Drill name=cruise");

        Assert.Equal("+cruise cruise", Tick(tree));
        Assert.Equal("cruise", Tick(tree));
        tree.Variable<bool>("alarm")!.Value = true;
        // The condition is asked again on each tick, although the later branch is still running.
        Assert.Equal("-cruise +flee flee", Tick(tree));
        tree.Variable<bool>("alarm")!.Value = false;
        Assert.Equal("-flee +cruise cruise", Tick(tree));
    }

    [Theory]
    [InlineData("Sequence\n  Drill name=a ends\n  Drill name=b", "+a a -a +b b | b | b")]
    [InlineData("Together\n  Drill name=a ends\n  Drill name=b", "+a a -a +b b | +a a -a b | +a a -a b")]
    [InlineData("Limit ticks=2\n  Drill name=a", "+a a | a -a | +a a")]
    [InlineData("Selector\n  Not\n    Drill name=a ends\n  Drill name=b ends", "+a a -a +b b -b | +a a -a +b b -b | +a a -a +b b -b")]
    [InlineData("While\n  IsAlarm alarm=on\n  Include Part", "+part part | part | part")]
    public void Composites_run_their_children(string text, string expected)
    {
        BehaviorTree tree = Load(text);

        // Arguments are evaluated from left to right, so these are three ticks in a row. In the
        // first case a ends at once and b starts within the same tick; the later ticks go on with
        // b and leave a alone.
        Assert.Equal(expected, string.Join(" | ", Tick(tree), Tick(tree), Tick(tree)));
    }

    [Fact]
    public void Variables_are_shared_by_name_within_one_tree_only()
    {
        BehaviorTree tree = Load("Together\n  Drill name=a\n  Drill name=b diary=@other");
        // The twin shares the source but not the values: its diary is still null after the other
        // tree has written into its own.
        var twin = new BehaviorTree(_engine.Assets.Get<BehaviorSource>("Test")!, new Node("Twin"));

        Assert.Equal("+a a", Tick(tree));
        // This variable is read directly and not through Tick, so the space that a drill writes
        // first is still there.
        Assert.Equal(" +b b", tree.Variable<string>("other")!.Value);
        Assert.Null(twin.Variable<string>("diary")!.Value);
    }

    [Theory]
    [InlineData("Selector\n  Dril", ":2: there is no task 'Dril'")]
    [InlineData("Wrong.Drill", ":1: there is no task 'Wrong.Drill'")]
    [InlineData("Drill nam=a", ":1: Drill has no field 'nam'")]
    [InlineData("Limit ticks=many\n  Drill", ":1: 'many' is no number")]
    [InlineData("Not\n  Drill\n  Drill", ":1: Not takes exactly one task")]
    [InlineData("Drill layers=Default,Lava", ":1: there is no layer 'Lava'")]
    [InlineData("While\n  IsAlarm\n  Drill diary=@alarm", ":3: the variable 'alarm' holds a Boolean")]
    [InlineData("While\n  Include Test", ":2: 'Test' includes itself")]
    public void The_content_check_reports_file_and_line(string text, string expected)
    {
        _engine.Assets.Files.AddText("Test.behavior", text).AddText("layers.txt", "Default");

        // Exactly one problem may be reported, so a mistake must not cause further messages.
        Assert.StartsWith("Test.behavior" + expected, Assert.Single(ContentCheck.Run(_engine.Assets)).ToString());
    }

    public void Dispose() => _engine.Dispose();

    private static string Tick(BehaviorTree tree)
    {
        Shared<string> diary = tree.Variable<string>("diary")!;
        diary.Value = "";
        tree.Tick();
        return diary.Value.Trim();
    }

    private BehaviorTree Load(string text)
    {
        _engine.Assets.Files.AddText("Test.behavior", text).AddText("Part.behavior", "Drill name=part");
        return new BehaviorTree(_engine.Assets.Get<BehaviorSource>("Test")!, new Node("Robot"));
    }

    public sealed class IsAlarm : ConditionTask
    {
        public Shared<bool> Alarm = new();

        protected override bool Holds() => Alarm.Value;
    }

    [TaskGroup("Drills")]
    public sealed class Drill : ActionTask
    {
        public Shared<string> Diary = new();
        public string Name = "";
        public bool Ends;

        /// <summary>
        /// The attribute has the content check compare the names with layers.txt, which is how Lava
        /// is found out.
        /// </summary>
        [LayerNames]
        public string[] Layers = [];

        protected override void OnEnter() => Diary.Value += " +" + Name;

        protected override BehaviorStatus OnTick()
        {
            Diary.Value += " " + Name;
            return Ends ? BehaviorStatus.Success : BehaviorStatus.Running;
        }

        protected override void OnExit() => Diary.Value += " -" + Name;
    }
}
