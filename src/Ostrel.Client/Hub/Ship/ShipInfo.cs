using Keel;
using Orvanta.Common.proto;
using Ostrel.Client.Ships;
using Ostrel.Rules.Catalogue;

namespace Ostrel.Client.Hub;

/// <summary>The card of the hub's current ship: who she is, what she wears, and how she rates against all ships.</summary>
public sealed class ShipInfo : HubPart
{
    private readonly List<ShipSynthesizedAttributeBar> _bars = [];

    public ShipTitle Title = null!;
    public PatternIcon Pattern = null!;
    public Template propertyBar = null!;

    /// <summary>The bars share its height.</summary>
    public Widget Bars = null!;

    public override void OnHubReady()
    {
        UserData player = UserData.Instance;
        player.OnPlayerShipChange += OnPlayerShipChange;
        AtEnd(() => player.OnPlayerShipChange -= OnPlayerShipChange);
    }

    /// <summary>Menus change the ship without bringing another.</summary>
    public override void OnHubShownAgain() => OnShipChange();

    protected override void OnCreated() => this.Observe(ShipTopics.PatternChanged, args => Pattern.Show(args.FirstOrDefault() as Pattern));

    private void OnPlayerShipChange(PlayerShip ship) => OnShipChange();

    private void OnShipChange()
    {
        if (MainSceneData.Instance.CurrentShip is not { } type)
            return;
        PlayerShip? ship = MainSceneData.Instance.CurrentPlayerShip;
        Node.Need<Widget>().Alpha = 1;
        Title.Show(type, ship);
        Pattern.Show(ItemManager.GetShipPatterns(type.ShipProtoId).FirstOrDefault(skin => skin.Id == ship?.DecorationItemId));

        List<ShipRating> ratings = ShipRating.Summary(type, ship);
        while (_bars.Count < ratings.Count)
            _bars.Add(propertyBar.Spawn(Bars.Node).Need<ShipSynthesizedAttributeBar>());
        for (int i = 0; i < _bars.Count; i++)
        {
            _bars[i].Node.Active = i < ratings.Count;
            if (i >= ratings.Count)
                continue;
            _bars[i].Node.Need<Widget>().Height = Bars.Height / ratings.Count;
            _bars[i].Show(ratings[i]);
        }
    }
}
