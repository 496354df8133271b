/*
 * Carries out one press in stages. Start stops at an obstacle, then runs the checks that belong to
 * the step, and a failed check ends the press. Confirm puts the cost to the player and, once he
 * agrees, compares it with a fresh offer before the request goes out. Follow-up work waits for the
 * reply: a researched component is fitted there by a second request. The offer is taken once, when
 * the object is made, so each press needs a new object.
 */
using Keel;
using Orvanta.Common.proto;
using Ostrel.Client.Shop;
using Ostrel.Rules.Catalogue;

namespace Ostrel.Client.Ships;

/// <summary>One press of the refit menu's button: checks what is missing, asks the player, and sends the request.</summary>
/// <param name="chosenCost">Which of a component's alternative costs is paid.</param>
internal sealed class RefitActions(RefitChoice choice, int chosenCost)
{
    private readonly RefitOffer _offer = RefitOffer.For(choice);
    private readonly ShipProto _type = choice.Ship;

    private static UserData Player => UserData.Instance;

    private static MainUISwitchContrller Menus => MainUISwitchContrller.Instance;

    /// <summary>
    /// A component is paid with one of its costs, anything else with all: with two costs and
    /// chosenCost 1, a component yields just the second. Without costs this is empty, and
    /// CheckCosts has only the experience to check.
    /// </summary>
    private IEnumerable<RefitCost> Due => _offer.Step is RefitStep.ResearchComponent ? _offer.Costs.Skip(chosenCost).Take(1) : _offer.Costs;

    public void Start()
    {
        if (_offer.Obstacle is { } obstacle)
        {
            GameUtil.Alarm(obstacle);
            return;
        }
        switch (_offer.Step)
        {
            case RefitStep.View:
                Engine.Current.Singles.Get<RefitPanel>()!.ChangeFocusShip(choice.OtherShip!);
                break;
            case RefitStep.Follow:
                GameUtil.ActivityLink(_offer.Link, -1);
                break;
            case RefitStep.Fit:
                EquipComponent();
                break;
            case RefitStep.Sell when ShipSale.CheckAllowed(new ShipProgress(_type).Ship):
                Confirm(() => ShipSale.Sell(_type));
                break;
            // The checks stand in the guards: when one fails, no case matches and the press ends.
            // Costs come first, so a player who lacks both money and a berth hears of the costs
            // alone.
            case RefitStep.Buy when CheckCosts() && CheckBerth():
                Confirm(BuyShip);
                break;
            case RefitStep.ResearchShip when CheckCosts():
                Confirm(ResearchShip);
                break;
            case RefitStep.ResearchComponent when CheckCosts():
                Confirm(ResearchComponent);
                break;
        }
    }

    /// <summary>By way of the hub, which puts one of the player's own ships back in place of one that he only looked at.</summary>
    private static void GoToBattle()
    {
        Menus.ChangeMenu(MainUIMenu.Main);
        Menus.ChangeMenu(MainUIMenu.BattleModeSelect);
    }

    private static bool CheckPurse(RefitCost cost)
    {
        if (cost.IsAffordable || cost.Currency.Id != ItemId.Gold)
            return GameUtil.CheckCurrencyEnough(cost.Amount, cost.Currency.KeyName);
        GameUtil.LackOfResource(
            Localized.Text("LockOfGold"),
            GoToBattle,
            ExchangeGoldPanel.CreateExchangeGoldPanel,
            LackResourceKind.LackGold
        );
        return false;
    }

    private bool CheckCosts()
    {
        // Experience is checked first, and All stops at the first cost that fails, so the player
        // gets one message at a time.
        if (_offer.ExperienceAtHand >= _offer.Experience)
            return Due.All(CheckPurse);
        GameUtil.LackOfResource(
            Localized.Text("LockOfShipExp"),
            GoToBattle,
            ExchangeBattleExperiencePanel.CreateExchangeExpPanel,
            LackResourceKind.LackExp
        );
        return false;
    }

    private bool CheckBerth()
    {
        // A type with CanBuyByDiamond passes however many berths are taken; for others, 5 taken of
        // 5 seats is already too many.
        if (_type.CanBuyByDiamond || Player.BerthsTaken < Player.GetItem("ship_seats"))
            return true;
        GameUtil.Alert(Localized.Text("LackOfShipSeat"), () => UiRoot.Open<Prompt>("BuySeatPanel"));
        return false;
    }

    private void Confirm(Action confirmed)
    {
        UiRoot.Open<RefitTipsPanel>("RefitTipsPanel")?.BombBoxPrompt(choice, _offer with { Costs = [.. Due] }, Check);

        void Check()
        {
            var now = RefitOffer.For(choice);
            // What he was to pay for has come to him meanwhile: he must not be asked to sell it.
            if (now.Step != _offer.Step)
                return;
            // Costs are compared by value, so even a fall from 500 to 450 while the prompt was
            // open counts as a change. The press then starts over with the new cost.
            if (AgreedPrice.Holds(now.Costs.SequenceEqual(_offer.Costs)))
                confirmed();
            else
                new RefitActions(choice, chosenCost).Start();
        }
    }

    /// <summary>
    /// Costs[0] exists because an offer to buy carries exactly one cost unless it has an obstacle,
    /// and Start has already turned those away.
    /// </summary>
    private void BuyShip() =>
        GameUtil.BuyShip(
            _type.ShipProtoId,
            _offer.Costs[0].Amount,
            () =>
            {
                GameUtil.ShowItemsPanel([new PlayerItem { Id = _type.ShipProtoId, Value = 1 }], "buy_ship");
                ShopGoodManager.Instance.RefreshServerData("buy_ship_package");
            }
        );

    private void ResearchShip() =>
        Commands.Player.Exchange.Ask(
            new ExchangeRequest
            {
                TargetItemId = _type.ShipProtoId,
                PlayerShipId = _offer.Payer?.Id ?? 0,
                Count = 1,
            },
            _ =>
            {
                GameUtil.Infor(Localized.Text("refit_researched", _type.Name));
                // The earlier types are announced too and then looked at for elite status, as this
                // research may have been the last thing open on them. Celebrate passes over those
                // that are not newly elite.
                RefitManager.Instance.PostShipChange([_type, .. _type.PreShipProtos]);
                foreach (ShipProto earlier in _type.PreShipProtos)
                    EliteShips.Celebrate(earlier);
            }
        );

    private void ResearchComponent() =>
        Commands.Player.Research.Ask(
            new ResearchRequest
            {
                Type = ResearchType.component,
                ItemId = choice.Component!.Id,
                MinorItemId = _type.ShipProtoId,
                PriceType = "normal",
                PriceId = (int)Due.Select(cost => cost.Currency.Id).FirstOrDefault(),
                AgreedPrice = AgreedPrice.ForRequest(Due.Sum(cost => cost.Amount)),
            },
            _ =>
            {
                EquipComponent();
                EliteShips.Celebrate(_type);
            },
            textPrefix: "E_ResearchError_"
        );

    private void EquipComponent()
    {
        Item component = choice.Component!;
        if (Player.GetShipByProto(_type.ShipProtoId) is not { } ship)
            return;
        Commands.Player.SetShipInuseComponent.Ask(
            new SetShipComponentRequest
            {
                PlayerShipId = ship.Id,
                ShipComponentId = component.SubFaimilyId,
                ShipComponentItemId = component.Id,
            },
            _ =>
            {
                // The client's own record changes only on the reply, and before ShipChanged, so
                // that whoever reacts to that call finds the new component in use.
                Player.InusePlayerShipComponent(ship, component.SubFaimilyId, component.Id);
                UserData.ShipChanged(ship);
                GameUtil.Infor(Localized.Text("refit_fitted", Localized.Text(component.NameKey)));
            }
        );
    }
}
