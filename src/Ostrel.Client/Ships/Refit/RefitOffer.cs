using System.Text.Json;
using System.Text.Json.Nodes;
using Orvanta.Common.proto;
using Ostrel.Client.Live;
using Ostrel.Rules.Catalogue;

namespace Ostrel.Client.Ships;

public enum RefitStep
{
    None,
    View,
    ResearchShip,
    Buy,
    Sell,
    ResearchComponent,
    Fit,
    InUse,

    /// <summary>It is had somewhere else: follow the link.</summary>
    Follow,
}

/// <param name="Usual">The amount without discounts.</param>
public readonly record struct RefitCost(Item Currency, long Amount, long Usual)
{
    public bool IsAffordable => UserData.Instance.GetItem(Currency.Id) >= Amount;
}

/// <summary>What the refit menu's button does for a choice, and at what cost.</summary>
public sealed record RefitOffer(RefitStep Step)
{
    /// <summary>The experience that a research costs.</summary>
    public long Experience { get; init; }

    /// <summary>The ship whose experience pays before the player's own.</summary>
    public PlayerShip? Payer { get; init; }

    /// <summary>A component is paid with one of these, a ship with all. For a sale it is what the player gets.</summary>
    public IReadOnlyList<RefitCost> Costs { get; init; } = [];

    /// <summary>The key of the text that says why the step cannot be taken; null if nothing but its cost is in the way.</summary>
    public string? Obstacle { get; init; }

    public string Link { get; init; } = "";

    /// <summary>The event that makes a component cheaper.</summary>
    public Activity? Event { get; init; }

    public long ExperienceAtHand => Player.BattleExperience + (Payer?.Experience ?? 0);

    public bool IsAffordable =>
        ExperienceAtHand >= Experience
        && (
            Step is RefitStep.ResearchComponent && Costs.Count > 0
                ? Costs.Any(cost => cost.IsAffordable)
                : Costs.All(cost => cost.IsAffordable)
        );

    /// <summary>A component that can be researched and paid for now. Nobody is called to spend crystals in place of gold.</summary>
    public bool IsReadyResearch =>
        this is { Step: RefitStep.ResearchComponent, Obstacle: null, IsAffordable: true } && Costs.Take(1).All(cost => cost.IsAffordable);

    private static UserData Player => UserData.Instance;

    public static RefitOffer For(RefitChoice choice) =>
        choice switch
        {
            { Component: { } component } => ForComponent(new ShipProgress(choice.Ship), component),
            { OtherShip: not null } => new RefitOffer(RefitStep.View),
            { Skin: { } skin } => ForSkin(choice.Ship, skin),
            _ => ForShip(new ShipProgress(choice.Ship)),
        };

    private static RefitOffer ForShip(ShipProgress progress)
    {
        ShipProto type = progress.Type;
        if (progress.Ship is { ExpiredAt: 0 } own)
            return own.SeasonPassExclusive
                ? new(RefitStep.None)
                : new(RefitStep.Sell) { Costs = [Cost(ItemId.Gold, ShipSale.PriceOf(type))] };
        if (progress.Stage is ShipStage.Locked or ShipStage.Researchable)
            return new(RefitStep.ResearchShip)
            {
                Experience = type.ResearchExperience,
                Payer = progress.Teacher,
                Costs = [.. ItemManager.GetResearchCosts(type.ShipProtoId).Select(price => Cost(price.ItemId, price.PriceValue))],
                Obstacle = progress.Stage is ShipStage.Locked ? "LocalizeString222" : null,
            };
        if (type.Origin is [var (_, link), ..])
            return new(RefitStep.Follow) { Link = link };
        return type is { NotPurchase: false, BuyPrice: { } listed }
            ? new(RefitStep.Buy) { Costs = [Cost(listed.ItemId, listed.PriceValue) with { Amount = progress.Price }] }
            : new(RefitStep.Buy) { Obstacle = "ShipCanontBuy" };
    }

    private static RefitOffer ForComponent(ShipProgress progress, Item component)
    {
        (ShipProto type, PlayerShip? ship, PlayerShip? record) = (progress.Type, progress.Ship, progress.Record);
        string? obstacle =
            ship is null ? "ShipAttributePanelLabel5"
            : Player.IsShipExpired(ship) ? "船只已过期"
            : !UserData.HasPreComponentItem(ship, component.Id) ? "ShipAttributePanelLabel6"
            : null;
        if (ShipComponents.Fitted(type, record).Contains(component))
            return new(RefitStep.InUse);
        if (UserData.HasComponent(record, component.Id))
            return new(RefitStep.Fit) { Obstacle = obstacle };
        if (component.SeasonPassExclusive || type.SeasonPassExclusive)
            return LinkIn(component.link) is { } link ? new(RefitStep.Follow) { Link = link } : new(RefitStep.None);
        return new(RefitStep.ResearchComponent)
        {
            Experience = ItemManager.GetResearchExperience(component.Id),
            Payer = ship,
            Costs = [.. ItemManager.GetResearchCosts(component.Id).Select(Discounted)],
            Obstacle = obstacle,
            Event = ActivityManager.Instance.GetShipComponentActivity(type.ShipProtoId, component.Id),
        };

        RefitCost Discounted(Price price, int index) =>
            Cost(price.ItemId, price.PriceValue) with
            {
                Amount = ShipProgress.Prices.Research(type.ShipProtoId, component, price, index),
            };
    }

    private static RefitOffer ForSkin(ShipProto type, Pattern skin)
    {
        if (Pattern.GetPatternCountOnItsShip(skin.Id) > 0)
            return new(RefitStep.InUse);
        string link = LinkIn(skin.Origin) ?? nameof(MainUIMenu.PatternSelect);
        bool needsShip = link == nameof(MainUIMenu.PatternSelect) && Player.GetShipByProto(type.ShipProtoId) is null;
        return new(RefitStep.Follow) { Link = link, Obstacle = needsShip ? "GetShipFirst" : null };
    }

    private static RefitCost Cost(long currency, long amount) => new(ItemManager.ItemDictionary[currency], amount, amount);

    /// <summary>The tables hold a link as a list of places in JSON, or as it is.</summary>
    private static string? LinkIn(string text)
    {
        if (text is "" or ActivityLinks.None)
            return null;
        try
        {
            return Json.Parse(text) is JsonArray and [JsonObject first, ..] ? (string?)first["link"] : null;
        }
        catch (JsonException)
        {
            return text;
        }
    }
}
