using Keel;

namespace Ostrel.Client.Ui;

/// <summary>The node below which all widgets of a scene are.</summary>
public static class UiRoot
{
    public const string Name = "UI Root";

    /// <summary>The loading screen of a match. The queue has no other; later it covers that of the battle.</summary>
    public const string Loading = "BattleLoadingRoot";

    /// <summary>Where this scene's pop-ups open.</summary>
    public static Node? Current => Engine.Current.Scenes.Find(Name) ?? Engine.Current.Scenes.Find(Loading);

    /// <summary>Puts a copy of a template on the screen and returns its main component. A failure is logged and returns null.</summary>
    public static T? Open<T>([NameOf("template")] string template, string root = Name)
        where T : class
    {
        Engine engine = Engine.Current;
        if ((root == Name ? Current : engine.Scenes.Find(root)) is not { } screen)
            return Fail($"the scene has no \"{root}\"");
        if (engine.Assets.Template(template)?.Spawn(screen) is not { } copy)
            return Fail("there is no such template");
        if (copy.GetBelow<T>() is { } component)
            return component;
        copy.Destroy();
        return Fail($"it has no {typeof(T).Name}");

        T? Fail(string reason)
        {
            Log.Default.Error($"Cannot open \"{template}\": {reason}");
            return null;
        }
    }
}
