using Keel;
using Ostrel.Client.Hub;
using Ostrel.Rules.Catalogue;

namespace Ostrel.Client.Ships;

/// <summary>
/// The refit menu: one ship type in the harbour, her components and successors, and what each would change. It opens with
/// the hub's current ship.
/// </summary>
[Single]
public sealed class RefitPanel : Component
{
    /// <summary>Half of what the attribute panel covers, in window heights.</summary>
    private const float ShipShift = 0.19f;

    private static readonly LoginValue<ShipProto?> s_refitShip = new();

    public ShipRefitTree RefitTree = null!;
    public ShipAttributePanel AttributePanel = null!;
    public RefitSkinRow Skins = null!;

    /// <summary>The ship type that the menu is about, or was last. Setting it ends any comparison.</summary>
    public static ShipProto? FocuShipProto
    {
        get => s_refitShip.Value;
        set
        {
            s_refitShip.Value = value;
            if (value is not null && Engine.Current.Singles.Get<RefitPanel>() is { IsShown: true } open)
                open.Show(value);
        }
    }

    /// <summary>What the ship is compared with.</summary>
    public RefitChoice Choice { get; private set; } = null!;

    /// <summary>The component that is compared with the one in use.</summary>
    public Item? FocusItem
    {
        get => Choice.Component;
        set => Choose(new RefitChoice(Choice.Ship, Component: value));
    }

    /// <summary>The successor that the ship is compared with.</summary>
    public ShipProto? FocuShipInRefitTree
    {
        get => Choice.OtherShip;
        set => Choose(new RefitChoice(Choice.Ship, OtherShip: value));
    }

    /// <summary>Opens the menu for a ship type, unless the player's ship of that type is away or damaged.</summary>
    public static void Open(ShipProto type)
    {
        if (MainSceneData.Instance.IsShipLocked(type.ShipProtoId))
            return;
        MainSceneData.Instance.CurrentShip = type;
        MainUISwitchContrller.Instance.ChangeMenu(MainUIMenu.Refit);
    }

    public void ChangeFocusShip(ShipProto shipProto)
    {
        if (!MainSceneData.Instance.IsShipLocked(shipProto.ShipProtoId))
            FocuShipProto = shipProto;
    }

    /// <summary>Choosing what is already chosen ends the comparison.</summary>
    public void Choose(RefitChoice choice)
    {
        Choice = choice == Choice ? new RefitChoice(choice.Ship) : choice;
        NotificationCenter.DefaultCenter.Announce(ShipTopics.LookAtComponent, Choice.Component?.SubFamilie.KeyName ?? "");
        Redraw();
    }

    protected override void OnShown()
    {
        UIBackgroundScene.Instance?.CS.SideShift = ShipShift;
        RefitChoice? left = MainUISwitchContrller.Instance.HasComeBack ? Choice : null;
        FocuShipProto = MainSceneData.Instance.CurrentShip ?? GameDataManager.ShareManager.AllShipProtos[0];
        if (left is not null && left.Ship == Choice.Ship && left != Choice)
            Choose(left);
    }

    protected override void OnHidden()
    {
        UIBackgroundScene.Instance?.CS.SideShift = 0;
        UIBackgroundScene.Instance?.CS.ResetToNormalLookatPoint();
    }

    private void Show(ShipProto type)
    {
        NotificationCenter.DefaultCenter.Announce(ShipTopics.Preview, type);
        Choice = new RefitChoice(type);
        RefitTree.Build(type);
        Choose(Choice);
    }

    private void Redraw()
    {
        RefitTree.Show(Choice);
        Skins.Show(Choice);
        AttributePanel.Show(Choice);
    }

    private void FocusShip(ShipProto type) => ChangeFocusShip(type);

    private void FocusPattern(long skinId)
    {
        if (ItemManager.GetExclusiveShipPatterns(Choice.Ship.ShipProtoId).FirstOrDefault(skin => skin.Id == skinId) is { } skin)
            Choose(new RefitChoice(Choice.Ship, Skin: skin));
    }
}

/// <summary>A ship type, and at most one thing that the player looks at with her.</summary>
public sealed record RefitChoice(ShipProto Ship, Item? Component = null, ShipProto? OtherShip = null, Pattern? Skin = null);
