using Keel;

namespace Ostrel.Client.Social;

/// <summary>The two arrows of a layer in the <see cref="BadgePicker"/>.</summary>
public sealed class BadgeLayer : Component
{
    public int Layer;

    private void OnNext() => Node.GetAbove<BadgePicker>()!.Step(Layer, 1);

    private void OnPrevious() => Node.GetAbove<BadgePicker>()!.Step(Layer, -1);
}
