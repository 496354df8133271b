using Keel;

namespace Ostrel.Client.Prompts;

/// <summary>
/// Shows rewards and news one after the other: the next when the panel before is gone, however that came about. It goes
/// with its scene, and so does what still waits.
/// </summary>
[Single]
public sealed class PromptQueue : Component
{
    /// <summary>The first one is on the screen.</summary>
    private readonly Queue<(Func<Component?> Show, Action? Closed)> _prompts = new();
    private Component? _panel;

    public bool IsBusy => _prompts.Count > 0;

    public static PromptQueue OfScene() => Engine.Current.Singles.Get<PromptQueue>() ?? new Node("Prompts").Add<PromptQueue>();

    /// <param name="show">Opens the panel and fills it.</param>
    /// <param name="closed">Runs when it is gone, before the next one comes.</param>
    public void Add(Func<Component?> show, Action? closed = null)
    {
        _prompts.Enqueue((show, closed));
        if (_prompts.Count == 1)
            _panel = show();
    }

    protected override void OnFrame()
    {
        if (_prompts.Count > 0 && !_panel.Exists())
            GoOn();
    }

    /// <summary>What the callback adds comes after those that wait already.</summary>
    private void GoOn()
    {
        try
        {
            _prompts.Peek().Closed?.Invoke();
        }
        finally
        {
            _prompts.Dequeue();
            if (_prompts.TryPeek(out (Func<Component?> Show, Action? Closed) next))
                _panel = next.Show();
        }
    }
}
