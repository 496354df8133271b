using Keel;
using Ostrel.Client.Battle;

namespace Ostrel.Client.App;

/// <summary>An effect of battle in a piece of key art, at the moment that its age tells. One that lasts goes on from the scene's start.</summary>
public sealed class PosedEffect : Component
{
    public Effect Effect;

    /// <summary>Seconds from its beginning to the picture.</summary>
    public float Age = 0.5f;

    /// <summary>1 is that of a 203 mm shell, or of a fire on a cruiser.</summary>
    public float Size = 1;

    protected override void OnStarted()
    {
        if (Effect >= Effect.Tracer)
            BattleEffects.Attach(Effect, Node, Size);
        else
            Schedule(() => BattleEffects.Play(Effect, Node, Size), after: PosedShip.Moment - Age);
    }
}
