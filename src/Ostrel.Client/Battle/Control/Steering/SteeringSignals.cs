using System.Numerics;
using Keel;

namespace Ostrel.Client.Battle;

/// <summary>What stick, slider and cross key raise. They share one set, and the own ship's <see cref="JoystickController"/> keeps the values.</summary>
internal sealed class SteeringSignals
{
    public static SteeringSignals Current => Scope.Program.Get<SteeringSignals>();

    public Signal<float> Gear { get; } = new();

    public Signal<float> Rudder { get; } = new();

    public Signal StickTouched { get; } = new();

    public Signal<Vector2> StickMoved { get; } = new();

    public Signal StickReleased { get; } = new();

    public Signal<bool> BackwardPressed { get; } = new();
}
