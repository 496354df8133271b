using Keel;
using Ostrel.Rules.Catalogue;

namespace Ostrel.Client.Ships;

/// <summary>The news that a ship has become elite.</summary>
public sealed class EliteShipTips : Component
{
    private Action? _closed;

    public ShipIconForSelect ShipIcon = null!;

    /// <param name="callback">Runs when the player has read it.</param>
    public void SetData(ShipProto proto, Action? callback) => (ShipIcon.ShipProto, _closed) = (proto, callback);

    private void OnContinueButtonClicked()
    {
        _closed?.Invoke();
        Node.Destroy();
    }
}
