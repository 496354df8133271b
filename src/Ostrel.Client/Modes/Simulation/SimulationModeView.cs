/*
 * Lets the player choose how many automatic battles to fight, and starts them. The text of
 * CountInput is the one store of that number: the buttons write it through Count, and
 * OnInputValueChanged reads it back to set labels and buttons. Start hands the number to
 * BattleManager.AutoCombatCount, which SimulationGameManager counts down after each battle.
 */
using System.Globalization;
using Keel;
using Orvanta.Common.Battle;
using Ostrel.Client.Battle;
using Ostrel.Client.Ships;
using Ostrel.Client.Shop;

namespace Ostrel.Client.Modes;

/// <summary>Sets up a run of battles that the equipped ship fights by herself.</summary>
public sealed class SimulationModeView : Component
{
    private long _averageExp;

    public Sprite ShipIcon = null!;
    public ShipTitle Ship = null!;
    public Label Remaining = null!,
        ExpectedExperience = null!,
        MostAtOnce = null!;
    public Button AddOne = null!,
        AddFive = null!,
        Max = null!,
        Reset = null!,
        Start = null!;
    public TextInput CountInput = null!;

    private static long MostInOneRun => VipManager.GetPrivilegeValue(PrivilegeId.MaxAutoPvpCount);

    private int Count
    {
        get => Parse(CountInput.Text);
        set => CountInput.Text = value > 0 ? value.ToString() : "";
    }

    /// <summary>
    /// The smaller of the day's energy and the limit per run: energy 30 with a limit of 20 gives
    /// 20, and energy below 0 gives 0.
    /// </summary>
    public static int GetMax() => (int)Math.Clamp(UserData.Instance.GetDayRemainPvpEnergy(), 0, MostInOneRun);

    /// <summary>Returns the character, or 0 if the text would then be no number from 1 to the maximum.</summary>
    public static char Validate(string text, int charIndex, char addedChar)
    {
        string typed = text.Insert(charIndex, addedChar.ToString());
        // The first digit is tested apart because Parse would take "012" as 12. Typing 2 after "1"
        // gives "12", which passes if the maximum is 12 or more.
        return typed[0] != '0' && Parse(typed) is > 0 and int count && count <= GetMax() ? addedChar : '\0';
    }

    protected override void OnCreated()
    {
        CountInput.Validator = Validate;
        this.Observe(PlayerTopics.PvpEnergyChanged, OnInputValueChanged);
    }

    protected override void OnShown()
    {
        UserData player = UserData.Instance;
        if (player.GetShip(player.EquipedShipId) is { } ship && GameDataManager.ShareManager.GetShipProto(ship.PiShipId) is { } type)
        {
            GameUtil.SetShipIcon(ShipIcon, type.KeyName);
            Ship.Show(type, ship);
            // A ship of 3 stars gives 3 * 50 + 200 = 350 a battle, so 4 battles show 1400.
            _averageExp = type.Stars * 50 + 200;
        }
        Count = 0;
        OnInputValueChanged();
    }

    private static int Parse(string text) => int.TryParse(text, NumberStyles.None, CultureInfo.InvariantCulture, out int count) ? count : 0;

    private void OnInputValueChanged()
    {
        // With a maximum of 20 and 17 chosen, 3 are left: AddFive is barred, AddOne and Max are
        // not.
        int left = GetMax() - Count;
        Remaining.Text = Localized.Text("SimulationModeTips1", UserData.Instance.GetDayRemainPvpEnergy());
        MostAtOnce.Text = Localized.Text("SimulationModeTips4", MostInOneRun);
        ExpectedExperience.Text = Localized.Text("SimulationModeTips2", _averageExp * Count);
        Start.CanPress = Count > 0;
        Reset.CanPress = GetMax() > 0;
        AddFive.CanPress = left >= 5;
        AddOne.CanPress = Max.CanPress = left > 0;
    }

    private void OnAddButton1Clicked() => Count = Math.Min(GetMax(), Count + 1);

    private void OnAddButton5Clicked() => Count = Math.Min(GetMax(), Count + 5);

    private void OnMaxButtonClicked() => Count = GetMax();

    private void OnResetButtonClicked() => Count = 0;

    private void OnAddRemainCountClicked() => GameUtil.BuyResourceComfirmPanel(0);

    private void OnStartButtonClicked()
    {
        PVPBattleController.PVPMode = PVPBattleController.Mode.Simulation;
        BattleManager.AutoCombatCount = Count;
        // The totals outlive restarts, so what an earlier run left would be added to this one.
        SimulationGameManager.Instance.ResetCombatCountAndEarings();
        SceneLoader.LoadScene(BattleEntry.QueueScene);
    }
}
