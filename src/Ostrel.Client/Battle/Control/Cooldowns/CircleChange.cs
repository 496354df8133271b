using System.Numerics;
using Keel;

namespace Ostrel.Client.Battle;

/// <summary>The ring that answers a press: it changes its size and fades out.</summary>
public sealed class CircleChange : Component
{
    public Vector3 hover = Vector3.One,
        pressed = new(0.5f);
    public float duration = 1;

    /// <summary>Plays the ring "Circle" of a button.</summary>
    public static void Play(Node button) => button.Child("Circle")?.Get<CircleChange>()?.Change();

    public void Change()
    {
        TweenScale scale = Node.GetOrAdd<TweenScale>();
        TweenAlpha alpha = Node.GetOrAdd<TweenAlpha>();
        scale.Ease = alpha.Ease = Ease.Out;
        scale.Go(hover, pressed, duration);
        alpha.Go(1, 0, duration);
    }
}
