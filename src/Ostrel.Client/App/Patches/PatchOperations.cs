using Keel;

namespace Ostrel.Client.App;

/// <summary>All that code from the server can do: read what the player sees, and change how it is shown.</summary>
internal static class PatchOperations
{
    public static IReadOnlyDictionary<string, LuaSandbox.Operation> All { get; } =
        new Dictionary<string, LuaSandbox.Operation>
        {
            ["scene"] = _ => SceneLoader.loadedSceneName,
            ["text"] = given => Engine.Current.Texts[Text(given[0])],
            ["option"] = given => ClientConfig.GetValue(Text(given[0])),
            ["item"] = given => UserData.Instance.GetItem(Text(given[0])),
            ["log"] = Does(given => Log.Default.Info(Text(given[0]))),
            ["infor"] = Does(given => GameUtil.Infor(Text(given[0]))),
            ["alarm"] = Does(given => GameUtil.Alarm(Text(given[0]))),
            ["label"] = Does(given => Find(given[0]).Need<Label>().Text = Text(given[1])),
            ["show"] = Does(given => Find(given[0]).Active = given[1] is true),
        };

    private static LuaSandbox.Operation Does(Action<object?[]> action) =>
        given =>
        {
            action(given);
            return null;
        };

    private static string Text(object? value) => value?.ToString() ?? "";

    /// <summary>Only widgets can be reached, by their path below the screen.</summary>
    private static Node Find(object? path) =>
        Engine.Current.Scenes.Find(UiRoot.Name)?.Child(Text(path)) ?? throw new ArgumentException($"there is no widget '{path}'");
}
