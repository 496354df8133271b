using Keel;

namespace Ostrel.Client.Ships;

/// <summary>
/// Narrows the strip to some of the ships. Choices of one kind widen each other, those of different kinds narrow. The name
/// of a toggle says what it chooses: "tgl", the letter of its kind, and a value.
/// </summary>
public sealed class ShipFilter : Component
{
    private const char Nation = 'F',
        Grade = 'L',
        FirstWin = 'E',
        Class = 'T',
        Premium = 'G';
    private const int KindAt = 3;

    private Toggle[] _toggles = [];

    public ShipSelectPanel shipParent = null!;

    /// <summary>Holds the toggles, and shows while the filter is open.</summary>
    public Node parentGo = null!;

    public Sprite sprMark = null!;
    public Label labTips = null!,
        ratioTip = null!;

    /// <summary>Shows while anything is chosen.</summary>
    public Node InUse = null!;

    private IEnumerable<Toggle> Chosen => _toggles.Where(toggle => toggle.IsOn);

    /// <summary>Closes the filter, adds the player's stored choice, and applies it.</summary>
    public void Init()
    {
        if (_toggles.Length == 0)
        {
            _toggles = [.. parentGo.AllBelow<Toggle>()];
            foreach (Toggle toggle in _toggles)
                toggle.Changed.Add(_ => FilterAllShip());
        }
        Open(false);
        foreach (Toggle toggle in _toggles.Where(toggle => Engine.Preferences.Has(KeyOf(toggle))))
            toggle.SetSilently(true);
        FilterAllShip();
    }

    protected override void OnHidden() => Open(false);

    private static string KeyOf(Toggle toggle) => $"{toggle.Node.Name}{UserData.Instance.Info?.Id}";

    private static string ValueOf(Toggle toggle) => toggle.Node.Name[(KindAt + 1)..];

    private static bool Matches(ShipIconForSelect card, char kind, string value) =>
        kind switch
        {
            Nation => card.ShipProto.ShipNation.KeyName == value,
            Grade => $"{card.ShipProto.Stars}" == value,
            Class => card.ShipProto.ShipType == value,
            FirstWin => !FirstWins.AreOn || FirstWins.IsOpenTo(card.PlayerShip),
            Premium => card.ShipProto.CanBuyByDiamond,
            _ => false,
        };

    private void FilterAllShip()
    {
        ILookup<char, string> kinds = Chosen.ToLookup(toggle => toggle.Node.Name[KindAt], ValueOf);
        InUse.Active = kinds.Count > 0;
        labTips.Key = kinds.Count > 0 ? "AutoRearEnd" : "NotRearEnd";
        shipParent.FilterShip(card => kinds.All(kind => kind.Any(value => Matches(card, kind.Key, value))));
    }

    private void SaveFilterType()
    {
        foreach (Toggle toggle in _toggles)
        {
            if (toggle.IsOn)
                Engine.Preferences.Set(KeyOf(toggle), ValueOf(toggle));
            else
                Engine.Preferences.Delete(KeyOf(toggle));
        }
    }

    private void Open(bool isOpen)
    {
        if (parentGo.Active == isOpen)
            return;
        parentGo.Active = sprMark.FlipY = isOpen;
        if (isOpen)
            parentGo.RestartTweens();
        ratioTip.Text = FirstWins.AreOn ? $"×{FirstWins.Ratio}" : "";
        NotificationCenter.DefaultCenter.PostNotification(HubTopics.MoveCornerButtons, isOpen);
    }

    private void OnBtnShipFilter() => Open(!parentGo.Active);

    private void OnBtnClose()
    {
        SaveFilterType();
        Open(false);
    }

    private void OnBtnReset()
    {
        if (!Chosen.Any())
        {
            GameUtil.Infor("ShipFilterTips");
            return;
        }
        foreach (Toggle toggle in _toggles)
            toggle.SetSilently(false);
        FilterAllShip();
        SaveFilterType();
    }
}
