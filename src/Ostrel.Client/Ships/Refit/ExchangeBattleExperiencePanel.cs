/*
 * Keeps two inputs for one deal in step: the number of diamonds, which is the value that counts,
 * and the experience it buys, which is derived from it. UpdatePanel reloads the rate, the elite
 * ships and the limits at the start and when activities change, then has ShowAmounts redraw the
 * texts. The exchange button checks and asks, and Exchange sends the request once the player
 * agrees, with Draw splitting the experience over the ships.
 */
using System.Globalization;
using Keel;
using Orvanta.Common.proto;
using Ostrel.Client.Shop;

namespace Ostrel.Client.Ships;

/// <summary>Turns the experience of elite ships into experience for every ship, for diamonds. The player sets either amount.</summary>
[Single]
public sealed class ExchangeBattleExperiencePanel : Component
{
    private const long UsualRate = 75;

    private List<PlayerShip> _eliteShips = [];
    private long _rate;

    public CountChooser Diamonds = null!;
    public TextInput Amount = null!;
    public Label RateLabel = null!,
        ShipExperienceNumLabel = null!,
        SelectedDiamondNumLabel = null!;

    private static UserData Player => UserData.Instance;

    private long Available => _eliteShips.Sum(ship => ship.Experience);

    public static void CreateExchangeExpPanel()
    {
        if (Engine.Current.Singles.Get<ExchangeBattleExperiencePanel>() is { } open)
            open.Node.Index = int.MaxValue;
        else
            UiRoot.Open<ExchangeBattleExperiencePanel>("ExchangeExp");
    }

    /// <summary>Takes an amount of experience from ships, emptying one after the other.</summary>
    public static IEnumerable<DecreaseShipExperience> Draw(IEnumerable<PlayerShip> ships, long amount)
    {
        // With 100 wanted from ships that hold 60, 0 and 70, this yields 60 and 40 and passes over
        // the empty ship. If the ships hold too little, the parts sum to less than the amount, so
        // callers must stay within the total.
        foreach (PlayerShip ship in ships)
        {
            long taken = Math.Min(amount, ship.Experience);
            if (taken > 0)
                yield return new DecreaseShipExperience { ShipId = ship.Id, Experience = taken };
            amount -= taken;
        }
    }

    protected override void OnStarted()
    {
        EliteShips.DeclareAll();
        this.Observe(PlayerTopics.ActivitiesChanged, UpdatePanel);
        UpdatePanel();
    }

    private void UpdatePanel()
    {
        _rate = ShipProgress.Prices.ExperienceRate(
            GameDataManager.ShareManager.GetGameOption("exchange_battle_experience_rate", UsualRate)
        );
        _eliteShips = Player.Ships?.Ships.FindAll(GameUtil.IsEliteShip) ?? [];
        RateLabel.Text = "1 = " + GameUtil.ConvertToString(_rate);
        // The limit is what both ships and purse allow: 1000 experience at a rate of 75 gives 13,
        // but 5 if the player has only 5 diamonds. At a limit of 0 the least value drops to 0 too,
        // since Clamp throws if its bounds cross.
        int most = (int)Math.Clamp(Math.Min(_rate > 0 ? Available / _rate : 0, Player.GetItem("diamond")), 0, int.MaxValue);
        (Diamonds.Least, Diamonds.Most, Diamonds.Value) = (Math.Min(1, most), most, Math.Clamp(Diamonds.Value, Math.Min(1, most), most));
        ShowAmounts();
    }

    /// <summary>What is being typed stays as it is until the player leaves the field.</summary>
    private void ShowAmounts()
    {
        long experience = Diamonds.Value * _rate;
        if (!Amount.HasFocus)
            Amount.SetSilently(experience.ToString(CultureInfo.InvariantCulture));
        ShipExperienceNumLabel.Text = $"{GameUtil.ConvertToString(experience)} / {GameUtil.ConvertToString(Available)}";
        SelectedDiamondNumLabel.Text =
            _eliteShips.Count == 0 ? Localized.Text("exchange_exp_none") : Localized.Text("CostDiamondLable", Diamonds.Value);
    }

    private void InputExperienceChange(string typed)
    {
        // Rounds up to whole diamonds: at a rate of 75, typing 75 gives 1 and 76 gives 2.
        if (_rate > 0 && GameUtil.IsNumber(typed, out long experience))
            Diamonds.Value = (int)Math.Min(Diamonds.Most, ((experience - 1) / _rate) + 1);
    }

    private void OnExchangeButtonClick()
    {
        long diamonds = Diamonds.Value,
            experience = diamonds * _rate;
        // Without diamonds the chooser stands at 0, so the check asks for at least 1 instead of a
        // cost of nothing.
        if (_rate < 1 || Available < _rate)
            GameUtil.Infor("NoShipExperience");
        else if (GameUtil.CheckCurrencyEnough(Math.Max(1, diamonds), "diamond"))
            GameUtil
                .LoadGoodsBuyComfrimPanel()
                ?.ComfirmExchangTip(
                    Localized.Text("exchange_exp_ask", diamonds, GameUtil.ConvertToString(experience)),
                    () => Exchange(diamonds, experience)
                );
    }

    private void Exchange(long diamonds, long experience)
    {
        // The rate can change while the question is open: 10 diamonds agreed at 75 are 750
        // experience, but at a rate of 80 the product is 800, and nothing is sent.
        if (!AgreedPrice.Holds(diamonds * _rate == experience))
            return;
        var request = new ExchangeBattleExperienceRequest { Count = diamonds };
        request.DecreaseShipExperiences.AddRange(Draw(_eliteShips, experience));
        Commands.Player.ExchangeBattleExperience.Ask(
            request,
            _ => GameUtil.ShowItemsPanel([new PlayerItem { Id = ItemId.BattleExperience, Value = experience }], "exchange_experience")
        );
    }
}
