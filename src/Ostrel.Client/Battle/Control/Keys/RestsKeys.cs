using Keel;

namespace Ostrel.Client.Battle;

/// <summary>For a panel that opens after a fight, when the player may still steer and fire: the keys reach it a second later.</summary>
public sealed class RestsKeys : Component
{
    protected override void OnShown() => Engine.Ui.Keyboard.Rest(seconds: 1);
}
