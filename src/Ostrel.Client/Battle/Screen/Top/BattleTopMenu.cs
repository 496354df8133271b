/*
 * Reads the battle anew each frame for the clock, both scores and the sunk ships, and rebuilds the
 * ship icons only when they are out of date. A new battle report merely marks them stale, and the
 * next OnFrame rebuilds them; a notification can also call CreatePlayerShipIcons directly. The
 * list of ship and icon pairs links the two halves: FillSide adds to it, and OnFrame walks it to
 * darken icons.
 */
using System.Numerics;
using Keel;
using Orvanta.Common.Battle;
using Orvanta.Common.proto;

namespace Ostrel.Client.Battle;

/// <summary>The top bar: the time left, the ships each side has sunk, and a symbol for every ship, dark once she has sunk.</summary>
[Single]
public sealed class BattleTopMenu : Component
{
    /// <summary>
    /// The widest spacing between icons; FillSide goes below it when a side has too many ships to
    /// fit.
    /// </summary>
    private const float IconStep = 44;

    public Numerals ItemCountDown = null!,
        LhsLabel = null!,
        RhsLabel = null!;
    public Widget LeftPart = null!,
        RightPart = null!;
    public Template ShipTypeIconProto = null!;
    public Color SunkColor;

    /// <summary>The boxes collected in a campaign battle; its script fills the count.</summary>
    public Node RewardBox = null!;
    public Label BoxCountLabel = null!;

    public Node SituationButton = null!;

    private readonly List<(PlayerShipData Ship, Sprite Icon)> _icons = [];
    private BattleManager _battle = null!;
    private BattleSituationPanel? _scoreboard;
    /// <summary>
    /// Starts true, so the first frame builds the icons without waiting for a report.
    /// </summary>
    private bool _areIconsStale = true;

    public static BattleTopMenu? Instance => Engine.Current.Singles.Get<BattleTopMenu>();

    /// <summary>A campaign battle names its special enemies by player id: they get no icon.</summary>
    public Func<long, bool>? IsSpecialEnemy { get; set; }

    public void CreatePlayerShipIcons()
    {
        _areIconsStale = false;
        // FillSide destroys the old icons, so their pairs must go too, or OnFrame would go on
        // colouring destroyed sprites.
        _icons.Clear();
        // With no IsSpecialEnemy set, everybody gets an icon. A side without ships yields an empty
        // sequence, not an error.
        ILookup<bool, BattleReportItem> sides = _battle
            .UnsafeGetReport()
            .Items.Where(item => IsSpecialEnemy?.Invoke(item.PlayerId) != true)
            .ToLookup(item => item.Alliance == _battle.GetMyAlliance());
        FillSide(LeftPart, [.. sides[true]], isAlly: true);
        FillSide(RightPart, [.. sides[false]], isAlly: false);
    }

    public void OnBackButtonClicked()
    {
        // Settings open only while the battle runs and nothing locks the interface.
        if (_battle is { GamePrepareFinished: true, IsBattleEnd: false } && !Engine.Ui.Locks.IsLocked)
            UiRoot.Open<Widget>("SettingPanel");
    }

    public void OnSituationButtonClicked()
    {
        // Pressing again while the panel exists opens no second one.
        if (!_scoreboard.Exists())
            _scoreboard = UiRoot.Open<BattleSituationPanel>("BattleSituationPanel");
    }

    protected override void OnCreated()
    {
        _battle = BattleManager.Current;
        // Only sets the flag, so several reports within one frame cost a single rebuild.
        this.Observe(_battle.OnBattleReportAdd, () => _areIconsStale = true);
        this.Observe(PVPBattleController.CreatePlayerShipIconsNotify, CreatePlayerShipIcons);
        // Also in a tutorial, which hides the bar.
        this.Observe(Engine.Ui.Escaped, OnBackButtonClicked);
        RewardBox.Active = BattleManager.Mode == BattleManager.BattleMode.PVE;
        SituationButton.Active = BattleManager.IsMatch;
        Node.Active = !GameScene.IsInBattleTutorial();
    }

    protected override void OnFrame()
    {
        Node.Active = !_battle.IsBattleEnd;
        if (_areIconsStale)
            CreatePlayerShipIcons();
        DisplayTime();
        LhsLabel.Show(_battle.Score.AllianceScore);
        RhsLabel.Show(_battle.Score.EnemyScore);
        // Comes after the rebuild, which gives every icon its side's colour, so ships already sunk
        // turn dark again in the same frame.
        foreach ((PlayerShipData ship, Sprite icon) in _icons)
            if (ship.IsSunk)
                icon.Color = SunkColor;
    }

    private void OnSituationKeyReleased() => _scoreboard?.Cancel();

    /// <summary>From the middle outwards; many ships move closer together.</summary>
    private void FillSide(Widget part, List<BattleReportItem> players, bool isAlly)
    {
        part.Node.DestroyChildren();
        // In a part 440 wide, ten ships stand 44 apart and twenty stand 22 apart. Counting at
        // least one avoids dividing by zero on an empty side.
        float step = MathF.Min(IconStep, part.Width / Math.Max(players.Count, 1));
        foreach ((int index, BattleReportItem player) in players.Index())
        {
            PlayerShipData ship = _battle.PlayerBattleDatas[player.PlayerId].ShipData;
            Sprite icon = ShipTypeIconProto.Spawn(part.Node).Need<Sprite>();
            icon.Name = ShipSymbols.OutlinedOf(GameShip.TypeOf(GameDataManager.ShareManager.GetShipProto(ship.PiShipId)?.ShipType));
            (icon.Color, icon.FlipY) = (ShipSymbols.ColorOf(isAlly), !isAlly);
            // Measured from the part's centre. With width 440 and step 44 the first ally sits at
            // 198 and the tenth at -198; enemies mirror this.
            icon.Node.LocalPosition = new Vector3((part.Width / 2 - step * (index + 0.5f)) * (isAlly ? 1 : -1), 0, 0);
            _icons.Add((ship, icon));
        }
    }

    private void DisplayTime()
    {
        // A time that has run below zero shows as 00:00.
        long seconds = Math.Max(_battle.RestTime, 0);
        Span<char> text = stackalloc char[16];
        (seconds / 60).TryFormat(text, out int length, "D2");
        text[length++] = ':';
        (seconds % 60).TryFormat(text[length..], out _, "D2");
        // The seconds take exactly two digits, hence the 2. 125 seconds read "02:05", and minutes
        // may grow beyond two digits.
        ItemCountDown.Show(text[..(length + 2)]);
        ItemCountDown.Color = _battle.RestTimeColor;
    }
}
