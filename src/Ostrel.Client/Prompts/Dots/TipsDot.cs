using Keel;

namespace Ostrel.Client.Prompts;

/// <summary>Shows a red dot while its topic says that there is something new.</summary>
public sealed class TipsDot : Component
{
    /// <summary>One of the topics of <see cref="TipsManager"/>.</summary>
    [NameOf("topic")]
    public string Topic = "";

    protected override void OnCreated() => this.Observe(Topic, args => Show(args is [true, ..]));

    protected override void OnStarted() => Show(TipsManager.Instance.IsShown(Topic));

    private void Show(bool isNew) => Node.Need<Widget>().Alpha = isNew ? 1 : 0;
}
