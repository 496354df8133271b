/*
 * Spawns nodes from indented template files and checks what the text has set on them. The nested
 * Gauge offers a member for many kinds of setting, and Listener has the methods that signals are
 * tied to by name. Problems in a template are logged and not thrown, so the tests read the log to
 * tell success from failure. Files are kept in the engine's memory, and each test starts with an
 * engine and a log of its own.
 */
using System.Numerics;

namespace Keel.Tests.Content;

public sealed class TemplateTests : IDisposable
{
    private readonly Engine _engine = new();
    private readonly List<string> _log = [];

    public TemplateTests() => _engine.Log.Write = (_, text) => _log.Add(text);

    public void Dispose() => _engine.Dispose();

    public enum Mood
    {
        Calm,
        Stormy,
    }

    /// <summary>
    /// Fields and properties are both set by name, without regard to case: count reaches Count and
    /// title reaches Title.
    /// </summary>
    public sealed class Gauge : Component
    {
        public int Count;
        public Color Tint;
        public Mood Mood;
        public Vector3[] Points = [];
        public Node? Target;
        public Gauge? Other;
        public List<Gauge> Others = [];
        public Template? Row;

        /// <summary>
        /// The value must be a known name of the kind "text"; a failing test below makes all of
        /// them unknown.
        /// </summary>
        [NameOf("text")]
        public string? Key;

        public string Title { get; set; } = "unset";

        public bool Wraps { get; set; }

        public Signal Clicked { get; } = new();

        public Signal<int> Counted { get; } = new();
    }

    /// <summary>
    /// The methods are private and are still found by the names given in a template.
    /// </summary>
    public sealed class Listener : Component
    {
        public List<string> Heard = [];

        private void OnOk() => Heard.Add("ok");

        private void OnCount(int count) => Heard.Add($"count {count}");
    }

    private void Add(string path, string text) => _engine.Assets.Files.AddText(path, text);

    private Node Spawn(string path) => _engine.Assets.Template(path)!.Spawn();

    [Fact]
    public void A_template_sets_poses_fields_references_and_signals()
    {
        // A layer's number is its place in this list from 0, so sea becomes 2.
        Add("layers.txt", "Default\nSky\nSea\n");
        Add("style.txt", "accent = #FF0000 // warm\nbutton = $accent");
        Add(
            "screens/Login.tree",
            """
            // A screen
            Login Listener at=1,2
              "Big Title" Gauge title="Say \"hi\"" tint=$button wraps points=1,2,3;4,5,6
                : mood=stormy count=-3
              Ok off layer=sea tag=x : Gauge target="Big Title" other="Big Title" others="Big Title",. clicked=OnOk
                : TweenScale to=2 duration=0.5
              Row template : Gauge counted=OnCount
              List Gauge row=Row
            """
        );
        // The folder may be left out and the case may differ: login finds screens/Login.tree.
        Node login = Spawn("login");
        Assert.Empty(_log);
        Assert.Equal(("Login(Clone)", new Vector3(1, 2, 0)), (login.Name, login.LocalPosition));
        // The row is missing here because a node marked as a template is kept for later and not
        // spawned with the rest.
        Assert.Equal(["Big Title", "Ok", "List"], login.Children.Select(c => c.Name));

        Gauge title = login.Children[0].Need<Gauge>();
        Assert.Equal(
            ("Say \"hi\"", new Color(1, 0, 0), true, Mood.Stormy, -3),
            (title.Title, title.Tint, title.Wraps, title.Mood, title.Count)
        );
        Assert.Equal([new Vector3(1, 2, 3), new Vector3(4, 5, 6)], title.Points);

        Gauge ok = login.Children[1].Need<Gauge>();
        Assert.Equal((false, 2, "x"), (ok.Node.Active, ok.Node.Layer, ok.Node.Tag));
        // The same name gives the node itself or its Gauge, depending on the type of the field.
        Assert.Equal((title.Node, title), (ok.Target, ok.Other));
        // A dot stands for the node that the setting is written on.
        Assert.Equal([title, ok], ok.Others);
        Assert.Equal(new Vector3(2), ok.Node.Need<TweenScale>().To);
        ok.Clicked.Raise();

        // The row is spawned under login, where its signal finds OnCount on the Listener above it.
        Node row = login.Children[2].Need<Gauge>().Row!.Spawn(login);
        row.Need<Gauge>().Counted.Raise(7);
        Assert.Equal(["ok", "count 7"], login.Need<Listener>().Heard);
    }

    [Fact]
    public void A_copy_of_a_template_takes_parameters_changes_and_children()
    {
        // After with, text has no default and must be given, label falls back to plain, and
        // clicked may stay empty.
        Add(
            "blocks/Button.tree",
            """
            with text label=plain clicked=
            Button Gauge title={text} clicked={clicked}
              Face Gauge title="<{label}>" other=Button
              Inside slot
            """
        );
        // A line that begins with ./ changes a node the copy already has, while Extra is a new
        // child and goes into the slot. Card/Last is named before it appears, so references have
        // to be resolved once all nodes exist.
        Add(
            "screens/Card.tree",
            """
            with what=card
            Card Listener
              Ok Button text="All right" clicked=OnOk count=5 at=0,9
                ./Face count=6 : Gauge mood=stormy : Listener
                Extra Gauge other=Card/Last
              - Button text={what} label={what}
              Last Gauge
            """
        );
        Node card = Spawn("screens/card");
        Assert.Empty(_log);
        Node ok = card.Child("Ok")!;
        Assert.Equal(("All right", 5, 9f), (ok.Need<Gauge>().Title, ok.Need<Gauge>().Count, ok.LocalPosition.Y));
        Gauge face = ok.Child("Face")!.Need<Gauge>();
        Assert.Equal(("<plain>", 6, Mood.Stormy, ok.Need<Gauge>()), (face.Title, face.Count, face.Mood, face.Other));
        // The second mention of Gauge changes the one that is there, and Listener is added, which
        // makes two components.
        Assert.Equal(2, face.Node.Components.Count);
        Assert.Equal(card.Child("Last")!.Need<Gauge>(), ok.Child("Inside/Extra")!.Need<Gauge>().Other);
        // The copy is written with a dash for a name and is called Button after its template. The
        // parameter what passes through label into the title of the face.
        Assert.Equal("<card>", card.Child("Button/Face")!.Need<Gauge>().Title);
        ok.Need<Gauge>().Clicked.Raise();
        Assert.Equal(["ok"], card.Need<Listener>().Heard);
    }

    [Theory]
    [InlineData("A\n  B Gaug", "x.tree:2: there is no template or component class 'Gaug'")]
    [InlineData("A Gauge size=3", "x.tree:1: Gauge has no setting 'size'")]
    [InlineData("A size=3", "x.tree:1: the plain node A has no setting 'size'")]
    [InlineData("A Gauge count=3.5", "x.tree:1: Count: '3.5' is no number of that kind")]
    [InlineData("A Gauge mood=angry", "x.tree:1: Mood: 'angry' is no Mood (Calm, Stormy)")]
    [InlineData("A Gauge tint=$nope", "x.tree:1: the style sheet has no 'nope'")]
    [InlineData("A Gauge\n  : target=B/C", "x.tree:2: Target: there is no node 'B/C' near here")]
    [InlineData("A\n  B\n  C Gauge other=B", "x.tree:3: Other: 'B' has no Gauge")]
    [InlineData("A Gauge row=Nope", "x.tree:1: Row: there is no Template 'Nope'")]
    [InlineData("A Gauge key=nope", "x.tree:1: Key: there is no text 'nope'")]
    [InlineData("A Gauge clicked=OnNope", "x.tree:1: Clicked: no component at or above A has a method 'OnNope'")]
    [InlineData("A Gauge title={nope}", "x.tree:1: 'nope' is not among the names after 'with'")]
    [InlineData("A Gauge title=\"open", "x.tree:1: a quote is not closed")]
    [InlineData("A\n\tB", "x.tree:2: indent with spaces, not with tabs")]
    [InlineData("A\nB", "x.tree:2: a template has one top node")]
    [InlineData("A\n  B Needy", "x.tree:2: Needy needs text=")]
    [InlineData("A\n  B Needy text=x\n    ./Face off", "x.tree:3: there is no node 'Face' in B")]
    [InlineData("A\n  B Loop", "other.tree:1: loop contains itself")]
    public void What_is_wrong_is_said_with_file_and_line_and_the_rest_works(string text, string problem)
    {
        // No text key counts as known, which the case key=nope relies on.
        _engine.Assets.KnownNames["text"] = _ => false;
        Add("needy.tree", "with text\nNeedy Gauge title={text}");
        // Loop and Other contain each other, so the circle is noticed in other.tree, not in the
        // file that was asked for.
        Add("loop.tree", "Loop\n  Again other");
        Add("other.tree", "Other Loop");
        Add("x.tree", text);
        // A faulty template must still give a node, so one mistake does not take the whole screen
        // away.
        Assert.NotNull(_engine.Assets.Template("x")?.Spawn());
        Assert.Contains(problem, _log);
    }

    [Fact]
    public void Paths_may_be_short_while_one_file_fits()
    {
        Add("a/Row.tree", "Row");
        Add("b/Row.tree", "Row\n  Here");
        Add("b/List.tree", "List\n  First row");
        // Two files are called Row, but List finds the one in its own folder, the one that has a
        // child Here.
        Assert.Equal("Here", Spawn("list").Children[0].Children[0].Name);
        Assert.NotNull(_engine.Assets.Template("A/row"));
        // Asked for without a folder, the name fits two files and gives null.
        Assert.Null(_engine.Assets.Template("row"));
        Assert.Null(_engine.Assets.Template("nothing"));
        Assert.Null(_engine.Assets.Template("nothing"));
        // One message is for the ambiguous row and one for nothing, which is not reported again
        // when it is asked for a second time.
        Assert.Equal(2, _log.Count);
    }

    [Fact]
    public void Unloading_keeps_what_is_used_and_takes_up_updated_files()
    {
        _engine.Assets.AddMaker(path => new Mesh { Name = path });
        Add("row.tree", "Row MeshView mesh=used");
        Node row = Spawn("row");
        WeakReference unused = Load("unused");
        // Paths ignore case, so this replaces row.tree and does not add a second file.
        Add("ROW.tree", "Row\n  New");
        _engine.Assets.UnloadUnused();
        Assert.False(unused.IsAlive);
        // The spawned row still holds this mesh, so unloading must leave it in place; a new one
        // would fail the comparison.
        Assert.Same(row.Need<MeshView>().Mesh, _engine.Assets.Get<Mesh>("used"));
        Assert.NotNull(Spawn("row").Child("New"));
    }

    /// <summary>Leaves no variable behind that would keep the mesh.</summary>
    private WeakReference Load(string mesh) => new(_engine.Assets.Get<Mesh>(mesh));
}
