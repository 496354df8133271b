/*
 * Turns parsed tree files into the NodePlan trees from which Template makes its nodes. BindFile
 * opens a Scope for one use of a file, and BindLine walks the lines from the top down; where a
 * line names another template, BindCopy leads back into BindFile with the current scope as the
 * outer one. Settings of the node itself take effect at once. Values for component members wait in
 * the Pending list of the scope whose file wrote them, and ReadPending reads them when that file's
 * nodes are bound. Problems go into the list handed in, and binding carries on with the next
 * setting or line.
 */
using System.Numerics;

namespace Keel;

/// <summary>
/// Binds tree files to classes, fields, other templates and assets. What is wrong is reported and left out; the rest
/// still works.
/// </summary>
internal sealed class TemplateBinder(Assets assets, List<ContentProblem> problems)
{
    private readonly ValueReader _values = new(assets);

    /// <summary>What is written in one file, for one use of it.</summary>
    private sealed class Scope(TreeFile file, Scope? outer, Dictionary<string, Argument> arguments)
    {
        public TreeFile File { get; } = file;

        /// <summary>
        /// The scope of the file that uses this one, null at the outermost. BindCopy follows this
        /// chain to find a template that contains itself.
        /// </summary>
        public Scope? Outer { get; } = outer;

        /// <summary>
        /// Texts given by the line that uses the file, already expanded in the outer scope. A
        /// setting that expanded to nothing has no entry, so the parameter's default applies.
        /// </summary>
        public Dictionary<string, Argument> Arguments { get; } = arguments;

        /// <summary>
        /// The node marked with 'slot', the last one if there are several. It reaches the top
        /// node's plan only when the file is bound, so the mark does not redirect the file's own
        /// lines, only children that a user of the file adds.
        /// </summary>
        public NodePlan? Slot { get; set; }

        /// <summary>Values that can only be read when all nodes of this file are there.</summary>
        public List<ValuePlan> Pending { get; } = [];
    }

    /// <summary>A value as written, by whom and where: paths in it mean nodes of the file that wrote them.</summary>
    private readonly record struct Argument(string Text, Place Place, Scope? Owner);

    /// <summary>Binds a template, which has one top node.</summary>
    public NodePlan? BindTemplate(TreeFile file) => BindFile(file, null, []);

    /// <summary>Binds a scene's top nodes one by one, as children of a plan that is no node itself.</summary>
    public IEnumerable<NodePlan> BindScene(TreeFile file, NodePlan all)
    {
        // This runs lazily: component values are read only after the last root, so the caller has
        // to enumerate to the end before the plan is complete.
        var scope = new Scope(file, null, []);
        foreach (TreeLine line in file.Roots)
            if (BindLine(line, scope, all) is { } root)
                yield return root;
        ReadPending(scope, all);
    }

    /// <summary>
    /// Binds one use of a file and returns its top node, not yet attached to a parent. With several
    /// top nodes the second one's line is reported and the first is still bound; with none the
    /// result is null.
    /// </summary>
    private NodePlan? BindFile(TreeFile file, Scope? outer, Dictionary<string, Argument> arguments)
    {
        if (file.Roots.Count != 1)
        {
            var place = new Place(file.Source.Path, file.Roots.Count == 0 ? 1 : file.Roots[1].Place.Line);
            Report(place, "a template has one top node");
            if (file.Roots.Count == 0)
                return null;
        }
        var scope = new Scope(file, outer, arguments);
        if (BindLine(file.Roots[0], scope, null) is not { } root)
            return null;
        ReadPending(scope, root);
        // A top node that is itself a copy of another template already has that template's slot,
        // and keeps it unless this file marks its own.
        root.Slot = scope.Slot ?? root.Slot;
        return root;
    }

    /// <summary>
    /// Binds a line and then everything below it. The order matters: the node must exist before its
    /// settings, and its components before the parts and inner lines that change them.
    /// </summary>
    private NodePlan? BindLine(TreeLine line, Scope scope, NodePlan? parent)
    {
        // A name such as './Panel/Title' creates nothing; it changes a node that the parent's
        // template brought along.
        bool isInner = line.Name.StartsWith("./");
        TreeFile? template = isInner || line.Kind is null ? null : FindTemplate(line, scope);
        NodePlan? plan =
            isInner ? FindInner(line, parent)
            : template is not null ? BindCopy(line, template, scope)
            : MakeNode(line);
        // The lines below are not visited either, so the whole branch is left out.
        if (plan is null)
            return null;
        if (!isInner)
        {
            // A node called '-' is named after the last part of its kind: 'ui/Button' gives
            // 'Button', and 'Button' stays as it is.
            plan.Name = line.Name == "-" ? line.Kind?[(line.Kind.LastIndexOf('/') + 1)..] ?? "-" : line.Name;
            // Children written under a copy go into the slot of its template if it has one, else
            // directly under its top node.
            plan.Parent = parent?.Slot ?? parent;
            plan.Parent?.Children.Add(plan);
        }
        // Settings that are parameters of the template were taken as arguments in BindCopy; the
        // others change the copy's top node.
        foreach (Setting setting in line.Settings)
            if (template is null || !template.Parameters.ContainsKey(setting.Name))
                Apply(setting, line, plan, scope);
        BindParts(line, plan, scope, isInner || template is not null);
        foreach (TreeLine child in line.Children)
            BindLine(child, scope, plan);
        return plan;
    }

    /// <summary>
    /// For './Panel/Title' the parent's Descendant looks up 'Panel', and 'Title' must then be a
    /// direct child of it. The search starts at the parent itself, not at its slot.
    /// </summary>
    private NodePlan? FindInner(TreeLine line, NodePlan? parent)
    {
        string[] path = line.Name[2..].Split('/');
        NodePlan? found = parent?.Descendant(path[0]);
        for (int i = 1; found is not null && i < path.Length; i++)
            found = found.Children.Find(c => c.Name == path[i]);
        if (found is null)
            Report(line.Place, $"there is no node '{line.Name[2..]}' in {parent?.Name ?? "nothing"}");
        return found;
    }

    /// <summary>
    /// Reached when the kind is no template, so it must be a component class. Without a kind the
    /// node is plain and has no components.
    /// </summary>
    private NodePlan? MakeNode(TreeLine line)
    {
        var plan = new NodePlan(line.Name, null);
        if (line.Kind is null)
            return plan;
        if (FindClass(line.Kind, line.Place, "template or component class") is not { } found)
            return null;
        plan.Components.Add(new ComponentPlan(found, plan));
        return plan;
    }

    /// <summary>
    /// Null means that no template was found, and BindLine then tries the kind as a class. The
    /// using file's source goes along with the lookup.
    /// </summary>
    private TreeFile? FindTemplate(TreeLine line, Scope scope)
    {
        try
        {
            return assets.FindTree(line.Kind!, scope.File.Source, problems);
        }
        catch (AmbiguousContentException e)
        {
            Report(line.Place, e.Message);
            return null;
        }
    }

    private NodePlan? BindCopy(TreeLine line, TreeFile template, Scope scope)
    {
        // Without this check a template that uses itself, directly or through others, would
        // recurse without end. The current file counts too, since the walk starts at its own
        // scope.
        for (Scope? s = scope; s is not null; s = s.Outer)
        {
            if (s.File != template)
                continue;
            Report(line.Place, $"{template.Source.Key} contains itself");
            return null;
        }
        var arguments = new Dictionary<string, Argument>(StringComparer.OrdinalIgnoreCase);
        foreach (Setting setting in line.Settings)
            if (template.Parameters.ContainsKey(setting.Name) && Expand(setting, scope) is { } argument)
                arguments[setting.Name] = argument;
        // A required parameter that is written but empty, as in 'size=', is not reported here: it
        // counts as a wish to leave the value alone.
        foreach ((string name, string? otherwise) in template.Parameters)
            if (otherwise is null && !arguments.ContainsKey(name) && !line.Settings.Exists(s => Same(s.Name, name)))
                Report(line.Place, $"{line.Kind} needs {name}=");
        return BindFile(template, scope, arguments);
    }

    /// <summary>
    /// Node settings come first, then the first component with a member of that name. A member
    /// called 'scale' or 'tag' is therefore reached only through a part after a colon.
    /// </summary>
    private void Apply(Setting setting, TreeLine line, NodePlan plan, Scope scope)
    {
        if (ApplyToNode(setting, plan, scope))
            return;
        foreach (ComponentPlan component in plan.Components)
        {
            if (component.Class.Find(setting.Name) is not { } member)
                continue;
            SetValue(component, member, setting, scope);
            return;
        }
        Report(setting.Place, $"{line.Kind ?? $"the plain node {plan.Name}"} has no setting '{setting.Name}'");
    }

    /// <summary>
    /// True means that the name belongs to the node, even if its value was empty or did not fit;
    /// otherwise Apply would report the same setting a second time.
    /// </summary>
    private bool ApplyToNode(Setting setting, NodePlan plan, Scope scope)
    {
        switch (setting.Name.ToLowerInvariant())
        {
            case "off":
            case "on":
                // The second letter tells 'on' from 'off'. The name is as written here, hence both
                // cases.
                plan.Active = setting.Name[1] is 'n' or 'N';
                return true;
            case "slot":
                scope.Slot = plan;
                return true;
            case "template":
                // The plan stays among its parent's children, but Template passes over it when it
                // copies the parent. Its own children need not be bound yet, because Template
                // numbers the plan only at the first copy.
                plan.AsTemplate = new Template(assets.Engine, plan);
                return true;
            case "at":
                if (Read<Vector3>(setting, scope) is { } at)
                    plan.Pose = plan.Pose with { Position = at };
                return true;
            case "angles":
                if (Read<Quaternion>(setting, scope) is { } rotation)
                    plan.Pose = plan.Pose with { Rotation = rotation };
                return true;
            case "scale":
                if (Read<Vector3>(setting, scope) is { } scale)
                    plan.Pose = plan.Pose with { Scale = scale };
                return true;
            case "layer":
                if (Expand(setting, scope) is not { } layer)
                    return true;
                plan.Layer = assets.Engine.Layers.Find(TreeReader.Unquote(layer.Text));
                // The negative number stays in the plan; Template.Make sets a layer only from 0
                // upwards.
                if (plan.Layer < 0)
                    Report(layer.Place, $"there is no layer '{layer.Text}'");
                return true;
            case "tag":
                if (Expand(setting, scope) is { } tag)
                    plan.Tag = TreeReader.Unquote(tag.Text);
                return true;
            default:
                return false;
        }
    }

    /// <summary>
    /// Reads a value that needs no other nodes, so it need not wait in Pending. Null means either
    /// empty, which is no problem, or unfit, which is reported where the text was written.
    /// </summary>
    private T? Read<T>(Setting setting, Scope scope)
        where T : struct
    {
        if (Expand(setting, scope) is not { } argument)
            return null;
        if (ValueReader.ReadPlain(typeof(T), argument.Text) is T value)
            return value;
        Report(argument.Place, $"{setting.Name}: '{argument.Text}' does not fit");
        return null;
    }

    /// <summary>
    /// Adds the components after colons. On a copy they change those that are there, in order, before new ones are added.
    /// </summary>
    private void BindParts(TreeLine line, NodePlan plan, Scope scope, bool isCopy)
    {
        // Each component that is there can be matched once. If a copy has one Light, the first ':
        // Light' changes it and a second ': Light' adds another.
        List<ComponentPlan> free = isCopy ? [.. plan.Components] : [];
        foreach (TreePart part in line.Parts)
        {
            if (FindClass(part.ClassName, part.Place, "component class") is not { } found)
                continue;
            ComponentPlan? component = free.Find(c => c.Class == found);
            if (component is null)
                plan.Components.Add(component = new ComponentPlan(found, plan));
            else
                free.Remove(component);
            foreach (Setting setting in part.Settings)
            {
                if (found.Find(setting.Name) is { } member)
                    SetValue(component, member, setting, scope);
                else
                    Report(setting.Place, $"{found.Type.Name} has no setting '{setting.Name}'");
            }
        }
    }

    /// <summary>
    /// A class that can't be made is reported here, during binding, and not at every copy.
    /// </summary>
    private ComponentClass? FindClass(string name, Place place, string wanted)
    {
        ComponentClass? found = ComponentClasses.Find(name, out string? problem);
        if (found is null)
            Report(place, problem ?? $"there is no {wanted} '{name}'");
        else if (!found.CanBeMade)
            Report(place, $"{found.Type.Name} has no constructor without arguments");
        return found is { CanBeMade: true } ? found : null;
    }

    private void SetValue(ComponentPlan component, Member member, Setting setting, Scope scope)
    {
        if (Expand(setting, scope) is not { } argument)
            return;
        var value = new ValuePlan(component, member, argument.Text, argument.Place);
        component.Set(value);
        // A text given as an argument belongs to the file that gave it, so it waits for that outer
        // file's nodes. Until it is read its Value is null, which Template.Fill skips.
        argument.Owner?.Pending.Add(value);
    }

    /// <summary>The setting with all names replaced; null if it is empty, which means: leave it as it is.</summary>
    private Argument? Expand(Setting setting, Scope scope)
    {
        var result = new Argument(setting.Value, setting.Place, scope);
        bool isUnset = false;
        string text = Substitution.Replace(
            setting.Value,
            '{',
            name =>
            {
                // Null marks the name as unknown. Inside quotes Substitution then leaves the
                // braces as plain text and reports nothing.
                if (!scope.File.Parameters.TryGetValue(name, out string? otherwise))
                    return null;
                if (scope.Arguments.TryGetValue(name, out Argument given))
                {
                    // Place and owner of the giver replace those of this setting, so problems and
                    // paths refer to the file that wrote the text. With '{a}{b}' both given, those
                    // of b stand.
                    result = given;
                    return given.Text;
                }
                // A required parameter without an argument makes the whole setting unset, so the
                // component keeps its own value.
                isUnset |= otherwise is null;
                return otherwise ?? "";
            },
            out string? unknown
        );
        if (unknown is not null)
            Report(setting.Place, $"'{unknown}' is not among the names after 'with'");
        // Style names come second, so that a default such as '$accent' that was just put in is
        // replaced too.
        text = Substitution.Replace(text, '$', assets.Style.Find, out string? noStyle);
        if (noStyle is not null)
            Report(setting.Place, $"the style sheet has no '{noStyle}'");
        return isUnset || text.Length == 0 || unknown is not null || noStyle is not null ? null : result with { Text = text };
    }

    /// <summary>
    /// Must run when the nodes of the scope's file are bound. Values from a nested file's own text
    /// were read before, when that file ended.
    /// </summary>
    private void ReadPending(Scope scope, NodePlan top)
    {
        foreach (ValuePlan value in scope.Pending)
        {
            string? problem;
            if (Member.IsSignal(value.Member.Type))
                value.Value = ReadHandler(value, out problem);
            else
                value.Value = _values.Read(value.Member.Type, value.Text, value.Component.Node, top, out problem);
            problem ??= CheckName(value);
            if (problem is not null)
                Report(value.Place, $"{value.Member.Name}: {problem}");
        }
    }

    /// <summary>
    /// The method is searched from the component's node upwards. A name written inside a template
    /// gets no further than its top node, which has no parent yet; one passed as an argument is
    /// read later and can reach nodes of the outer file. Only the name is kept, and Template.Fill
    /// binds it anew in each copy.
    /// </summary>
    private static Constant? ReadHandler(ValuePlan value, out string? problem)
    {
        bool found = value.Component.Node.FindCall(value.Text) is not null;
        problem = found ? null : $"no component at or above {value.Component.Node.Name} has a method '{value.Text}'";
        return found ? new Constant(value.Text) : null;
    }

    /// <summary>
    /// Checks only constant, non-empty strings whose kind has an entry in KnownNames; a kind
    /// without one passes unchecked.
    /// </summary>
    private string? CheckName(ValuePlan value) =>
        value.Member.NamesA is { } kind
        && value.Value is Constant { Value: string name }
        && name.Length > 0
        && assets.KnownNames.TryGetValue(kind, out Func<string, bool>? isKnown)
        && !isKnown(name)
            ? $"there is no {kind} '{name}'"
            : null;

    private static bool Same(string a, string b) => a.Equals(b, StringComparison.OrdinalIgnoreCase);

    private void Report(Place place, string text) => problems.Add(new ContentProblem(place.File, place.Line, text));
}
