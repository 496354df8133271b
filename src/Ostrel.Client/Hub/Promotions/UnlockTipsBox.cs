using Keel;

namespace Ostrel.Client.Hub;

/// <summary>Shows several features that have opened, one at a time: the player takes one up, or goes on to the next.</summary>
public sealed class UnlockTipsBox : Component
{
    public Label FeatureNameLabel = null!,
        FeatureDescriptionLabel = null!;
    public Sprite FeatureIcon = null!;

    private IReadOnlyList<string> _unlocks = [];
    private UnlockType _type;

    public enum UnlockType
    {
        PVP = 0,
        Technology = 1,
        ShipTree = 2,
    }

    /// <param name="unlocks">Key names of the features; without any the box closes.</param>
    public void Show(IReadOnlyList<string> unlocks)
    {
        _unlocks = unlocks;
        if (unlocks is not [var first, ..])
        {
            Node.Destroy();
            return;
        }
        _type = first switch
        {
            "ship_tree" => UnlockType.ShipTree,
            "technology" => UnlockType.Technology,
            _ => UnlockType.PVP,
        };
        FeatureNameLabel.Key = $"UnlockTitle{_type}";
        FeatureDescriptionLabel.Key = $"UnlockDescription{_type}";
        FeatureIcon.Name = UnlockItem.IconOf($"{_type}");
    }

    public void OnConfirmClicked()
    {
        Node.Destroy();
        if (_type == UnlockType.ShipTree)
            MainUISwitchContrller.Instance.ChangeMenu(MainUIMenu.ShipsTree);
    }

    public void OnCancelClicked() => Show([.. _unlocks.Skip(1)]);
}
