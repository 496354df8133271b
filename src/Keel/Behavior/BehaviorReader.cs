/*
 * Turns a behaviour file into a tree of plans: a line's name picks a task class, its settings fill
 * fields or bind shared variables, and its children are bound the same way. Problems go to the
 * caller's list while binding mostly carries on, so one read can report several. One instance
 * serves a top file together with what it includes, because variable types and the stack of open
 * files must span them.
 */
using System.Reflection;

namespace Keel;

/// <summary>Binds the lines of a behaviour file to task classes, and reports all that is wrong with file and line.</summary>
internal sealed class BehaviorReader(Assets assets, List<ContentProblem> problems)
{
    public const string Extension = ".behavior";

    /// <summary>
    /// A class Wait in the group Flow is indexed as "Flow.Wait"; without the attribute the name
    /// would be ".Wait".
    /// </summary>
    private static readonly ClassIndex s_tasks = new(
        typeof(BehaviorTask),
        static type => $"{type.GetCustomAttribute<TaskGroupAttribute>()?.Name}.{type.Name}"
    );

    private readonly Dictionary<string, Type> _variables = new(StringComparer.OrdinalIgnoreCase);
    /// <summary>
    /// Files being bound, the innermost on top: include paths are looked up from that one, and a
    /// file still in here can't be included again.
    /// </summary>
    private readonly Stack<ContentFile> _open = new();

    /// <summary>Null if anything is wrong.</summary>
    public static BehaviorSource? Read(Assets assets, ContentFile file, List<ContentProblem> problems)
    {
        // The list may already hold problems from elsewhere, so only its growth counts. A plan can
        // come back non-null although one of its fields was refused.
        int before = problems.Count;
        TaskPlan? root = new BehaviorReader(assets, problems).BindFile(file);
        return root is not null && problems.Count == before ? new BehaviorSource(root) : null;
    }

    private static bool IsShared(FieldInfo field) =>
        field.FieldType.IsGenericType && field.FieldType.GetGenericTypeDefinition() == typeof(Shared<>);

    private TaskPlan? BindFile(ContentFile file)
    {
        if (TreeReader.Read(file, problems) is not { Roots: [var root], Parameters.Count: 0 })
            return Report(new Place(file.Path, 0), "a behaviour tree has one task at its top, and no parameters");
        // Pushed before binding so that an include leading back here is noticed, popped after so
        // that a later sibling may include the same file.
        _open.Push(file);
        TaskPlan? plan = Bind(root);
        _open.Pop();
        return plan;
    }

    private TaskPlan? Bind(TreeLine line)
    {
        if (line.Parts.Count > 0)
            Report(line.Place, "a task has no components");
        if (line.Name.Equals("Include", StringComparison.OrdinalIgnoreCase))
            return Include(line);
        if (s_tasks.Find(line.Name, out string? problem) is not { IsAbstract: false } type)
            return Report(line.Place, problem ?? $"there is no task '{line.Name}'");

        var plan = new TaskPlan(type);
        BindFields(plan, line);
        // A child that failed is null and dropped here; its siblings are still bound and checked.
        plan.Children.AddRange(line.Children.Select(Bind).OfType<TaskPlan>());
        // Counts the lines as written, not the bound plans: a decorator whose one child is
        // misspelt gets no second report for having none.
        int count = line.Children.Count;
        (bool fits, string needed) =
            type.IsSubclassOf(typeof(CompositeTask)) ? (count > 0, "at least one task")
            : type.IsSubclassOf(typeof(DecoratorTask)) ? (count == 1, "exactly one task")
            : (count == 0, "no tasks");
        return fits ? plan : Report(line.Place, $"{type.Name} takes {needed} below it");
    }

    private TaskPlan? Include(TreeLine line)
    {
        if (line is not { Kind: { } path, Settings: [], Children: [] })
            return Report(line.Place, "Include takes a path and nothing else");
        if (assets.Files.Find(path, Extension, _open.Peek()) is not { } file)
            return Report(line.Place, $"there is no behaviour tree '{path}'");
        return _open.Contains(file) ? Report(line.Place, $"'{path}' includes itself") : BindFile(file);
    }

    private void BindFields(TaskPlan plan, TreeLine line)
    {
        // Fields not yet set. A name set twice is no longer found the second time, and shared
        // fields left at the end bind to variables of their own name.
        List<FieldInfo> unset = [.. plan.Class.GetFields(BindingFlags.Public | BindingFlags.Instance)];
        // The reader takes a bare word after the name for a class; here it is a switch.
        IEnumerable<Setting> settings = line.Kind is { } word ? line.Settings.Prepend(new Setting(word, "on", line.Place)) : line.Settings;
        foreach (Setting setting in settings)
        {
            if (unset.Find(f => f.Name.Equals(setting.Name, StringComparison.OrdinalIgnoreCase)) is not { } field)
            {
                Report(setting.Place, $"{plan.Class.Name} has no field '{setting.Name}', or it is set twice");
                continue;
            }
            unset.Remove(field);
            if (!IsShared(field))
            {
                if (ReadValue(field, setting) is { } value)
                    plan.Values.Add((field, value));
            }
            else if (setting.Value.StartsWith('@'))
                BindVariable(plan, field, setting.Value[1..], setting.Place);
            else
                plan.Variables.Add((field, null, ReadPlain(field.FieldType.GenericTypeArguments[0], setting.Value, setting.Place)));
        }
        foreach (FieldInfo field in unset.Where(IsShared))
            BindVariable(plan, field, field.Name, line.Place);
    }

    private void BindVariable(TaskPlan plan, FieldInfo field, string name, Place place)
    {
        Type type = field.FieldType.GenericTypeArguments[0];
        // The first use fixes the type, later ones must match it exactly: an int variable can't
        // also be bound as a float.
        if (!_variables.TryAdd(name, type) && _variables[name] != type)
            Report(place, $"the variable '{name}' holds a {_variables[name].Name}, not a {type.Name}");
        // An entry carries either a variable's name or a constant; the other is null.
        plan.Variables.Add((field, name, null));
    }

    private object? ReadValue(FieldInfo field, Setting setting)
    {
        if (field.FieldType.GetElementType() is not { } element)
            return ReadPlain(field.FieldType, setting.Value, setting.Place);
        // Empty items vanish: "a,,b" gives two, and an empty text an empty array.
        string[] items = setting.Value.Split(',', StringSplitOptions.RemoveEmptyEntries);
        var list = Array.CreateInstance(element, items.Length);
        foreach ((int index, string item) in items.Index())
        {
            if (field.IsDefined(typeof(LayerNamesAttribute)) && !assets.Engine.Layers.Names.Contains(item))
                Report(setting.Place, $"there is no layer '{item}'");
            // An unreadable item leaves null or the element's default here, but its report already
            // makes Read return null.
            list.SetValue(ReadPlain(element, item, setting.Place), index);
        }
        return list;
    }

    private object? ReadPlain(Type type, string raw, Place place)
    {
        type = Nullable.GetUnderlyingType(type) ?? type;
        return ValueReader.ReadPlain(type, TreeReader.Unquote(raw)) ?? Report(place, $"'{raw}' is no {ValueReader.Describe(type)}");
    }

    /// <summary>
    /// The result is null in each case, so callers can report and give up in one expression.
    /// </summary>
    private TaskPlan? Report(Place place, string text)
    {
        problems.Add(new ContentProblem(place.File, place.Line, text));
        return null;
    }
}
