using Keel;
using Orvanta.Common.Battle;
using Ostrel.Client.Battle;

namespace Ostrel.Client.Tutorials;

/// <remarks>The first steps: ahead, and round to starboard.</remarks>
public sealed partial class BattleTutorial
{
    /// <summary>
    /// A beginner should not have to wait for an old ship to gather way, or for her guns, but his own first ship must not disappoint him
    /// afterwards.
    /// </summary>
    private const float Knots = 30,
        SecondsToFullSpeed = 4,
        SecondsToLoad = 4,
        TurretHaste = 2;

    /// <summary>Degrees a second. She turns so tightly that nobody circles a place without ever reaching it.</summary>
    private const float RateOfTurn = 18;

    /// <summary>Makes the ship easy to handle.</summary>
    private void MakeHandy()
    {
        _isHandy = true;
        Own.SetShipPropertyValue(ShipPropertyId.MaxVelocity, Knots);
        Own.SetShipPropertyValue(ShipPropertyId.MaxAcceleration, SecondsToFullSpeed);
        Own.SetShipPropertyValue(ShipPropertyId.MaxTurnTime, 2);
        Own.SetShipPropertyValue(ShipPropertyId.MaxTurningVelocity, RateOfTurn);
        Own.SetShipPropertyValue(ShipPropertyId.TorpedoLongLoading, 8);
        Own.gunFiringRate = 60 / SecondsToLoad;
        Own.SetShipPropertyValue(ShipPropertyId.TurretSpeed, Own.turretSpeed * TurretHaste);
        Own.Node.SendDown("OnShipPropertyChanged");
    }

    /// <summary>The camera circles the ship while the player is greeted.</summary>
    private IEnumerable<Wait> Welcome()
    {
        Screen.Say("lesson_welcome");
        Cinema film = Screen.Cinema;
        film.Play(film.Circle(Own, from: 200, to: 20, lengths: 1.1f, seconds: 7), static () => { });
        yield return Wait.While(() => film.IsPlaying);
    }

    private IEnumerable<Wait> MoveForward()
    {
        yield return Wait.For(Run(GetUnderWay()));
        foreach (Wait wait in Reach(bearing: 0, distance: 36))
            yield return wait;
    }

    private IEnumerable<Wait> MoveRight()
    {
        yield return Wait.For(Run(GetUnderWay()));
        foreach (Wait wait in Reach(bearing: 65, distance: 44))
            yield return wait;
    }

    private IEnumerable<Wait> GetUnderWay()
    {
        if (Own.Physics.Stall > 0)
            yield break;
        Say("lesson_ahead", Helm("ForwardButton"));
        yield return Wait.Until(() => Own.Physics.Stall > 0);
    }

    private Node Helm(string button) => Scene.GameStallSlider.Descendant(button)!;
}
