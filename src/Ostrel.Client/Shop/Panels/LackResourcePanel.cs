/*
 * Shows a shortage with two ways out. SetData stores both actions and picks the caption and icon
 * by kind; either button goes through Answer, which closes the panel and runs its action.
 */
using Keel;

namespace Ostrel.Client.Shop;

public enum LackResourceKind
{
    LackGold = 0,
    LackExp = 1,
    LackDiamond = 2,
}

/// <summary>Something has run short: it can be earned in battle (left), or had at once (right).</summary>
public sealed class LackResourcePanel : Component
{
    public Sprite Icon = null!;
    public Label Detail = null!;
    public Label RightText = null!;

    private Action? _left,
        _right;

    /// <summary>
    /// Kinds other than gold and experience get the diamond caption and icon. Either action may be
    /// null.
    /// </summary>
    public void SetData(string text, Action? left, Action? right, LackResourceKind type)
    {
        (Detail.Text, _left, _right) = (text, left, right);
        (RightText.Key, Icon.Name) = type switch
        {
            LackResourceKind.LackGold => ("ShopMenu2", "GoldIcon"),
            LackResourceKind.LackExp => ("ShopMenu3", "battleExperience"),
            _ => ("ShopMenu6", "DiamondIcon"),
        };
    }

    private void LeftBtn() => Answer(_left);

    private void RightBtn() => Answer(_right);

    private void Answer(Action? action)
    {
        // Closes before the action runs, so a panel the action opens does not share the screen
        // with this one; a null action only closes.
        Node.Destroy();
        action?.Invoke();
    }
}
