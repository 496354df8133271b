using Keel;

namespace Ostrel.Client.Battle;

/// <summary>The oxygen and the depth of the player's submarine, and the alarm when the air runs low.</summary>
public sealed class AirGauge : Component
{
    private const float LowPart = 0.25f;

    public ProgressBar OxygenSlider = null!,
        DepthSlider = null!;
    public Numerals OxygenLabel = null!;
    public Node RedAlert = null!;

    /// <summary>Call it in every frame; null hides gauge and alarm.</summary>
    internal void Show(GameShip? boat)
    {
        Node.Active = boat is not null && !BattleManager.IsAutoCombat;
        bool isLow = boat is not null && boat.CurOxygen < boat.oxygenCapability * LowPart;
        if (isLow && !RedAlert.Active)
        {
            GameSoundManager.Instance.PlayUISFX("oxygen_alert");
            GameSoundManager.Instance.PlayBattleSFX("oxygen_alert");
        }
        RedAlert.Active = isLow;
        if (boat is null)
            return;
        OxygenSlider.Value = boat.CurOxygen / boat.oxygenCapability;
        DepthSlider.Value = 1 - boat.Node.Position.Y / boat.Physics.DepthLevel.W;
        int seconds = boat.oxygenConsumption > 0 ? (int)(boat.CurOxygen / boat.oxygenConsumption) : 0;
        Span<char> text = stackalloc char[16];
        text.TryWrite($"{seconds / 60:00}:{seconds % 60:00}", out int length);
        OxygenLabel.Show(text[..length]);
    }
}
