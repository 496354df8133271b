using Keel;
using Orvanta.Common.proto;
using Ostrel.Rules.Catalogue;

namespace Ostrel.Client.Ships;

/// <summary>A small view that follows the hub's current ship.</summary>
public abstract class CurrentShipView : Component
{
    public void OnShipChange()
    {
        if (MainSceneData.Instance.CurrentShip is { } type)
            Show(type, UserData.Instance.GetShipByProto(type.ShipProtoId));
    }

    protected override void OnShown() => OnShipChange();

    /// <param name="ship">Null while the player only looks at the type.</param>
    protected abstract void Show(ShipProto type, PlayerShip? ship);
}

/// <summary>The current ship's name and experience.</summary>
public sealed class ShipInfoBar : CurrentShipView
{
    public Label ShipNameLabel = null!,
        ShipExperienceLabel = null!;

    protected override void Show(ShipProto type, PlayerShip? ship) =>
        (ShipNameLabel.Key, ShipExperienceLabel.Text) = (type.NameKey, ship is null ? "" : GameUtil.ConvertToString(ship.Experience));
}

/// <summary>The current ship's title and overall rating.</summary>
public sealed class ShipTopBar : CurrentShipView
{
    public ShipTitle Title = null!;
    public Label Grade = null!;

    protected override void Show(ShipProto type, PlayerShip? ship)
    {
        Title.Show(type, ship);
        ShipProperties properties = ship is null ? type.GetInitalProperties() : UserData.GetPlayerShipProperties(ship);
        Grade.Text = GameUtil.ConvertToString((long)Math.Round(GameDataManager.ShareManager.GetShipCapacity(properties)));
    }
}

/// <summary>The current ship's picture, gain rate and a few key values.</summary>
public sealed class ShipInfoPanel : CurrentShipView
{
    public Sprite ShipSprite = null!;
    public Label GainRateLabel = null!;
    public Template Row = null!;
    public Node PropertyBarGrid = null!;

    protected override void Show(ShipProto type, PlayerShip? ship)
    {
        GameUtil.SetShipIcon(ShipSprite, type.KeyName);
        GainRateLabel.Text = $"{Localized.Text("ShipGainRate")}{type.GainRate / 10}%";
        IReadOnlyDictionary<string, double> values = ship is null ? type.MinValues : UserData.GetPlayerShipProperties(ship).ToDictionary();
        PropertyBarGrid.FillRows(
            Row,
            ShipPropertyShowConfig.PropertiesInShipInfo(type.ShipType).Where(key => values.GetValueOrDefault(key) > 0),
            (row, key) => row.Need<ShipPropertyContainer>().Show(PropertyLine.Of(key, values))
        );
    }
}

/// <summary>The current ship's description and the values of her components, against those she was delivered with.</summary>
public sealed class ShipDetailInfoPanel : CurrentShipView
{
    public Label DetaiLabel = null!;
    public PropertyBoxes Boxes = null!;

    protected override void Show(ShipProto type, PlayerShip? ship)
    {
        DetaiLabel.Text = Localized.Text(type.DetailKey).Trim();
        Dictionary<string, double> delivered = type.GetInitalProperties().ToDictionary(),
            values = ship is null ? delivered : UserData.GetPlayerShipProperties(ship).ToDictionary();
        Boxes.Show([
            .. ShipComponents.Fitted(type, ship).Select(component => (component, PropertyLine.Of(component, values, delivered).ToList())),
        ]);
    }
}
