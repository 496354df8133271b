using Keel;

namespace Ostrel.Client.Scenes;

/// <summary>Broadcasts when the transition has faded in, and when it has faded out.</summary>
public sealed class MidSceneAnimation : Component
{
    private void ClipFirstEndEvent() => Engine.Receivers.Broadcast("EndAniationEventF");

    private void ClipTwoEndEvent() => Engine.Receivers.Broadcast("EndAnimationEventT");
}
