using System.Numerics;
using Keel;
using Orvanta.Common.Battle;
using Orvanta.Common.proto;
using Ostrel.Client.Battle;

namespace Ostrel.Client.Tutorials;

/// <summary>The moments of a first match that deserve a word. Each text is called "pvp_guide_" and the name.</summary>
public enum PVPTipType
{
    match_ship_type,
    how_to_play,
    battle_duration,
    battle_sides_0,
    battle_sides_1,
    mini_map,
    kill_one,
    occupy,
    waiting_time,
    load_explosive,
    load_piercing,
    behind_on_points,
}

/// <summary>A tip, and the part of the screen that it is about.</summary>
public sealed class PVPGuideTip : Component
{
    public PVPTipType Type;

    /// <summary>A <see cref="ControlPath"/>.</summary>
    [NameOf("control")]
    public string Path = "";

    /// <summary>Shows during so many of the player's first matches.</summary>
    public int Matches = 1;

    /// <summary>Between the two, where something else must stay in view.</summary>
    public float Distance = 24;
}

/// <summary>Explains the first matches while they go on: each tip once, one after the other.</summary>
[Single]
public sealed class PVPGuideManager : Component
{
    private const int MatchesGuided = 3;
    private const double ScanSeconds = 0.3;

    /// <summary>A little more damage is not worth the time to load anew.</summary>
    private const double WorthLoading = 1.5;
    private const float EdgeMargin = 24;

    public Node Tips = null!;
    public Flash Bubble = null!;
    public Label TipsLabel = null!;
    public Node TopArrow = null!;

    /// <summary>Lies around what the tip is about, if the bubble keeps its distance.</summary>
    public ControlMark Mark = null!;

    private readonly HashSet<PVPTipType> _shown = [];
    private Widget? _control;
    private PVPTipType _current;

    /// <summary>The player has not fought a match yet.</summary>
    public static bool ShouldShowPVPTips => UserData.Instance.BattlesFought == 0;

    /// <summary>There are tips left for his next matches.</summary>
    public static bool IsNeeded => UserData.Instance.BattlesFought < MatchesGuided;

    /// <summary>The tips lie above all panels: they would hide the scoreboard, and shine through the shade around an open panel.</summary>
    private static bool IsCovered =>
        IsFighting && (MouseCapture.IsPanelOpen || Engine.Current.Singles.Get<BattleSituationPanel>() is not null);

    /// <summary>The loading screen stays for a while over the battle that has begun to load.</summary>
    private static bool IsFighting => BattleManager.Instance is not null && !IsLoading;

    private static bool IsLoading => Engine.Current.Singles.Get<BattleLoadingScene>() is not null;

    public bool IsFinished(PVPTipType type) => _shown.Contains(type);

    protected override void OnCreated()
    {
        Node.KeepAcrossScenes();
        Schedule(Scan, after: ScanSeconds, every: ScanSeconds);
    }

    /// <summary>A tip goes with what it is about. One that an open panel cut short comes again.</summary>
    protected override void OnFrame()
    {
        if (Bubble.Node.Active && IsCovered)
        {
            Bubble.Node.Active = false;
            _shown.Remove(_current);
        }
        if (Bubble.Node.Active && _control is not { IsShown: true, IsDestroyed: false })
            Bubble.Node.Active = false;
        if (!Bubble.Node.Active)
            Mark.Show(null);
    }

    private static bool IsDue(PVPTipType type)
    {
        if (type is PVPTipType.match_ship_type or PVPTipType.how_to_play or PVPTipType.waiting_time)
            return IsLoading;
        return BattleManager.Instance is { GamePrepareFinished: true, IsBattleEnd: false } battle
            && type switch
            {
                PVPTipType.mini_map => battle.GetAllShips().Exists(static ship => ship is { isAlliance: false, Lighten: true }),
                PVPTipType.kill_one => battle.Score.AllianceScore > 0,
                PVPTipType.load_explosive => IsWorthLoading(explosive: true),
                PVPTipType.load_piercing => IsWorthLoading(explosive: false),
                PVPTipType.behind_on_points => GameShip.playerShip is { isSunk: false }
                    && Engine.Current.Singles.Get<CaptureBar>()?.IsEnemyWinning == true,
                PVPTipType.occupy => BattleDataManager.Instance?.Circles.Any(static circle => circle.Area.CapturingAlliance != 0) == true,
                _ => true,
            };
    }

    /// <summary>The other shells would do far more to the ship on which the guns are locked.</summary>
    private static bool IsWorthLoading(bool explosive)
    {
        if (
            Engine.Current.Singles.Get<DDControlPanel>() is not { Mode: DDControlPanel.AttackMode.B_Fire, isHE: var isHE }
            || isHE == explosive
            || GameShip.playerShip is not { ShipData: { } own, Radar.lockTarget.ShipData: { } target }
        )
            return false;
        BattleCalculator rules = BattleManager.Current.Rules.Calculator;
        double he = rules.ExpectedGunDamage(BattleAttackType.he_gun, own, target),
            ap = rules.ExpectedGunDamage(BattleAttackType.ap_gun, own, target);
        return explosive ? he > ap * WorthLoading : ap > he * WorthLoading;
    }

    private void Scan()
    {
        bool isInMatch = IsLoading || IsFighting && BattleManager.Mode == BattleManager.BattleMode.PVP;
        if (!isInMatch || Bubble.Node.Active || !IsNeeded || IsCovered)
            return;
        foreach (Node node in Tips.Children)
            if (
                node.Need<PVPGuideTip>() is var tip
                && !IsFinished(tip.Type)
                && UserData.Instance.BattlesFought < tip.Matches
                && IsDue(tip.Type)
                && ControlPath.Find(tip.Path) is { } control
            )
            {
                _shown.Add(_current = tip.Type);
                Show(control, $"pvp_guide_{tip.Type}", tip.Distance);
                return;
            }
    }

    /// <summary>Below the control, or above one that stands low.</summary>
    private void Show(Widget control, string text, float distance)
    {
        Mark.Show(distance > EdgeMargin ? control : null);
        (_control, TipsLabel.Key) = (control, text);
        Rect place = control.RectIn(null);
        Widget bubble = Bubble.Node.Need<Widget>();
        Vector2 room = Node.Need<Screen>().Size / 2 - bubble.Size / 2 - new Vector2(EdgeMargin);
        bool isBelow = place.Center.Y > 0;
        float y = isBelow ? place.Min.Y - bubble.Height / 2 - distance : place.Max.Y + bubble.Height / 2 + distance;
        var at = Vector2.Clamp(new Vector2(place.Center.X, y), -room, room);
        bubble.Node.LocalPosition = new Vector3(at, 0);
        float reach = bubble.Width / 2 - EdgeMargin * 2;
        TopArrow.LocalPosition = new Vector3(
            Math.Clamp(place.Center.X - at.X, -reach, reach),
            (isBelow ? 1 : -1) * (bubble.Height / 2 + EdgeMargin / 2),
            0
        );
        TopArrow.Need<Sprite>().FlipY = !isBelow;
        Bubble.Show();
    }
}
