/*
 * Draws one component of the refit tree and reports clicks on it to the RefitPanel. Bind ties the
 * icon to a ship type and a component and must come first; UpdateIcon can then run again whenever
 * the choice or the player's progress changes. Its look follows from a RefitOffer worked out
 * afresh on each update, along with the player's record of the ship.
 */
using Keel;
using Orvanta.Common.proto;
using Ostrel.Client.Hub;
using Ostrel.Rules.Catalogue;

namespace Ostrel.Client.Ships;

/// <summary>A component in the refit menu: in use, in store, to be researched or still locked.</summary>
public sealed class RefitTreeItemIcon : Component
{
    private ShipProto _type = null!;

    public Sprite IconSprite = null!,
        ExperienceSprite = null!,
        Mark = null!;
    public Label Grade = null!,
        Status = null!;
    public Widget Arrows = null!;
    public Node Tips = null!,
        SelectBg = null!,
        OpensShips = null!;

    public Item ItemProto { get; private set; } = null!;

    /// <param name="index">Its place in the column, from 0.</param>
    /// <param name="opensShips">Other ships are researched after it.</param>
    public void Bind(ShipProto type, Item component, int index, bool opensShips)
    {
        _type = type;
        ItemProto = component;
        Node.Name = component.KeyName;
        IconSprite.Name = component.Icon;
        // The text is put together when the tip asks for it, so it reflects the ship's record at
        // that moment and not at binding.
        Node.Need<HoverTip>().Tell = () => TipsManmager.ShowSailorContentTips(Describe(), Node.Need<Widget>());
        (Grade.Text, Arrows.Node.Active, OpensShips.Active) = (GameUtil.GetRomanNumeralByLevel(index + 1), index > 0, opensShips);
    }

    public void UpdateIcon(bool isChosen)
    {
        // The offer's step says what could be done next with the component, and its obstacle says
        // whether something stands in the way.
        var offer = RefitOffer.For(new RefitChoice(_type, ItemProto));
        PlayerShip? record = UserData.Instance.GetResearchedPlayerShip(_type.ShipProtoId);
        // Locked and known don't exclude each other. A component in store with an obstacle gets
        // the locked frame and the lock mark, but keeps the bright text and the arrows of a known
        // one.
        bool isLocked = offer.Obstacle is not null,
            isKnown = offer.Step is RefitStep.InUse or RefitStep.Fit,
            isAsDelivered = UserData.Instance.GetShipByProto(_type.ShipProtoId) is null && _type.DefualtEquipItemList.Contains(ItemProto);
        // The order decides: being in use outranks a lock, and a lock outranks being ready for
        // research.
        Node.Need<Button>().NormalSprite =
            offer.Step is RefitStep.InUse ? "TreeOwned"
            : isLocked ? "TreeLocked"
            : offer.IsReadyResearch ? "TreeReady"
            : "TreeNext";
        IconSprite.Color = Grade.Color = isLocked && !isKnown ? Style("dim") : Style("text");
        Arrows.Color = Style(
            isKnown ? "info"
            : isLocked ? "line"
            : "accent"
        );
        (Mark.Name, Mark.Color) =
            offer.Step is RefitStep.InUse ? ("icon-check", Style("good")) : (isLocked ? "icon-lock" : "", Style("dim"));
        ExperienceSprite.Node.Active = offer.Step is RefitStep.ResearchComponent;
        // The guarded case for a ship the player doesn't have must stay ahead of the plain InUse
        // case, or her standard parts would read as fitted ones. A lease, where there is one,
        // replaces the usual words.
        Status.Text = offer.Step switch
        {
            RefitStep.ResearchComponent => GameUtil.ConvertToString(offer.Experience),
            RefitStep.InUse when isAsDelivered => Localized.Text("refit_standard"),
            RefitStep.InUse => LeaseOf(record) ?? Localized.Text("ShipAttributePanelLabel0"),
            RefitStep.Fit => LeaseOf(record) ?? Localized.Text("refit_in_store"),
            _ => Localized.Text("RentTag"),
        };
        Status.Color = Style(
            isKnown ? "soft"
            : isLocked ? "dim"
            : "text"
        );
        // A component at the Follow step draws attention until it has been seen today; at other
        // steps the hint depends on readiness for research.
        Tips.Active = offer.Step is RefitStep.Follow ? !RefitReminder.WasSeenToday(ItemProto) : offer.IsReadyResearch;
        SelectBg.Active = isChosen;
    }

    /// <summary>What the component is for, and what fitting it would change.</summary>
    private string Describe()
    {
        // Compares the ship's values with this component put in against her values as she is, and
        // drops lines without a change.
        PlayerShip? record = UserData.Instance.GetResearchedPlayerShip(_type.ShipProtoId);
        IEnumerable<string> changes = PropertyLine
            .Of(
                ItemProto,
                UserData.GetShipBasePropertyNameDict(_type, record, [ItemProto]),
                UserData.GetShipBasePropertyNameDict(_type, record)
            )
            .Where(line => line.Change.Length > 0)
            .Select(line => $"{line.Name} {PropertyLine.Tint(line.Change, line.IsBetter)}");
        return string.Join('\n', [Localized.Text(ItemProto.NameKey), $"[A9BDCF]{Localized.Text(ItemProto.Detail)}[-]", .. changes]);
    }

    private Color Style(string name) => Engine.Assets.Style.Color(name);

    /// <summary>
    /// Null if the ship has no record, the component isn't among those researched, or it isn't a
    /// season item; callers then fall back to their own text.
    /// </summary>
    private string? LeaseOf(PlayerShip? record) =>
        record?.Components?.ResearchedComponents.Find(known => known.ComponentId == ItemProto.Id) is { SeasonPassExclusive: true } lent
            ? GameUtil.CountDownTimeFormatStringForSeasonItem(true, lent.LeaseExpirationTime, isStopTime: true, hardMode: true)
            : null;

    private void OnClicked()
    {
        // Notes the component as seen, which UpdateIcon reads back through WasSeenToday.
        if (ItemProto.SeasonPassExclusive || _type.SeasonPassExclusive)
            RefitReminder.NoteSeen(ItemProto);
        Node.GetAbove<RefitPanel>()!.FocusItem = ItemProto;
    }
}
