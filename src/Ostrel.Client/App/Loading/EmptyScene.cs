using Keel;

namespace Ostrel.Client.App;

/// <summary>The first thing that is seen: it is up at once and stays for a moment.</summary>
public sealed class EmptyScene : Component
{
    protected override void OnStarted() => Run(Open());

    private static IEnumerable<Wait> Open()
    {
        yield return Wait.Seconds(1);
        SceneLoader.LoadScene(SceneLoader.Loading);
    }
}
