using Keel;
using Orvanta.Common.proto;

namespace Ostrel.Client.Boxes;

/// <summary>Lists ships that have just become available.</summary>
public sealed class UnlockShipTipsBox : Component
{
    private Action? _callback;

    public RewardShelf Ships = null!;

    /// <param name="callback">Runs when the player closes the notice.</param>
    public void SetData(IEnumerable<long> shipList, Action? callback)
    {
        _callback = callback;
        Ships.Show([.. shipList.Select(id => new PlayerItem { Id = id, Value = 1 })]);
    }

    public void CloseBox()
    {
        _callback?.Invoke();
        Node.Destroy();
    }
}
