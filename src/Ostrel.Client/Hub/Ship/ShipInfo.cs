using System.Numerics;
using Keel;
using Orvanta.Common.proto;
using Ostrel.Client.Ships;
using Ostrel.Rules.Catalogue;

namespace Ostrel.Client.Hub;

/// <summary>The card of the hub's current ship: who she is, what she wears, and how she rates against all ships.</summary>
public sealed class ShipInfo : HubPart
{
    private const float FoldSeconds = 0.25f,
        WindowMargin = 28;

    private readonly List<ShipSynthesizedAttributeBar> _bars = [];

    public ShipTitle Title = null!;
    public PatternIcon Pattern = null!;

    /// <summary>Shows on a ship that is only lent.</summary>
    public CountDownLabel Lease = null!;
    public Template Property = null!;

    /// <summary>The bars share its height.</summary>
    public Widget Bars = null!;

    /// <summary>The arrow on the handle that folds the card.</summary>
    public Sprite Mark = null!;

    private static string FoldKey => $"ShipInfoMoveState{UserData.Instance.Info?.Id}";

    public override void OnHubReady()
    {
        if (Engine.Preferences.Has(FoldKey) && Engine.Preferences.GetInt(FoldKey) == 0)
            Fold(true);
        this.Observe(PlayerTopics.ShipRecordChanged, OnShipChange);
    }

    /// <summary>Menus change the ship without bringing another.</summary>
    public override void OnHubShownAgain() => OnShipChange();

    protected override void OnCreated() => this.Observe(ShipTopics.PatternChanged, args => Pattern.Show(args.FirstOrDefault() as Pattern));

    private void OnMoveClicked()
    {
        Fold(!Mark.FlipX);
        Engine.Preferences.Set(FoldKey, Mark.FlipX ? 0 : 1);
    }

    /// <summary>A folded card lies beyond the window's right side, and only its handle shows.</summary>
    private void Fold(bool isFolded)
    {
        Mark.FlipX = isFolded;
        float way = Node.Parent!.Need<Widget>().Width + WindowMargin;
        Node.GetOrAdd<TweenShift>().Go(new Vector2(isFolded ? way : 0, 0), FoldSeconds);
    }

    private void OnShipChange()
    {
        if (MainSceneData.Instance.CurrentShip is not { } type)
            return;
        PlayerShip? ship = MainSceneData.Instance.CurrentPlayerShip;
        Node.Need<Widget>().Alpha = 1;
        Title.Show(type, ship);
        Pattern.Show(ItemManager.GetShipPatterns(type.ShipProtoId).FirstOrDefault(skin => skin.Id == ship?.DecorationItemId));
        Lease.Node.Active = ship is { ExpiredAt: not 0 };
        if (Lease.Node.Active)
            Lease.CountTo(ship!.ExpiredAt);

        List<ShipRating> ratings = ShipRating.Summary(type, ship);
        while (_bars.Count < ratings.Count)
            _bars.Add(Property.Spawn(Bars.Node).Need<ShipSynthesizedAttributeBar>());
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
