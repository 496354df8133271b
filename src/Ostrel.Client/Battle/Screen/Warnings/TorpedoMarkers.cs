using Keel;

namespace Ostrel.Client.Battle;

/// <summary>Gives each torpedo a marker. Torpedoes are pooled, and each keeps its marker for all its runs.</summary>
public sealed class TorpedoMarkers : Component
{
    private readonly Dictionary<LSTorpedo, TorpedoProtectDistanceUI> _markers = [];

    protected override void OnStarted() => this.Observe(ProjectilesContainer.Instance.TorpedoLaunched, OnLaunched);

    private void OnLaunched(LSTorpedo torpedo)
    {
        if (!_markers.TryGetValue(torpedo, out TorpedoProtectDistanceUI? marker))
            _markers[torpedo] = marker = Engine
                .Assets.Template("Common/prefab/TorpedoSignal")!
                .Spawn(HUDRoot.go)
                .Need<TorpedoProtectDistanceUI>();
        marker.Follow(torpedo);
    }
}
