/*
 * Draws what RefitOffer.For returns for the current choice and passes presses on to RefitActions.
 * Show is the one way in: a new choice, a tap on another cost and the timer all lead to it, and
 * each time it computes the offer afresh. The choice, the event and the index of the chosen cost
 * are kept between calls for the click handlers, which therefore rely on Show having run first.
 */
using Keel;
using Orvanta.Common.proto;
using Ostrel.Client.Live;
using Ostrel.Rules.Catalogue;

namespace Ostrel.Client.Ships;

/// <summary>Shows the <see cref="RefitOffer"/> for a choice: a line of advice, the costs, and the button.</summary>
public sealed class RefitActionArea : Component
{
    /// <summary>Seconds between two looks at a price that time changes: that of a loan, or of an event.</summary>
    private const double RepriceEvery = 5;

    private RefitChoice? _choice;

    private Activity? _event;

    /// <summary>Which of a component's alternative costs the player pays.</summary>
    private int _chosenCost;

    public Label Note = null!,
        Value = null!,
        ButtonName = null!;
    public Node ExperienceRow = null!,
        CostContainer = null!;
    public ProgressBar ExperienceBar = null!;
    public Template CostRow = null!;
    public Button Button = null!;

    /// <summary>Leads to the event that makes the component cheaper.</summary>
    public Node EventLink = null!;
    public Label EventName = null!;

    public void Show(RefitChoice choice)
    {
        var offer = RefitOffer.For(choice);
        // Only a different choice resets the chosen cost, so redrawing the same one keeps the
        // player's pick. The first affordable cost is preselected; FindIndex gives -1 if there is
        // none, which becomes 0.
        if (choice != _choice)
            _chosenCost = Math.Max(0, offer.Costs.ToList().FindIndex(cost => cost.IsAffordable));
        _choice = choice;
        Note.Text = NoteOn(choice, offer);
        Note.Node.Active = Note.Text.Length > 0;
        ExperienceRow.Active = offer.Experience > 0;
        if (ExperienceRow.Active)
        {
            Value.Text = $"[A9BDCF]{GameUtil.ConvertToString(offer.ExperienceAtHand)} /[-] {GameUtil.ConvertToString(offer.Experience)}";
            PriceLabel.ShowAffordable(Value, offer.ExperienceAtHand >= offer.Experience);
            // The row is active only for a cost above 0, so there is no division by 0; 900 at hand
            // for 600 fills the bar to 1, not 1.5.
            ExperienceBar.Value = Math.Min(1, offer.ExperienceAtHand / (float)offer.Experience);
        }
        CostContainer.Active =
            CostContainer.FillRows(CostRow, offer.Costs.Index(), (row, cost) => ShowCost(row, offer, cost.Index)).Count > 0;
        _event = offer.Event;
        EventLink.Active = _event is not null;
        if (_event is not null)
            EventName.Text = ActivityManager.TitleOf(_event);
        ShowButton(offer);
        // A pending look is dropped first, as Reprice itself comes back here and calls would
        // otherwise pile up. Only an offer to buy sets a new one.
        Unschedule(Reprice);
        if (offer.Step is RefitStep.Buy)
            Schedule(Reprice, after: RepriceEvery);
    }

    protected override void OnHidden() => Unschedule(Reprice);

    private static string NoteOn(RefitChoice choice, RefitOffer offer)
    {
        var progress = new ShipProgress(choice.OtherShip ?? choice.Ship);
        // The first matching arm wins, so the order counts: a ship still to be researched gets her
        // advice even with an obstacle, and missing earlier components are listed by name before
        // the general obstacle text can match.
        return offer switch
        {
            { Step: RefitStep.Buy, Obstacle: null } when progress.HoursOnLoan > 0 => LoanNote(progress),
            { Step: RefitStep.View or RefitStep.ResearchShip or RefitStep.Sell } or { Step: RefitStep.Buy, Obstacle: null } =>
                progress.Advice,
            { Obstacle: "ShipAttributePanelLabel6" } => Localized.Text("refit_needs", NamesOfEarlier(choice.Component!, progress)),
            { Obstacle: { } obstacle } => Localized.Text(obstacle),
            _ when choice.Component is { } component && ShipsOpenedBy(component.Id) is { Length: > 0 } names => Localized.Text(
                "refit_opens",
                names
            ),
            _ => "",
        };
    }

    private static string NamesOfEarlier(Item component, ShipProgress progress) =>
        string.Join(
            ", ",
            component
                .PreComponentItems(progress.Type.ShipProtoId)
                .Where(earlier => !UserData.HasComponent(progress.Record, earlier.Id))
                .Select(earlier => Localized.Text(earlier.NameKey))
        );

    /// <summary>
    /// Names the ships that have this component among their unlocks and of which the player has no
    /// record yet. If there are none, the empty text makes NoteOn pass on to its last arm.
    /// </summary>
    private static string ShipsOpenedBy(long component) =>
        string.Join(
            ", ",
            GameDataManager
                .ShareManager.AllShipProtos.Where(ship =>
                    ship.UnlockInfos.Exists(info => info.UnlockByItemId == component) && new ShipProgress(ship).Record is null
                )
                .Select(ship => ship.Name)
        );

    private static string LoanNote(ShipProgress progress)
    {
        string left = GameUtil.CountDownTimeFormatString(progress.Ship!.ExpiredAt, durationShip: true);
        (_, string share, int nextHours, string nextShare) = SystemConfigManager.Instance.GetShipDiscountRatio(progress.HoursOnLoan);
        if (share.Length == 0)
            return Localized.Text("TimeOfferNotice3", left);
        string then =
            nextHours > 0
                ? Localized.Text("TimeOfferNotice1", Localized.Text("hourLab", nextHours), nextShare)
                : Localized.Text("TimeOfferNotice2");
        return $"{Localized.Text("TimeOfferNotice0", left, share)}\n{then}";
    }

    private void ShowCost(Node row, RefitOffer offer, int index)
    {
        RefitCost cost = offer.Costs[index];
        // Only a component's costs are alternatives. A ship's are all due, so her rows get no mark
        // and no click.
        bool isSale = offer.Step is RefitStep.Sell,
            isChoice = offer is { Step: RefitStep.ResearchComponent, Costs.Count: > 1 };
        row.Name = cost.Currency.KeyName;
        row.Part<Label>("Text").Key =
            isSale ? "refit_sale_brings"
            : isChoice && index > 0 ? "refit_or_costs"
            : "Cost";
        // A cost of 450 that is usually 600 comes to 75%, shown as -25%; without a discount the
        // text is cleared.
        row.Part<Label>("Discount").Text = cost.Amount < cost.Usual ? $"-{100 - Math.Round(cost.Amount * 100.0 / cost.Usual)}%" : "";
        row.Part<Sprite>("Icon").Name = cost.Currency.Icon;
        Label amount = row.Part<Label>("Amount");
        amount.Text = GameUtil.ConvertToString(cost.Amount);
        PriceLabel.ShowAffordable(amount, isSale || cost.IsAffordable);
        row.Child("Chosen")!.Active = isChoice && index == _chosenCost;
        if (isChoice)
            row.Need<TouchArea>().Clicked.Add(() => ChooseCost(index));
    }

    /// <summary>
    /// Reprice shows the same choice again, which is why the new index survives the redraw.
    /// </summary>
    private void ChooseCost(int index)
    {
        _chosenCost = index;
        Reprice();
    }

    private void ShowButton(RefitOffer offer)
    {
        Button.Node.Active = offer.Step is not RefitStep.None;
        Button.CanPress = offer.Step is not RefitStep.InUse;
        ButtonName.Key = offer.Step switch
        {
            RefitStep.InUse => _choice!.Skin is null ? "ShipAttributePanelLabel0" : "Refit_AlreadyGet",
            RefitStep.Fit => "ShipAttributePanelLabel1",
            RefitStep.View => "ShipAttributePanelLabel3",
            RefitStep.Sell => "ShipAttributePanelLabel4",
            RefitStep.Buy => offer.Obstacle is null ? "ShipAttributePanelLabel7" : "CanNotBuyByDiamond",
            RefitStep.Follow => "Refit_Get",
            _ => "ShipAttributePanelLabel2",
        };
        // This governs the look only. A button that is not ready can still be pressed, unless the
        // thing is in use, and RefitActions then tells the player what is missing.
        bool isReady = offer is { Obstacle: null, IsAffordable: true, Step: not (RefitStep.Sell or RefitStep.InUse) };
        Button.NormalSprite =
            isReady ? "ButtonPrimary"
            : offer.Step is RefitStep.Sell or RefitStep.InUse ? "ButtonQuiet"
            : "ButtonSecondary";
        ButtonName.Color = Engine.Assets.Style.Color(
            isReady ? "onAccent"
            : Button.CanPress ? "text"
            : "soft"
        );
    }

    private void Reprice() => Show(_choice!);

    private void OnEventClick() => GameUtil.ActivityLink($"Activity.{_event!.Id}", -1);

    private void OnButtonClick() => new RefitActions(_choice!, _chosenCost).Start();
}
