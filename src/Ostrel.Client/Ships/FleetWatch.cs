using Keel;

namespace Ostrel.Client.Ships;

/// <summary>Notifies a screen when the player's ships, experience or money have changed: once a frame, however many pushes came.</summary>
public sealed class FleetWatch : Component
{
    private bool _isStale;

    public Signal Changed { get; } = new();

    protected override void OnCreated()
    {
        this.Observe(ShipTopics.Changed, Mark);
        this.Observe(ShipTopics.ExperienceChanged, Mark);
        this.Observe(ShipTopics.BecameElite, Mark);
        this.Observe(ShipTopics.RefreshRefit, Mark);
        this.Observe(PlayerTopics.ItemChanged, Mark);
        this.Observe(PlayerTopics.ShipRecordChanged, Mark);
    }

    /// <summary>A screen draws itself when it is shown.</summary>
    protected override void OnShown() => _isStale = false;

    protected override void OnFrame()
    {
        if (!_isStale)
            return;
        _isStale = false;
        Changed.Raise();
    }

    private void Mark() => _isStale = true;

    private void OnServiceConnect() => Mark();

    private void OnLanguageChanged() => Mark();
}
