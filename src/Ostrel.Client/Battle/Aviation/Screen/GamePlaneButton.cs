/*
 * Shows one squadron on its button, partly when told and partly by looking. Refresh takes the
 * plane count, the ammunition and the enabled state from Plane when something announces a change,
 * while OnFrame reads cooldown, selection and state in every frame. Bind has to come first, since
 * Type, Refresh and OnFrame all use Plane.
 */
using System.Numerics;
using Keel;
using Orvanta.Common.Battle;
using Orvanta.Common.proto;

namespace Ostrel.Client.Battle;

/// <summary>A squadron's button: its kind, its planes, what it is doing, and how long until it can start.</summary>
public sealed class GamePlaneButton : CDSprite
{
    private const float SelectedScale = 1.2f,
        Dimmed = 0.5f;

    public Sprite Icon = null!;
    public Node Selection = null!,
        Landing = null!,
        TakeOff = null!;
    public Numerals Countdown = null!;
    public Label Status = null!;
    public Hotkey Key = null!;
    public Color ReadyColor,
        BusyColor;

    public GamePlane Plane { get; private set; } = null!;

    public PlaneType Type => Plane.PlaneType;

    public bool IsSelect { get; set; }

    public bool IsEnabled { get; private set; } = true;

    public float TimeLeft => Duration - PassedTime;

    public void Bind(GamePlane plane, KeyAction key)
    {
        (Plane, Key.Action) = (plane, key);
        Refresh();
    }

    public void Refresh()
    {
        PlaneState state = Plane.State;
        (Landing.Active, TakeOff.Active) = (state == PlaneState.Landing, state == PlaneState.TakeOff);
        SetAmmunitionExhausted(Plane.AmmunitionExhausted);
        SetPlaneCount(Plane.Data.TeamAlivePlanes);
        // A squadron without a living plane cannot be pressed, and OnPlaneButtonsClicked checks
        // IsEnabled as well.
        SetButtonEnabled(Plane.Data.TeamAlivePlanes > 0);
    }

    /// <summary>
    /// The animation wants the time passed, not the time left: of 10 seconds with 4 left, it starts
    /// at 6.
    /// </summary>
    public void CoolDown(float duration, float timeLeft) => ShowCDAnimation(duration, duration - timeLeft, Count);

    public void SetAmmunitionExhausted(bool flag) =>
        Icon.Name = (Type == PlaneType.Bomber ? Constants.BomberPlaneIcon : Constants.TorpedoPlaneIcon) + (flag ? "2" : "1");

    public void SetPlaneCount(int planes) => ShowCount(planes);

    public void SetButtonEnabled(bool flag)
    {
        Node.Need<Button>().CanPress = IsEnabled = flag;
        Node.Need<Widget>().Alpha = flag ? 1 : Dimmed;
    }

    protected override void OnFrame()
    {
        // Rounded up, so 0.2 seconds still reads 1 and the number does not reach 0 before the wait
        // is over.
        if (CDFinished)
            Countdown.Show("");
        else
            Countdown.Show((long)MathF.Ceiling(TimeLeft));
        // A wait dims only the icon, while SetButtonEnabled dims the whole button, so the two can
        // add up.
        Icon.Alpha = CDFinished ? 1 : Dimmed;
        Selection.Active = IsSelect;
        Icon.Node.LocalScale = new Vector3(IsSelect ? SelectedScale : 1);
        (string status, Color color) =
            Plane.State == PlaneState.Ready && CDFinished ? ("squadron_ready", ReadyColor) : (StatusOf(Plane.State), BusyColor);
        // Comparing the key is enough for the colour too, because ReadyColor goes with
        // "squadron_ready" alone.
        if (Status.Key != status)
            (Status.Key, Status.Color) = (status, color);
    }

    /// <summary>
    /// Ready gets here only while the cooldown still runs, hence "waiting". States not named count
    /// as lost.
    /// </summary>
    private static string StatusOf(PlaneState state) =>
        state switch
        {
            PlaneState.Ready => "squadron_waiting",
            PlaneState.TakeOff => "squadron_take_off",
            PlaneState.Flying => "squadron_flying",
            PlaneState.Attacking => "squadron_attacking",
            PlaneState.Returning => "squadron_returning",
            PlaneState.Landing => "squadron_landing",
            PlaneState.Supplying => "squadron_supplying",
            PlaneState.ReLoading => "squadron_reloading",
            _ => "squadron_lost",
        };

    public static class Constants
    {
        public const string BomberPlaneIcon = "NEWairplanebombButton",
            TorpedoPlaneIcon = "NEWairplanetorpedoButton";
    }
}
