using Keel;

namespace Ostrel.Client.Ships;

/// <summary>Narrows the strip to some of the ships, and remembers the player's choice.</summary>
public sealed class ShipFilter : Component
{
    public ShipChoices Choices = null!;
    public ShipSelectPanel Ships = null!;

    /// <summary>Holds the toggles, and shows while the filter is open.</summary>
    public Node ChoiceMenu = null!;

    public Sprite Mark = null!;
    public Label Note = null!,
        Ratio = null!;

    /// <summary>Shows while anything is chosen.</summary>
    public Node InUse = null!;

    private bool _isRestored;

    /// <summary>Closes the filter, and applies the player's choice: at first the stored one.</summary>
    public void Init()
    {
        Open(false);
        if (!_isRestored)
            foreach (Toggle toggle in Choices.Toggles)
                toggle.SetSilently(Engine.Preferences.Has(KeyOf(toggle)));
        _isRestored = true;
        FilterAllShip();
    }

    /// <summary>Drops the player's choice.</summary>
    public void ShowAll()
    {
        Choices.Reset();
        SaveFilterType();
    }

    protected override void OnHidden() => Open(false);

    private static string KeyOf(Toggle toggle) => $"{toggle.Node.Name}{UserData.Instance.Info?.Id}";

    private void FilterAllShip()
    {
        InUse.Active = Choices.IsInUse;
        Note.Key = Choices.IsInUse ? "AutoRearEnd" : "NotRearEnd";
        Ships.FilterShip(card => Choices.Passes(card.ShipProto, card.PlayerShip));
    }

    private void SaveFilterType()
    {
        foreach (Toggle toggle in Choices.Toggles)
        {
            if (toggle.IsOn)
                Engine.Preferences.Set(KeyOf(toggle), ShipChoices.ValueOf(toggle));
            else
                Engine.Preferences.Delete(KeyOf(toggle));
        }
    }

    private void Open(bool isOpen)
    {
        if (ChoiceMenu.Active == isOpen)
            return;
        ChoiceMenu.Active = Mark.FlipY = isOpen;
        if (isOpen)
            ChoiceMenu.RestartTweens();
        Ratio.Text = FirstWins.AreOn ? $"×{FirstWins.Ratio}" : "";
    }

    private void OnBtnShipFilter() => Open(!ChoiceMenu.Active);

    private void OnBtnClose()
    {
        SaveFilterType();
        Open(false);
    }

    private void OnBtnReset()
    {
        if (!Choices.IsInUse)
        {
            GameUtil.Infor("ShipFilterTips");
            return;
        }
        ShowAll();
    }
}
