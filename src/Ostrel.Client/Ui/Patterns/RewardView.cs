using Keel;
using Orvanta.Common.proto;

namespace Ostrel.Client.Ui;

/// <summary>Shows one reward on a <see cref="RewardShelf"/>.</summary>
public abstract class RewardView : Component
{
    /// <summary>What springs up, if anything does.</summary>
    public TweenScale? Body;

    /// <param name="delay">Seconds until it comes up.</param>
    public void Show(PlayerItem reward, float delay = 0)
    {
        Fill(reward);
        if (Body is null)
            return;
        Body.Delay = delay;
        Body.Enabled = true;
        Body.Rewind();
    }

    protected abstract void Fill(PlayerItem reward);
}
