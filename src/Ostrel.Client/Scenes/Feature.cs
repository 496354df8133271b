using Keel;
using Ostrel.Rules.Catalogue;

namespace Ostrel.Client.Scenes;

/// <summary>
/// How a feature joins the game without an entry in a central list. Every subclass is found at the start, and one of each lives
/// as long as the program. So it receives pushes while the feature's screens are closed. What belongs to a player is kept in
/// <see cref="Scope.Login"/>, not here.
/// </summary>
public abstract class Feature : Component
{
    /// <summary>In the order of their names.</summary>
    public static IEnumerable<Feature> All => Scope.Program.Find<Feature[]>() ?? [];

    public virtual IEnumerable<RedDot> RedDots => [];

    /// <summary>
    /// Takes the player somewhere else before the hub, if he has to go there first. Whoever has him calls
    /// <see cref="GameManager.StartGame"/> when done.
    /// </summary>
    /// <returns>Whether he is on his way there.</returns>
    public virtual bool GoElsewhereFirst() => false;

    /// <summary>Shows a tip of its own about an item of the feature.</summary>
    /// <returns>False if the general tip will do.</returns>
    public virtual bool Tell(Item item) => false;

    /// <summary>Creates the features of the current game.</summary>
    public static void StartAll()
    {
        Feature[] features =
        [
            .. typeof(Feature)
                .Assembly.GetTypes()
                .Where(type => type.IsSubclassOf(typeof(Feature)) && !type.IsAbstract)
                .OrderBy(type => type.Name, StringComparer.Ordinal)
                .Select(type => (Feature)Activator.CreateInstance(type)!),
        ];
        Scope.Program.Set(features);
        var node = new Node("Features");
        node.KeepAcrossScenes();
        foreach (Feature feature in features)
            node.Add(feature);
    }

    /// <summary>The server has accepted the player: at the login, and again after a lost connection or a refusal, and when a day begins.</summary>
    public virtual void OnConnected() { }

    /// <summary>The login step: request what the feature needs. The replies arrive while the hub loads.</summary>
    public virtual void OnEnteringGame() { }
}
