using System.Globalization;
using Keel;
using Orvanta.Common.Battle;
using Ostrel.Client.Battle;
using Ostrel.Client.Hub;
using Ostrel.Client.Ships;
using Ostrel.Client.Shop;

namespace Ostrel.Client.Modes;

/// <summary>Sets up a run of battles that the equipped ship fights by herself.</summary>
public sealed class SimulationModeView : Component
{
    private long _averageExp;

    public Sprite shipIcon = null!;
    public ShipTitle Ship = null!;
    public Label remainingCountLbl = null!,
        expectedExpLbl = null!,
        onceMaxLabel = null!;
    public Button addButton1 = null!,
        addButton5 = null!,
        maxButton = null!,
        resetButton = null!,
        startButton = null!;
    public TextInput inputCountFiled = null!;

    private static long MostInOneRun => VipManager.GetPrivilegeValue(PrivilegeId.MaxAutoPvpCount);

    private int Count
    {
        get => Parse(inputCountFiled.Text);
        set => inputCountFiled.Text = value > 0 ? value.ToString() : "";
    }

    public static int GetMax() => (int)Math.Clamp(UserData.Instance.GetDayRemainPvpEnergy(), 0, MostInOneRun);

    /// <summary>Returns the character, or 0 if the text would then be no number from 1 to the maximum.</summary>
    public static char Validate(string text, int charIndex, char addedChar)
    {
        string typed = text.Insert(charIndex, addedChar.ToString());
        return typed[0] != '0' && Parse(typed) is > 0 and int count && count <= GetMax() ? addedChar : '\0';
    }

    protected override void OnCreated()
    {
        inputCountFiled.Validator = Validate;
        this.Observe(PlayerTopics.PvpEnergyChanged, OnInputValueChanged);
    }

    protected override void OnShown()
    {
        UserData player = UserData.Instance;
        if (player.GetShip(player.EquipedShipId) is { } ship && GameDataManager.ShareManager.GetShipProto(ship.PiShipId) is { } type)
        {
            GameUtil.SetShipIcon(shipIcon, type.KeyName);
            Ship.Show(type, ship);
            _averageExp = type.Stars * 50 + 200;
        }
        Count = 0;
        OnInputValueChanged();
    }

    private static int Parse(string text) => int.TryParse(text, NumberStyles.None, CultureInfo.InvariantCulture, out int count) ? count : 0;

    private void OnInputValueChanged()
    {
        int left = GetMax() - Count;
        remainingCountLbl.Text = Localized.Text("SimulationModeTips1", UserData.Instance.GetDayRemainPvpEnergy());
        onceMaxLabel.Text = Localized.Text("SimulationModeTips4", MostInOneRun);
        expectedExpLbl.Text = Localized.Text("SimulationModeTips2", _averageExp * Count);
        startButton.CanPress = Count > 0;
        resetButton.CanPress = GetMax() > 0;
        addButton5.CanPress = left >= 5;
        addButton1.CanPress = maxButton.CanPress = left > 0;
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
        SimulationGameManager.Instance.ResetCombatCountAndEarings();
        SceneLoader.LoadScene(BattleEntry.QueueScene);
    }
}
